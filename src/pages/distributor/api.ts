import type { DistributorBase } from '@/utils/marlix/member'
import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'

/** Requests to the vendor that several pages of the distribution centre share. */

/** Identifies the operator. Nearly all requests about distribution take these parameters. */
export interface Identity {
  componentAppid: string
  appid: string
  hotelCode: number | string
  hotelGroupCode: string
  hotelGroupId: number | string
}

export const identity: Identity = {
  componentAppid: config.componentAppid,
  appid: config.wechatAccount,
  hotelCode: config.hotelCode,
  hotelGroupCode: config.hotelGroupCode,
  hotelGroupId: config.hotelGroupId,
}

export interface Distributor extends DistributorBase {
  /** The distributor who recruited this one; empty if there is none. */
  parentOpenid?: string | null
  /** "Point" if commissions are in points; anything else means yuan. */
  commissionsMode?: string | null
  hotelGroupCode?: string
  hotelCode?: string
  hotelName?: string
  name?: string
  nickName?: string
  logoUrl?: string | null
  /** Empty if the vendor doesn't know the phone number. */
  mobile?: string | null
  appid?: string
  totalSum?: number | string
}

export interface DistributorRecord {
  /** Missing for members who aren't distributors. */
  distributorBase?: Partial<Distributor> | null
  fansNum?: number
  /** The place in the ranking; 0 if there is none. */
  totalOrder?: number
  qcodeUrl?: string
  fansMemberNumber?: number
  fansMemberAfterDevelop?: number
}

/** Loads the member's record as a distributor. If `more` is a period, the figures are for that period only. */
export function fetchDistributorRecord(more?: { beginDate: string; endDate: string } | Partial<Identity>) {
  const { userInfo, mxUserInfo } = useStore()
  return mxGet<DistributorRecord | null>('/api/distribution/myDistributionCenter.json', {
    openId: userInfo.openId ?? '',
    memberId: mxUserInfo.memberId ?? '',
    logoUrl: userInfo.avatar ?? '',
    ...identity,
    ...more,
  })
}

/** Part of many successful responses about distribution: any `resultCode` other than 0 is still a refusal. */
export interface Result<Info = unknown, Infos = unknown> {
  resultCode: number | string
  resultMessage?: string | null
  resultInfo?: Info | null
  resultInfos?: Infos[] | null
  totalRows?: number | null
}

export const isAccepted = (response: Result | null | undefined): boolean => `${response?.resultCode}` === '0'

/**
 * Loads a section of the operator's settings for the centre, such as "bottomBar"; `undefined` if it isn't set. Pages
 * show their tab bar only if its section has `settings`.
 */
export async function findPageConfigInfo(type: string): Promise<{ settings?: unknown } | undefined> {
  const { hotelGroupCode, appid } = config
  const { result, retVal } = await mxPost<{ resultInfo?: { componentsInfo?: string } | null } | null>(
    '/hotelapi/distributionCenterConfig/findDistributorCenterPageConfigInfo',
    { hotelGroupCode, appid, type, __custom: true },
  )
  const text = retVal?.resultInfo?.componentsInfo
  // Unlike nearly all other services, this one returns 0 for a success.
  return result === 0 && text ? (JSON.parse(text) as { settings?: unknown }) : undefined
}
