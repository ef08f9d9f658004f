import { letChoose, loadForPage } from './overlay'

/**
 * Lets the visitor scan a QR code or a bar code, with the camera or from a picture; without a camera they type it.
 * Resolves with its text, or with nothing when they change their mind. Rejects when the scanner can't be opened.
 */
export async function scanCode(): Promise<string | undefined> {
  const code = await loadForPage(() => import('./CodeScanner.vue'))
  return code && letChoose<string>(code.default)
}
