import { markExpected } from '@/kit/errors'
import { emit } from '@/kit/events'
import { open } from '@/kit/nav'
import { settings } from '@/settings'
import { validatePhone } from '@/utils/filters'
import { identityCodeValidEasy } from '@/utils/forms/identityCode'
import { $decrypt, $encrypt } from '@/utils/globalMethods/crypto'
import { $http } from '@/utils/requests/http'
import { addOnce, isOutcomeUnknown, matches, recoverIfLost, saveCorrection } from '@/utils/requests/lostAnswers'
import { listOf, textOf } from '@/utils/requests/oddAnswers'

/**
 * The people for whom a visitor buys tickets and books rooms, with their documents. Their records are sent encrypted.
 */

/** 0 identity card, 1 passport, 2 permit for Hong Kong and Macao, 3 permit for Taiwan residents. */
export type CardType = 0 | 1 | 2 | 3

export interface Traveller {
  contactId: string | number
  name: string
  phone: string
  /** If missing, an identity card. */
  cardType?: CardType | null
  /** The document's number. */
  cardId?: string | null
  /** 1: the account's default traveller. */
  defaultSelection?: 0 | 1
}

/** A traveller who hasn't been created yet. */
export type NewTraveller = Omit<Traveller, 'contactId'>

declare module '@/kit/events' {
  interface AppEvents {
    /**
     * A traveller was saved or deleted. Also emitted if the visitor has left the form since, so that lists on the screen
     * are updated.
     */
    createContact: [traveller: Traveller]
    updateContact: [traveller: Traveller]
    delContect: [contactId: Traveller['contactId']]
    /** It's unknown whether a traveller was changed or deleted: a list that was loaded before may be outdated. */
    unclearContact: []
  }
}

/** Indexed by `CardType`. */
export const cardTypeNames = ['身份证', '护照', '港澳通行证', '台胞证'] as const

export const cardTypeName = (type: number | null | undefined): string => cardTypeNames[type ?? 0] ?? cardTypeNames[0]

/** What is wrong with a traveller's record, as a message for the visitor. `undefined` if it can be saved. */
export function findFault({
  name,
  phone,
  cardType,
  cardId,
}: Omit<NewTraveller, 'defaultSelection'>): string | undefined {
  if (!name.trim() || !phone) return '请先完善信息'
  if (!validatePhone(phone)) return '手机格式不正确'
  if (!cardId) return undefined
  if (cardType) return /^[A-Z\d]{5,18}$/i.test(cardId) ? undefined : '请输入有效的证件号码'
  return identityCodeValidEasy(cardId) ? undefined : '请输入有效的身份证号码'
}

/** Opens the form that changes a traveller, or adds one. It reports the result by the events above. */
export const openAddContacts = (contactId?: Traveller['contactId']): void =>
  void open('/pages/myPKG/contacts/addContacts', { contactId })

const path = (name: string) => `${settings.MEMBERS}/merchant/contact/${name}`

/** Numbers may come as strings, and "0" would count as true. Forms need texts, even if there is no name. */
const readTraveller = (traveller: Traveller): Traveller => ({
  ...traveller,
  name: textOf(traveller.name),
  phone: textOf(traveller.phone),
  cardType: Number(traveller.cardType ?? 0) as CardType,
  defaultSelection: Number(traveller.defaultSelection) === 1 ? 1 : 0,
})

/** Loads all travellers of the account, the default one first. */
export async function fetchTravellers(): Promise<Traveller[]> {
  const travellers = await $decrypt<Traveller[]>(await $http.ask<string>(path('queryList')))
  return listOf(travellers as Traveller[]).map(readTraveller)
}

/** Rejects if there is no such traveller. */
export async function fetchTraveller(contactId: Traveller['contactId']): Promise<Traveller> {
  const text = await $http.load<string>(path('queryContact'), { contactId })
  const traveller = await $decrypt<Traveller>(text)
  if (traveller.contactId === undefined) throw markExpected(new Error(`Traveller ${contactId} can't be read`))
  return readTraveller(traveller as Traveller)
}

/** A response without data, or with `false`, means that nothing was saved, whatever its code says. */
async function save<T>(name: string, traveller: NewTraveller): Promise<T> {
  const envelope = await $http.post<T>(path(name), await $encrypt(traveller))
  if (!envelope.data) throw markExpected(envelope)
  return envelope.data
}

/** The account's traveller who equals this one, if there is one. */
export async function findTraveller({ defaultSelection, ...facts }: NewTraveller): Promise<Traveller | undefined> {
  const wanted = defaultSelection ? { ...facts, defaultSelection } : facts
  return (await fetchTravellers()).find((one) => matches(one, wanted))
}

/** If there is an equal traveller already, it emits that one and adds none. */
export async function createTraveller(traveller: NewTraveller): Promise<void> {
  const created = await addOnce(
    `traveller/${traveller.name}`,
    async () => {
      const data = await save<Traveller | string>('createContact', traveller)
      return typeof data === 'string' ? ((await $decrypt<Traveller>(data)) as Traveller) : data
    },
    () => findTraveller(traveller),
  )
  emit('createContact', created)
}

/** Applies a saved change to travellers that were loaded before it. Adds the traveller if they are new. */
export function withTraveller(travellers: readonly Traveller[], saved: Traveller): Traveller[] {
  const isSaved = ({ contactId }: Traveller) => `${contactId}` === `${saved.contactId}`
  const isDefault = Number(saved.defaultSelection) === 1
  const others = travellers.map((one) => (isDefault ? { ...one, defaultSelection: 0 as const } : one))
  if (!others.some(isSaved)) return [...others, saved]
  return others.map((one) => (isSaved(one) ? { ...saved, contactId: one.contactId } : one))
}

function reportUnclear(error: unknown): never {
  if (isOutcomeUnknown(error)) emit('unclearContact')
  throw error
}

/** Pass the whole record: missing fields would be lost. */
export async function updateTraveller(traveller: Traveller): Promise<void> {
  const { contactId, name, phone, cardType, cardId, defaultSelection } = traveller
  const isSaved = async () =>
    (await fetchTravellers()).some(
      (one) =>
        `${one.contactId}` === `${contactId}` && matches(one, { name, phone, cardType, cardId, defaultSelection }),
    ) || undefined
  const record = { kind: 'traveller', id: contactId, isDefault: defaultSelection === 1 } as const
  await saveCorrection(record, () => save('updateContact', traveller).then(() => true), isSaved).catch(reportUnclear)
  emit('updateContact', traveller)
}

export async function deleteTraveller(contactId: Traveller['contactId']): Promise<void> {
  const isGone = async () => (await fetchTravellers()).every((one) => !matches(one, { contactId })) || undefined
  await recoverIfLost(() => $http.ask(path('deleteContact'), { contactId }).then(() => true), isGone).catch(
    reportUnclear,
  )
  emit('delContect', contactId)
}
