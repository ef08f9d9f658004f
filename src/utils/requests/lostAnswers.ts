import { getStorage } from '@/kit/storage'
import { currentVisitor } from '../visitor/visitorNotes'
import { RequestFailure, SUCCESS, wantsSignIn } from './http'
import type { Envelope } from './http'
import { reasonOf, Refusal } from './tellFailure'

/**
 * For changes whose response may get lost: then only the visitor's list shows whether they were made. `findOutcome`
 * reads that list, and resolves with `undefined` if the change isn't there.
 */

/**
 * Whether a request may have taken effect although it failed with this error. `relayed`: the back end only forwards it
 * to the vendor, and may report a refusal although the vendor has accepted it.
 */
export function isOutcomeUnknown(error: unknown, relayed = false): boolean {
  if (error instanceof RequestFailure) return true
  if (error instanceof Error) return false
  const { errorCode, data } = (error ?? {}) as Partial<Envelope<unknown>>
  return data == null && (relayed || errorCode === SUCCESS)
}

/** Makes a change, and looks for it if the response was lost: if `findOutcome` finds it, that counts as a success. */
export async function recoverIfLost<T>(
  change: () => Promise<T>,
  findOutcome: () => Promise<T | undefined>,
): Promise<T> {
  try {
    return await change()
  } catch (error) {
    const made = error instanceof RequestFailure ? await findOutcome().catch(() => undefined) : undefined
    if (made === undefined) throw error
    return made
  }
}

/**
 * Reloads what the page shows if a change fails: what the visitor has chosen may be gone, or only the response was lost.
 * Rejects as the change does.
 */
export const reloadIfFailed = <T>(change: Promise<T>, reload: () => unknown): Promise<T> =>
  change.catch((error) => {
    void reload()
    throw error
  })

/**
 * Sends the codes of text messages. A code works only once: if the response is lost, the retry is refused although the
 * code was right. The visitor then reads that they may need another one.
 */
export function codeSender() {
  let lostCode: string | undefined
  return async <T>(code: string, send: () => Promise<T>): Promise<T> => {
    try {
      return await send()
    } catch (error) {
      if (isOutcomeUnknown(error)) lostCode = code
      else if (code === lostCode && reasonOf(error).includes('验证码'))
        throw new Refusal('验证码有误或已使用，请核对或重新获取')
      throw error
    }
  }
}

/** Rejects with `undefined` if another visitor has signed in since: the work would change that visitor's records. */
const checkVisitor = (visitor: string) => (currentVisitor() === visitor ? Promise.resolve() : Promise.reject())

/** The latest unfinished work of each kind. */
const turns = new Map<string, Promise<unknown>>()
const turnOf = (kind: string) => `${getStorage('token')}/${kind}`

/**
 * Runs work of one kind in sequence: if a visitor leaves a form while it is being sent and sends it again, the second
 * request must not overtake the first. Work of several kinds waits for each of them. Sessions don't wait for each
 * other, as responses to an earlier one may never come. The work isn't begun if another visitor has signed in since
 * the call.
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

/** The records that orders copy. */
const orderRecords = ['traveller', 'shippingAddress'] as const

interface CorrectedRecord {
  kind: (typeof orderRecords)[number] | 'invoiceTitle'
  id: string | number
  isDefault?: boolean
}

const kindOf = ({ kind, id }: CorrectedRecord) => `correction/${kind}/${id}`

/**
 * Saves a change to a record that orders or invoices copy, such as a traveller or an address, and looks for it if the
 * response was lost. Only changes to the same record wait for each other, and changes that make a record the default:
 * the visitor's last choice must win.
 */
export function saveCorrection<T>(
  record: CorrectedRecord,
  change: () => Promise<T>,
  findOutcome: () => Promise<T | undefined>,
): Promise<T> {
  const kinds = [kindOf(record), ...(record.isDefault ? [kindOf({ ...record, id: 'default' })] : [])]
  return runInSequence(kinds, () => recoverIfLost(change, findOutcome))
}

/**
 * Throws while a correction is being saved, as an order sent now would still contain the old name or address. Checks
 * the corrections of `record`, or of all records that orders copy if there is none.
 */
export function assertCorrectionsSaved(record?: CorrectedRecord): void {
  const isSaving = record
    ? turns.has(turnOf(kindOf(record)))
    : orderRecords.some((kind) => [...turns.keys()].some((key) => key.startsWith(turnOf(kindOf({ kind, id: '' })))))
  if (isSaving) throw new Refusal('您的修改正在保存，请稍候')
}

/**
 * Adds a record of this kind, unless an earlier attempt has already done so: nobody needs two equal ones. If the back
 * end responds to `findOutcome` with an error, the record is added all the same, unless the session has expired. If a
 * visitor may add another one while the first request hangs, the kind should name the record, such as "traveller/林疏桐".
 */
export const addOnce = <T>(
  kind: string,
  add: () => Promise<T>,
  findOutcome: () => Promise<T | undefined>,
): Promise<T> =>
  runInSequence(kind, async () => {
    const visitor = currentVisitor()
    const there = await findOutcome().catch((error) => {
      const isOut = error instanceof RequestFailure && !error.status
      if (isOut || wantsSignIn(error)) throw error
    })
    await checkVisitor(visitor)
    return there ?? recoverIfLost(add, findOutcome)
  })

/** Whether a record has all of these values. An empty value also matches a missing field or any other empty value. */
export const matches = (record: object, facts: object): boolean =>
  Object.entries(facts).every(
    ([name, fact]) => `${(record as Record<string, unknown>)[name] || ''}` === `${fact || ''}`,
  )
