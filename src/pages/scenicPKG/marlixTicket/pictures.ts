import { settings } from '@/settings'

/** Shown if the vendor has no picture. */
export const NO_PICTURE = settings.VENDOR_NO_PICTURE

/** Splits the URLs of a product's pictures. They are joined by ";", or by "," if there is no ";". */
export const pictureList = (joined: string): string[] => joined.split(joined.includes(';') ? ';' : ',')

export const firstPicture = (joined: string | null | undefined): string | undefined => pictureList(joined ?? '')[0]
