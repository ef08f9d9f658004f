import { useStore } from '@/store'
import { config, mxGet } from '@/utils/marlix/client'
import { settings } from '@/settings'
import { identity } from '../api'

/** Where a member's application stands, and what links to the centre ask for. */

const { componentAppid, wechatAccount: appid, hotelCode, hotelGroupCode, hotelGroupId } = config
const openId = () => useStore().userInfo.openId ?? ''

/** "W" in review, "X" refused, "H" disabled; anything else lets the member in, if they are a distributor. */
export async function fetchApplicationState(): Promise<string> {
  const { msg } = await mxGet('/api/distribution/fillInformation.json', {
    openId: openId(),
    ...identity,
    __custom: true,
  })
  return msg ?? ''
}

/** Makes the member the distributor that a merchant has set up for them. */
export const activateDistributor = (distributorId: string) => {
  const { memberId, cardId } = useStore().mxUserInfo
  return mxGet('/api/distribution/activeDistributor.json', {
    hotelGroupCode,
    componentAppid,
    appid,
    hotelCode,
    openid: openId(),
    memberId,
    cardId,
    distributorId,
    __custom: true,
  })
}

export const findDistributorByUser = (userId: string) =>
  mxGet('/api/distribution/findDisInfoByUserId.json', {
    appid,
    componentAppid,
    hotelGroupCode,
    userId,
    __custom: true,
  })

export const unbindUser = (userId: string) =>
  mxGet('/api/distribution/disBindUserId.json', {
    appid,
    componentAppid,
    hotelGroupCode,
    openid: openId(),
    userId,
    __custom: true,
  })

export interface Merchant {
  name?: string
  /** "A": not activated yet. */
  sta?: string
  hotelId?: number | string
}

/** The merchants for which somebody with this phone number is a distributor. */
export const fetchMerchants = (mobile: string) =>
  mxGet<Merchant[] | null>('/api/distribution/findDistributorAccount.json', {
    mobile,
    appid,
    componentAppid,
    hotelGroupCode: settings.MERCHANT_GROUP_CODE,
    hotelGroupId,
    hotelCode,
  })
