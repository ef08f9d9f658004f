import { settings } from '@/settings'
import type { UserInfo } from '@/store'
import { $decrypt, $encrypt } from '@/utils/globalMethods/crypto'
import { $imgBaseUrl } from '@/utils/globalMethods/pictures'
import { $http } from '@/utils/http'
import { config, mxGet } from '@/utils/marlix/client'

const { appid, componentAppid, hotelGroupCode, hotelGroupId } = config

/** What visitors are asked to invite their friends for. */
export interface Activity {
  coverPicUrl?: string | null
  /** HTML. */
  ruleIntro?: string | null
  /** "YYYY-MM-DD HH:mm:ss", or the date alone. */
  startDate?: string | null
  endDate?: string | null
}

export interface Invitation {
  id: string
  inviteeName: string
  createDatetime: string
}

/** Whom a visitor has invited so far. */
export interface Invitations {
  /** "F": no more invitations count. */
  isNextInvite?: 'T' | 'F'
  inviteFriendsHistories?: Invitation[] | null
  wechatActivityRule?: { maxLottery?: number; freeTimePerDay?: number } | null
}

export const fetchActivity = (code: string): Promise<Activity> =>
  mxGet<Activity | null>('/api/wechat/platform/game/gameinfo.json', { code, appid, componentAppid }).then(
    (activity) => activity ?? {},
  )

export const fetchInvitations = (inviteCode: string, openid: string): Promise<Invitations> =>
  mxGet<Invitations | null>('/api/wechat/platform/game/getInviteFriendHistoryDetailsStep.json', {
    hotelGroupCode,
    openid,
    inviteCode,
    isMiniApp: 'T',
    appid,
    componentAppid,
  }).then((invitations) => invitations ?? {})

/** Who somebody is on the messaging platform; with a `token` where that account belongs to a visitor already. */
export const fetchOpenId = (code: string) =>
  $http.ask<{ openId?: string; token?: string | null }>(`${settings.MEMBERS}/merchant/auth/getOpenId`, { code })

export interface Registration {
  mobile: string
  verifyCode: string
  verifyId: string
  /** The new visitor's account of the messaging platform. */
  openId: string
  inviteOpenId: string
  inviteCode: string
}

/** Makes an account for somebody who was invited, and signs them in. */
export async function register(registration: Registration): Promise<Partial<UserInfo>> {
  const record = { hotelGroupCode, hotelGroupId, avatarUrl: `${$imgBaseUrl}/public/avatar.png`, ...registration }
  return $decrypt<UserInfo>(
    await $http.ask<string>(`${settings.MEMBERS}/merchant/auth/register`, await $encrypt(record)),
  )
}
