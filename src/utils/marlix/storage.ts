import { getStorage as read, setStorage as write } from '@/kit/storage'
import { config } from './client'

/** The phone's storage for the pages about tickets, the vendor's shop and distribution. */

/**
 * The stored value, or "" if it is missing or empty. The key "config" returns the configuration of the vendor's client,
 * or an empty record if that has a `componentAppid`.
 */
export function getStorage<T>(key: string): T | '' {
  if (key === 'config') return (config.componentAppid ? {} : config) as T
  return read<T>(key) || ''
}

export const setStorage = write

/** Sets the value to "". The key stays. */
export async function removeStorage(key: string): Promise<void> {
  write(key, '')
}
