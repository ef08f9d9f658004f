import type { PageFile } from '@/kit/nav'

/**
 * The pages' files. They are kept apart from the route table, as the names of three hundred files would slow down the
 * first load. Pages begin with a small letter, their parts with a capital. The home tab is loaded with the app itself.
 */
const files = import.meta.glob<PageFile>(['./pages/**/[a-z]*.vue', '!./pages/home/main.vue'])

/** Fetches the file of a page, by its route. */
export const loadPage = (route: string): Promise<PageFile> => files[`.${route}.vue`]!()
