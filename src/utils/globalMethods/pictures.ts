import { settings } from '@/settings'
import { textOf } from '../requests/oddAnswers'

export { $imgReduce } from './imgReduce'

/** The base URL of the pictures on the app's own screens. */
export const $imgBaseUrl = settings.IMG_URL

/** The placeholder for records without a picture. */
export const $noImgUrl = `${$imgBaseUrl}/public/noimg.jpg`

/**
 * The URL of a smaller version, for pictures that have one by query. Empty if there is no picture. A URL with a query
 * stays as it is: the operator may have chosen a size already.
 */
export function smallPicture(url: string | null | undefined, size: 'small' | 'mini' = 'small'): string {
  const full = textOf(url)
  return full && !full.includes('?') ? `${full}?size=${size}` : full
}

/** The URL of a smaller version, for pictures from two travel platforms. The placeholder if there is no picture. */
export function $thumbnail(url: string | null | undefined = ''): string {
  if (!url) return $noImgUrl
  const host = /^https?:\/\/([^/]+)\//.exec(url)
  if (host?.[1] === settings.FOLDER_THUMBNAIL_HOST) return `${host[0]}320.0/${url.slice(host[0].length)}`
  if (host?.[1] === settings.NAMED_THUMBNAIL_HOST) return url.replace('R_550_412', 'R_300_225_R5_Q70_D')
  return url
}

/** Whether a URL names a video file. Ignores what follows the path. */
export const isVideo = (url: string): boolean =>
  /\.(mp4|mov|wmv|flv|avi|mkv|webm|ogg|mpg|mpeg|m4v|3gp)$/i.test(url.split(/[?#]/)[0]!)
