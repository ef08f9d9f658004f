import { keysIn, readFrom, writeTo } from './keeper'
import type { Keeper } from './keeper'

/** Small values for this session of the app only: they outlive a reload, not a restart. */

const session: Keeper = { find: () => sessionStorage, untaken: new Map() }

export const readSession = <T>(key: string) => readFrom<T>(session, key)
/** The keys that begin like this. */
export const sessionKeys = (beginning: string) => keysIn(session, beginning)
/** Without a value, forgets the one that was there. */
export const writeSession = (key: string, value?: unknown) => writeTo(session, key, value)
