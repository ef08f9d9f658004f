import { settings } from '@/settings'
import { closeGaps } from '@/utils/requests/oddAnswers'

const load = () => import('sm-crypto-v2').then(({ sm2 }) => sm2)
/** The order of the parts: point, digest, cipher text. */
const C1C3C2 = 1

/** Encrypts a record as a request body: a hexadecimal string, which is posted as it is. `''` if there is no record. */
export async function $encrypt(record: object | null | undefined): Promise<string> {
  if (!record) return ''
  const sm2 = await load()
  return sm2.doEncrypt(JSON.stringify(record), settings.IMG_Q, C1C3C2)
}

/** Decrypts the record in a response. Returns an empty one if that isn't a string, or our key doesn't open it. */
export async function $decrypt<T extends object>(text: string | null | undefined): Promise<Partial<T>> {
  if (!text || typeof text !== 'string') return {}
  const sm2 = await load()
  // The point may or may not have the prefix "04", and one in 256 points without it begins with these digits too.
  for (const cipher of text.startsWith('04') ? [text.slice(2), text] : [text]) {
    const json = open(cipher)
    if (json) return closeGaps(JSON.parse(json) as T)
  }
  return {}

  function open(cipher: string): string {
    try {
      return sm2.doDecrypt(cipher, settings.IMG_D, C1C3C2, { output: 'string' })
    } catch {
      // Not a point on the curve.
      return ''
    }
  }
}
