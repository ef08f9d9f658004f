import { top } from './nav'
import { letChoose } from './overlay'
import { whileLoading } from './ui'

/**
 * Lets the visitor scan a QR code or a bar code, with the camera or from a picture; without a camera they type it.
 * Resolves with its text, or with nothing when they change their mind. Rejects when the scanner can't be opened.
 */
export async function scanCode(): Promise<string | undefined> {
  const page = top.value
  const { default: CodeScanner } = await whileLoading(import('./CodeScanner.vue'))
  // On a slow network the visitor may have gone on meanwhile.
  return page === top.value ? letChoose<string>(CodeScanner) : undefined
}
