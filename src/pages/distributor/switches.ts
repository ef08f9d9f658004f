import { reactive } from 'vue'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { getStorage } from '@/utils/marlix/storage'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { useRequest } from '@/utils/requests/useRequest'
import { setPhoneStorage } from '@/utils/visitor/visitorStorage'
import { identity, isAccepted } from './api'
import type { Result } from './api'

/**
 * The vendor's switches, "T" or "F", and texts for the distribution centre. They are in several places, each with its
 * own reader. A reader resolves with the values by their names; those that aren't set are empty or missing.
 */
type Options = Record<string, string>

const { appid, componentAppid, hotelCode, hotelGroupCode } = config

const byName = <T extends object>(list: readonly T[] | null | undefined, name: keyof T, value: keyof T): Options =>
  Object.fromEntries(listOf(list).map((entry) => [textOf(entry[name]), textOf(entry[value])]))

/** The switch for merchants. It counts as on if it isn't set. */
const MERCHANT = 'isOpenDistributorMerchant'

export async function readOptions(codes: readonly string[]): Promise<Options> {
  const response = await mxGet<{ code: string; value?: string | null }[] | null>(
    '/api/cache/sysOptions/getMultiSysOptionCommonForHigh.json',
    { appid, codes: codes.join(','), componentAppid, hotelCode, hotelGroupCode, clientType: 'wechat' },
  )
  const options = byName(response, 'code', 'value')
  return options[MERCHANT] === '' ? { ...options, [MERCHANT]: 'T' } : options
}

export async function readCachedOptions(codes: readonly string[]): Promise<Options> {
  const response = await mxGet<Record<string, unknown> | null>(
    '/api/cache/sysOptions/getConfigSysOptionFromCache.json',
    {
      codes: codes.join(','),
      hotelCode,
      hotelGroupCode,
    },
  )
  // The response may contain more than was requested.
  const names = [...codes, ...Object.keys(response ?? {})]
  const options = Object.fromEntries(names.map((code) => [code, textOf(response?.[code])]))
  return codes.includes(MERCHANT) ? { ...options, [MERCHANT]: options[MERCHANT] || 'T' } : options
}

type PageOptions = Result<unknown, { item: string; setValue?: string | null }> | null

const pageQuery = (items: readonly string[]) => ({
  catalog: '',
  firstResult: 0,
  item: items.join(','),
  pageNumber: 0,
  pageSize: 10,
  ...identity,
})
const readPage = (response: PageOptions): Options =>
  isAccepted(response) ? byName(response?.resultInfos, 'item', 'setValue') : {}

export const readPageOptions = async (items: readonly string[]): Promise<Options> =>
  readPage(await mxGet<PageOptions>('/api/distribution/pageSysOption.json', pageQuery(items)))

/** As `readPageOptions`, for the application to become a distributor. */
export const readApplicationOptions = async (items: readonly string[]): Promise<Options> =>
  readPage(await mxPost<PageOptions>('/hotelapi/distributionNew/pageSysOption', { ...pageQuery(items), appid }))

/**
 * The switches of a page by their names, with `defaults` until the vendor's values have loaded. Those named in `kept`
 * begin with their last known value. `applyOptions` sets them to a reader's values. Switches that the vendor hasn't set
 * stay as they are.
 *
 * `useOptions` returns a function that calls a reader, applies its values and resolves with them, or with none if that
 * fails. What the network has lost is applied later, as a part of the page would otherwise be missing.
 */
export function useSwitches<T extends Record<string, string>>(defaults: T, kept: readonly (keyof T & string)[] = []) {
  const remembered = kept.map((name) => [name, getStorage<string>(name) || defaults[name]])
  const switches = reactive({ ...defaults, ...Object.fromEntries(remembered) }) as { [Name in keyof T]: string }

  function applyOptions(options: Options): Options {
    for (const name of Object.keys(defaults) as (keyof T & string)[]) {
      const value = options[name]
      if (!value) continue
      ;(switches as Record<string, string>)[name] = value
      if (kept.includes(name)) setPhoneStorage(name, value)
    }
    return options
  }

  function useOptions(read: () => Promise<Options>): () => Promise<Options> {
    const { data, load } = useRequest(async () => applyOptions(await read()))
    return async () => {
      await load()
      return data.value ?? {}
    }
  }

  return { switches, applyOptions, useOptions }
}
