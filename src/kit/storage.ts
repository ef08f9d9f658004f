import { keysIn, readFrom, removeFrom, writeTo } from './keeper'
import type { Keeper } from './keeper'

/** Small values that outlive a restart of the app. Reads and writes take effect at once. */

const phone: Keeper = { find: () => localStorage, untaken: new Map() }

export const getStorage = <T>(key: string) => readFrom<T>(phone, key)
/** All keys with this prefix. */
export const storageKeys = (beginning: string) => keysIn(phone, beginning)
export const setStorage = (key: string, value: unknown) => writeTo(phone, key, value)
export const removeStorage = (key: string) => removeFrom(phone, key)
