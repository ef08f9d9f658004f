import { isOpeningDue } from './openingDate'

/**
 * The first wide picture, for which the script in `index.html` has asked before the app was there. Its element goes
 * when the app is mounted, so it is looked up before that.
 */
export const firstPicture = isOpeningDue()
  ? ''
  : document.querySelector<HTMLImageElement>('#first-picture img')?.src || ''
