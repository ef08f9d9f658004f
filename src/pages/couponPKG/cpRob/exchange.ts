import { ecb } from '@noble/ciphers/aes'
import { settings } from '@/settings'

/** Messages between the coupon service and the app are JSON, encrypted by AES with a key that both have. */

const cipher = () => ecb(new TextEncoder().encode(settings.COUPON_KEY))

export function seal(record: object): string {
  const bytes = cipher().encrypt(new TextEncoder().encode(JSON.stringify(record)))
  return btoa(String.fromCharCode(...bytes))
}

/** Throws if the text isn't a record that was encrypted with our key. */
export function unseal<T extends object>(text: string): T {
  const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))
  const record: unknown = JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(cipher().decrypt(bytes)))
  if (!record || typeof record !== 'object') throw new Error('The coupon service sent no record')
  return record as T
}
