import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { getCurrentCard } from '@/utils/marlix/member'
import { rejectWithRefusal, Refusal } from '@/utils/requests/tellFailure'

/** A member has a pay password for each card and one for the account. The phone number's owner can reset both. */

declare module '@/kit/nav' {
  interface PageMembers {
    /** The phone number that the previous page has just verified. It is never part of a URL. */
    verifiedMobile: string
  }
}
declare module '@/store/types' {
  interface MxUserInfo {
    /** The operator's name for the card with money on it. */
    chuzhiCardReplace?: string | null
  }
}

const { hotelGroupCode, hotelGroupId } = config

/** Asks the vendor whether this is the code from its text message. */
export const verifyMobile = (query: { mobile: string; verifyCode: string; verifyId: string }) =>
  mxGet('/api/member/edmVerify.json', { hotelGroupCode, hotelGroupId, ...query }, true).catch(rejectWithRefusal)

/** Sets the pay password of the chosen card. Resolves with a message for the member. */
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

/** Sets the password of the member's account. Resolves with a message for the member. */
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
