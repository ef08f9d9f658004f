import { getStorage as read, setStorage as write } from '@/kit/storage'
import { config } from './client'

/** The phone's storage as the ticketing, vendor shop and distribution pages know it. */

/** The stored value, or "" where there is none or an empty one. "config" gives the configuration if it names no component. */
export function getStorage<T>(key: string): T | '' {
  if (key === 'config') return (config.componentAppid ? {} : config) as T
  return read<T>(key) || ''
}

export const setStorage = write

/** Empties the value; the key stays. */
export async function removeStorage(key: string): Promise<void> {
  write(key, '')
}
