import type { PageFile } from '@/kit/nav'

/**
 * The pages' files. They stand apart from the route table, as the names of three hundred files would weigh on the
 * first load. Pages begin with a small letter, their parts with a capital; the home tab comes with the start.
 */
const files = import.meta.glob<PageFile>(['./pages/**/[a-z]*.vue', '!./pages/home/main.vue'])

/** Fetches the file of a page, by its route. */
export const loadPage = (route: string): Promise<PageFile> => files[`.${route}.vue`]!()
