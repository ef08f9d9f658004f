import { settings } from '@/settings'
import type { CheckUserInfo } from '@/store'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/**
 * Requests that sign in a staff member and load their permissions. Their session is separate from the visitor's on the
 * same phone.
 */

export interface StaffForm {
  account: string
  password: string
  phone: string
  smsCode: string
}

/** Has a code sent to a staff member's phone. */
export const sendPhoneCode = (phone: string) =>
  $http.ask(`${settings.ADMIN_API}/sys/sms/sendPhoneCode`, { type: 'sys_phone_login', phone })

/** If the response has no `token`, the sign-in has failed. */
export const signInStaff = (way: 'accountLogin' | 'phoneLogin', form: StaffForm) =>
  $http.ask<{ token?: string | null; userInfo?: CheckUserInfo | null }>(
    `${settings.ADMIN_API}/sys/wechat-auth/${way}`,
    form,
  )

/** A shop or a scenic area whose codes the staff member may redeem. */
export interface Permitted {
  scenicName?: string | null
  name?: string | null
}

/** The shops and scenic areas whose codes the staff member may redeem. */
export interface Permissions {
  verifyTicketSubMchNameList?: Permitted[] | null
  verifyCouponSubMchNameList?: Permitted[] | null
  verifyReservationScenicNameList?: Permitted[] | null
}

export async function fetchPermissions(): Promise<string[][]> {
  const { data } = await $http.get<Permissions>(`${settings.ADMIN_API}/sys/app-perm/getRoleAppPerm`)
  const { verifyTicketSubMchNameList, verifyCouponSubMchNameList, verifyReservationScenicNameList } = data ?? {}
  return [verifyTicketSubMchNameList, verifyCouponSubMchNameList, verifyReservationScenicNameList].map((list) =>
    listOf(list).map(({ scenicName, name }) => scenicName || name || ''),
  )
}
