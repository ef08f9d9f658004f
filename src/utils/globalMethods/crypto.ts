import { settings } from '@/settings'
import { closeGaps } from '@/utils/oddAnswers'

const load = () => import('sm-crypto-v2').then(({ sm2 }) => sm2)
/** The order of the parts: point, digest, cipher text. */
const C1C3C2 = 1

/** A record as an encrypted body: hexadecimal text, posted as it is. The empty text for no record. */
export async function $encrypt(record: object | null | undefined): Promise<string> {
  if (!record) return ''
  const sm2 = await load()
  return sm2.doEncrypt(JSON.stringify(record), settings.IMG_Q, C1C3C2)
}

/** The record in an encrypted answer; an empty one for what is no text, and for a text that our key doesn't open. */
export async function $decrypt<T extends object>(text: string | null | undefined): Promise<Partial<T>> {
  if (!text || typeof text !== 'string') return {}
  const sm2 = await load()
  // The point may or may not be marked with "04", and one in 256 unmarked points begins with these digits too.
  for (const cipher of text.startsWith('04') ? [text.slice(2), text] : [text]) {
    const json = open(cipher)
    if (json) return closeGaps(JSON.parse(json) as T)
  }
  return {}

  function open(cipher: string): string {
    try {
      return sm2.doDecrypt(cipher, settings.IMG_D, C1C3C2, { output: 'string' })
    } catch {
      // No point of the curve.
      return ''
    }
  }
}
