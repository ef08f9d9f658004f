import { letChoose, loadForPage } from './overlay'

/**
 * Returns a typed code without spaces, and with plain digits instead of the wide ones of Chinese keyboards. Also removes
 * the invisible characters that some apps copy with a text.
 */
export const plainCode = (typed: string): string => typed.normalize('NFKC').replace(/[\s\p{Cf}]/gu, '')

/**
 * Lets the visitor scan a QR code or a bar code, with the camera or from a picture. Without a camera they type it.
 * Resolves with the code's text, or with `undefined` if they cancel. Rejects if the scanner can't be opened.
 */
export async function scanCode(): Promise<string | undefined> {
  const code = await loadForPage(() => import('./CodeScanner.vue'))
  return code && letChoose<string>(code.default)
}
