import { settings } from '@/settings'
import type { UserInfo } from '@/store'
import { $decrypt, $encrypt } from '@/utils/globalMethods/crypto'
import { $imgBaseUrl } from '@/utils/globalMethods/pictures'
import { config, mxGet } from '@/utils/marlix/client'
import { $http } from '@/utils/requests/http'

const { appid, componentAppid, hotelGroupCode, hotelGroupId } = config

/** An activity for which visitors invite their friends. */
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

/** The friends that a visitor has invited so far. */
export interface Invitations {
  /** "F": no more invitations count. */
  isNextInvite?: 'T' | 'F' | null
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

/**
 * Loads the visitor's id on the messaging platform, with a `token` if that is already linked to an account of the app.
 */
export const fetchOpenId = (code: string) =>
  $http.ask<{ openId?: string; token?: string | null }>(`${settings.MEMBERS}/merchant/auth/getOpenId`, { code })

export interface Registration {
  mobile: string
  verifyCode: string
  verifyId: string
  /** The new visitor's id on the messaging platform. */
  openId: string
  inviteOpenId: string
  inviteCode: string
}

/** Creates an account for an invited visitor, and signs them in. */
export async function register(registration: Registration): Promise<Partial<UserInfo>> {
  const record = { hotelGroupCode, hotelGroupId, avatarUrl: `${$imgBaseUrl}/public/avatar.png`, ...registration }
  return $decrypt<UserInfo>(
    await $http.ask<string>(`${settings.MEMBERS}/merchant/auth/register`, await $encrypt(record)),
  )
}
