/*
 * Signs staff in by password or by SMS code, and tells what a member may check. Both ways find the
 * member in the shared `staff` list and end in `signInResponse`, which makes the token. The
 * permissions are worked out from the signed-in member on each request.
 */
import type { Permissions, StaffForm } from '@/pages/checkedPKG/api'
import type { CheckUserInfo } from '@/store'
import { permittedScenics, permittedStores } from './gate/rights'
import { reservationIdOf } from './reservations/areas'
import { admin, refuse, signIn, staff, type StaffMember } from './server'
import { checkSms, sendSms } from './verification'

/** The accounts of the staff. */

interface SignedIn {
  token: string
  userInfo: CheckUserInfo
}

/**
 * The fields are picked one by one, so the member's password stays out of the answer.
 */
function signInResponse(member: StaffMember): SignedIn {
  const { id, name, phone, avatar, roleName } = member
  return { token: signIn('staff', member), userInfo: { userId: id, name, phone, avatar, roleName } }
}

const byPhone = (phone: string) => staff.value.find((one) => one.phone === phone) ?? refuse('该手机号不是系统账号')

export default [
  admin.post<null, { type: string; phone: string }>('/sys/sms/sendPhoneCode', ({ params }) => {
    // The lookup comes first, so a number that belongs to no member is refused before a message is
    // sent.
    sendSms(byPhone(params.phone).phone)
    return null
  }),
  admin.post<SignedIn, StaffForm>('/sys/wechat-auth/accountLogin', ({ params: { account, password } }) => {
    const member = staff.value.find((one) => one.account === account)
    // An unknown account and a wrong password get the same refusal, which doesn't tell the caller
    // which of them was wrong.
    if (!member || member.password !== password) refuse('账号或密码错误')
    return signInResponse(member)
  }),
  admin.post<SignedIn, StaffForm>('/sys/wechat-auth/phoneLogin', ({ params: { phone, smsCode } }) => {
    // The code is checked before the member is looked up and the token made, so keep this order.
    checkSms(phone, smsCode)
    return signInResponse(byPhone(phone))
  }),
  admin.get<Permissions>('/sys/app-perm/getRoleAppPerm', ({ staff: member }) => ({
    verifyTicketSubMchNameList: permittedStores(member),
    // Only office staff, who have no `scenicId`, may also check tickets.
    verifyCouponSubMchNameList: member.scenicId ? null : permittedStores(member),
    verifyReservationScenicNameList: permittedScenics(member, (id) => Boolean(reservationIdOf(id))),
  })),
]
