import type { DistributorBase } from '@/utils/marlix/member'
import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'

/** What the pages of the distribution centre ask the vendor. */

/** Who asks: nearly every call about distribution takes these. */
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
  /** Who recruited this one; empty for nobody. */
  parentOpenid?: string | null
  /** "Point" where commissions are counted in points; anything else is yuan. */
  commissionsMode?: string | null
  hotelGroupCode?: string
  hotelCode?: string
  hotelName?: string
  name?: string
  nickName?: string
  logoUrl?: string | null
  /** Empty where no phone number is on file. */
  mobile?: string | null
  appid?: string
  totalSum?: number | string
}

export interface DistributorRecord {
  /** Missing for members who aren't distributors. */
  distributorBase?: Partial<Distributor> | null
  fansNum?: number
  /** The place on the leaderboard; 0 for none. */
  totalOrder?: number
  qcodeUrl?: string
  fansMemberNumber?: number
  fansMemberAfterDevelop?: number
}

/** The member as a distributor, with their figures. A period narrows these down. */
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

/** What the vendor's distribution service often answers inside of a success: a `resultCode` other than 0 is a refusal. */
export interface Result<Info = unknown, Infos = unknown> {
  resultCode: number | string
  resultMessage?: string | null
  resultInfo?: Info | null
  resultInfos?: Infos[] | null
  totalRows?: number | null
}

export const isAccepted = (answer: Result | null | undefined): boolean => `${answer?.resultCode}` === '0'

/**
 * A section of what the operator has set for the centre, such as "bottomBar"; nothing where it isn't set. Pages show
 * their tab bar only where its section has `settings`.
 */
export async function findPageConfigInfo(type: string): Promise<{ settings?: unknown } | undefined> {
  const { hotelGroupCode, appid } = config
  const { result, retVal } = await mxPost<{ resultInfo?: { componentsInfo?: string } | null } | null>(
    '/hotelapi/distributionCenterConfig/findDistributorCenterPageConfigInfo',
    { hotelGroupCode, appid, type, __custom: true },
  )
  const text = retVal?.resultInfo?.componentsInfo
  // Unlike nearly all others, this service says 0 for a success.
  return result === 0 && text ? (JSON.parse(text) as { settings?: unknown }) : undefined
}
