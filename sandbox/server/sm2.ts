import { sm2 } from 'sm-crypto-v2'
import { toText } from './addresses'

const { VITE_IMG_Q, VITE_IMG_D } = import.meta.env
/** The order of the parts of an encrypted text: C1 C3 C2. */
const order = 1

/** Answers that travel encrypted: the call's type is `string`, `T` says what is in it. */
export function encrypted<T = never>(data: NoInfer<T>): string {
  // Readers drop a leading "04". A point may begin with these digits itself, so they are always put in front.
  return '04' + sm2.doEncrypt(toText(data), VITE_IMG_Q, order)
}

export const isEncrypted = (body: string) => /^[0-9a-f]{194,}$/i.test(body)

/** The record in an encrypted body, or nothing if it was made with another key or changed on its way. */
export function decrypted(body: string): unknown {
  for (const cipher of body.startsWith('04') ? [body, body.slice(2)] : [body]) {
    try {
      const text = sm2.doDecrypt(cipher, VITE_IMG_D, order, { output: 'string' })
      if (text) return JSON.parse(text)
    } catch {
      // Not a point of the curve.
    }
  }
}
