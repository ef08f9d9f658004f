import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { getCurrentCard } from '@/utils/marlix/member'
import { Refusal } from '@/utils/tellFailure'

/** A member has a pay password for each card and one for the account. Who owns the phone number can set both anew. */

declare module '@/kit/nav' {
  interface PageMembers {
    /** The phone number that the page before has just verified. It never stands in an address. */
    verifiedMobile: string
  }
}
declare module '@/store/types' {
  interface MxUserInfo {
    /** What the operator calls the card with money on it. */
    chuzhiCardReplace?: string | null
  }
}

const { hotelGroupCode, hotelGroupId } = config

/** Asks the vendor whether this is the code that its text message has brought. */
export const verifyMobile = (query: { mobile: string; verifyCode: string; verifyId: string }) =>
  mxGet('/api/member/edmVerify.json', { hotelGroupCode, hotelGroupId, ...query })

/** Sets the pay password of the chosen card. Resolves with what to tell the member. */
export async function changeCardPassword(mobile: string, newPassword: string): Promise<string> {
  const name = useStore().mxUserInfo.chuzhiCardReplace || '储值卡'
  await mxGet('/api/member/changeCardPass.json', {
    cardId: getCurrentCard()?.cardId,
    hotelGroupCode,
    hotelGroupId,
    mobile,
    newPassword,
  })
  return `${name}密码修改成功`
}

/** The same for the member's account. */
export async function changeMemberPassword(mobile: string, newPassword: string): Promise<string> {
  const changed = await mxPost('/api/member/changeMemberPass.json', {
    __paramsKey: 'queryParams',
    mobile,
    hotelGroupCode,
    newPassword,
    hotelGroupId,
  })
  if (!changed) throw new Refusal('密码修改失败，请稍后再试')
  return '会员密码修改成功'
}
