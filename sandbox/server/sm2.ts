import { sm2 } from 'sm-crypto-v2'
import { toText } from './addresses'

const { VITE_IMG_Q, VITE_IMG_D } = import.meta.env
/** The order of the parts of an encrypted text: C1 C3 C2. */
const order = 1

/** Encrypts the data of a response. The call's type is then `string`; `T` is the type of the data. */
export function encrypted<T = never>(data: NoInfer<T>): string {
  // The app drops a leading "04". The curve point may begin with these digits itself, so always put them in front.
  return '04' + sm2.doEncrypt(toText(data), VITE_IMG_Q, order)
}

export const isEncrypted = (body: string) => /^[0-9a-f]{194,}$/i.test(body)

/** Decrypts a body. `undefined` if it was encrypted with another key or changed in transit. */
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
