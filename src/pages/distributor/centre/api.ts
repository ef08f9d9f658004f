import { useStore } from '@/store'
import { config, mxGet } from '@/utils/marlix/client'
import { settings } from '@/settings'
import { identity } from '../api'

/** Requests that decide whether a member may enter the centre. A link to it may also activate or bind a distributor. */

const { componentAppid, wechatAccount: appid, hotelCode, hotelGroupCode, hotelGroupId } = config
const openId = () => useStore().userInfo.openId ?? ''

/** Returns an application's state: "W" in review, "X" refused, "H" disabled. With any other, distributors may enter. */
export async function fetchApplicationState(): Promise<string> {
  const { msg } = await mxGet('/api/distribution/fillInformation.json', {
    openId: openId(),
    ...identity,
    __custom: true,
  })
  return msg ?? ''
}

/** Activates the distributor account that a merchant has created for the member. */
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

/** Loads the merchants for which the owner of this phone number is a distributor. */
export const fetchMerchants = (mobile: string) =>
  mxGet<Merchant[] | null>('/api/distribution/findDistributorAccount.json', {
    mobile,
    appid,
    componentAppid,
    hotelGroupCode: settings.MERCHANT_GROUP_CODE,
    hotelGroupId,
    hotelCode,
  })
