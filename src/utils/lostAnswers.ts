import { getStorage } from '@/kit/storage'
import { RequestFailure, wantsSignIn } from './http'
import type { Envelope } from './http'
import { Refusal } from './tellFailure'
import { currentVisitor } from './visitorNotes'

/**
 * Changes whose answer may get lost on its way: then only the visitor's list knows whether they were made. `look` reads
 * it, and resolves with nothing where they were not.
 */

/**
 * Whether something may have been done although it ended in this error. `relayed`: the back end only passes it on, to the
 * vendor, and may say no where the vendor has said yes.
 */
export function isOutcomeUnknown(error: unknown, relayed = false): boolean {
  if (error instanceof RequestFailure) return true
  if (error instanceof Error) return false
  const { errorCode, data } = (error ?? {}) as Partial<Envelope<unknown>>
  return data == null && (relayed || errorCode === '00000')
}

/** Makes a change, and looks for it where its answer got lost: what is found there counts as a success. */
export async function recoverIfLost<T>(change: () => Promise<T>, look: () => Promise<T | undefined>): Promise<T> {
  try {
    return await change()
  } catch (error) {
    const made = error instanceof RequestFailure ? await look().catch(() => undefined) : undefined
    if (made === undefined) throw error
    return made
  }
}

/** Rejects with `undefined` if somebody else has signed in since: what this visitor has begun would change their records. */
const checkVisitor = (visitor: string) => (currentVisitor() === visitor ? Promise.resolve() : Promise.reject())

/** The newest work of each kind that is still going on. */
const turns = new Map<string, Promise<unknown>>()
const turnOf = (kind: string) => `${getStorage('token')}/${kind}`

/**
 * Runs work of one kind in sequence: if a visitor leaves a form while it is being sent and sends it again, the second
 * request must not overtake the first. Work of several kinds waits for each of them. Sessions don't wait for each other,
 * as responses to an earlier one may never come. The work isn't begun if somebody else has signed in since the call.
 */
export async function runInSequence<T>(kinds: string | readonly string[], work: () => Promise<T>): Promise<T> {
  const keys = [kinds].flat().map(turnOf)
  const visitor = currentVisitor()
  const mine = Promise.allSettled(keys.map((key) => turns.get(key))).then(async () => {
    await checkVisitor(visitor)
    return work()
  })
  for (const key of keys) turns.set(key, mine)
  try {
    return await mine
  } finally {
    for (const key of keys) if (turns.get(key) === mine) turns.delete(key)
  }
}

interface CorrectedRecord {
  kind: 'traveller' | 'shippingAddress'
  id: string | number
  isDefault?: boolean
}

const CORRECTION = 'correction/'
const kindOf = ({ kind, id }: CorrectedRecord) => `${CORRECTION}${kind}/${id}`

/**
 * Makes sure of a change to a record that orders copy, such as a traveller or an address. Only changes to the same record
 * wait for each other, and those that make a record the default: the visitor's last choice must win.
 */
export function saveCorrection<T>(
  record: CorrectedRecord,
  change: () => Promise<T>,
  look: () => Promise<T | undefined>,
): Promise<T> {
  const kinds = [kindOf(record), ...(record.isDefault ? [kindOf({ ...record, id: 'default' })] : [])]
  return runInSequence(kinds, () => recoverIfLost(change, look))
}

/**
 * Refuses to send what would still hold a name or an address as it was before the visitor corrected it: of this record, or
 * of any if there is none.
 */
export function assertCorrectionsSaved(record?: CorrectedRecord): void {
  const isSaving = record
    ? turns.has(turnOf(kindOf(record)))
    : [...turns.keys()].some((key) => key.startsWith(turnOf(CORRECTION)))
  if (isSaving) throw new Refusal('您的修改正在保存，请稍候')
}

/**
 * Adds a record of this kind, unless an earlier try has done so already: nobody needs two that are equal. Where the back
 * end answers but can't tell what is there, the record is added all the same. If a visitor may add another one while the
 * first request hangs, the kind should name the record, such as "traveller/林疏桐".
 */
export const addOnce = <T>(kind: string, add: () => Promise<T>, look: () => Promise<T | undefined>): Promise<T> =>
  runInSequence(kind, async () => {
    const visitor = currentVisitor()
    const there = await look().catch((error) => {
      const isOut = error instanceof RequestFailure && !error.status
      if (isOut || wantsSignIn(error)) throw error
    })
    await checkVisitor(visitor)
    return there ?? recoverIfLost(add, look)
  })

/** Whether a record says all of this. An empty field may be missing in it, or hold anything that is empty. */
export const matches = (record: object, facts: object): boolean =>
  Object.entries(facts).every(
    ([name, fact]) => `${(record as Record<string, unknown>)[name] || ''}` === `${fact || ''}`,
  )
