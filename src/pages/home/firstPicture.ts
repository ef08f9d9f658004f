import { isOpeningDue } from './openingDate'

/**
 * The URL of the first wide picture, which the script in `index.html` has loaded before the app. Its element is removed
 * when the app is mounted, so read the URL before that.
 */
export const firstPictureUrl = isOpeningDue()
  ? ''
  : document.querySelector<HTMLImageElement>('#first-picture img')?.src || ''
