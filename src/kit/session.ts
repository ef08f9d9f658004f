import { keysIn, readFrom, writeTo } from './keeper'
import type { Keeper } from './keeper'

/** Small values for this session of the app only: they outlive a reload, but not a restart. */

const session: Keeper = { find: () => sessionStorage, untaken: new Map() }

export const readSession = <T>(key: string) => readFrom<T>(session, key)
/** All keys with this prefix. */
export const sessionKeys = (beginning: string) => keysIn(session, beginning)
/** Saves a value. Without one, removes the saved value. */
export const writeSession = (key: string, value?: unknown) => writeTo(session, key, value)
