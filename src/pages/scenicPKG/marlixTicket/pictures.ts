import { settings } from '@/settings'

/** Stands in for a picture that the vendor lacks. */
export const NO_PICTURE = settings.VENDOR_NO_PICTURE

/** The addresses of a product's pictures: the vendor joins them by ";", or by "," where there is no ";". */
export const pictureList = (joined: string): string[] => joined.split(joined.includes(';') ? ';' : ',')

export const firstPicture = (joined: string | null | undefined): string | undefined => pictureList(joined ?? '')[0]
