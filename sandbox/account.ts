import type { UserInfo } from '@/store/types'
import { countCoupons } from './memberCoupons'
import { features, picture, refuse, signIn, state, userRecord, visitors, type Visitor } from './server'
import { checkSms } from './verification'
import { newMember } from './world'

/** Accounts of the messaging platform that are tied to a visitor. */
const wechatAccounts = state<Record<string, string>>('wechatAccounts', () => ({}))
/** Phones that get the operator's notifications. */
const pushClients = state<Record<string, string>>('pushClients', () => ({}))

/** The visitor behind a sign-in code of the platform. A browser always sends the same code. */
export function wechatVisitor(code: string) {
  const openId = `oPlatform-${code}`
  return { openId, visitor: visitors.value.find(({ id }) => id === wechatAccounts.value[openId]) }
}

/** The visitor's session record, with the coupons that they hold now. */
function currentRecord(visitor: Visitor, token: string): UserInfo {
  if (visitor.member) visitor.member.couponNum = countCoupons(visitor.member.memberId)
  return userRecord(visitor, token)
}

/** The response to a sign-in. */
export const signInResponse = (visitor: Visitor): UserInfo => currentRecord(visitor, signIn('visitor', visitor))

/** Creates an account with a membership, and connects it to an account on the messaging platform if there is one. */
export function enrol(phone: string, wechatOpenId?: string): Visitor {
  const id = `${2001 + visitors.value.length}`
  const nick = `游客${phone.slice(-4)}`
  const visitor: Visitor = {
    id,
    phone,
    password: '',
    nick,
    avatar: picture(`avatar/${id}.png`),
    openId: `oVelmora${id}`,
    mchUserId: `50${id}`,
    status: 1,
    member: newMember(id, nick, phone),
  }
  visitors.value.push(visitor)
  if (wechatOpenId) wechatAccounts.value[wechatOpenId] = id
  return visitor
}

export default [
  features.post<UserInfo, { mobile: string; verifyCode: string; verifyId: string; appWxOpenId?: string }>(
    '/merchant/auth/appLogin',
    ({ params: { mobile, verifyCode, verifyId, appWxOpenId } }) => {
      checkSms(mobile, verifyCode, verifyId)
      const visitor = visitors.value.find(({ phone }) => phone === mobile) ?? enrol(mobile)
      if (appWxOpenId) {
        wechatAccounts.value[appWxOpenId] = visitor.id
        visitor.openId ||= appWxOpenId
      }
      return signInResponse(visitor)
    },
  ),
  features.post<UserInfo, { mobile: string; password: string }>('/merchant/auth/passwordLogin', ({ params }) => {
    const visitor = visitors.value.find(({ phone }) => phone === params.mobile)
    if (!visitor?.password || visitor.password !== params.password) refuse('手机号或密码错误')
    return signInResponse(visitor)
  }),
  features.post<Partial<UserInfo> & { appWxOpenId: string }, { code: string }>(
    '/merchant/auth/getAppWxOpenId',
    ({ params }) => {
      const { openId, visitor } = wechatVisitor(params.code)
      return { ...(visitor && signInResponse(visitor)), appWxOpenId: openId }
    },
  ),
  features.post<UserInfo>('/merchant/auth/refreshMemberInfo', ({ visitor, request }) =>
    currentRecord(visitor, request.headers.get('Authorization')!),
  ),
  features.post<null, Partial<UserInfo>>('/merchant/auth/updateUserInfo', ({ params: { id, ...changes }, visitor }) => {
    if (id !== visitor.id) refuse('只能修改自己的资料')
    if (changes.nick?.includes('客服')) refuse('昵称不能使用“客服”字样')
    Object.assign(visitor, changes)
    return null
  }),
  features.post<null, Pick<UserInfo, 'sex' | 'displaySexLabel' | 'birthday' | 'profile'>>(
    '/merchant/auth/updateUserPublicData',
    ({ params: { sex, displaySexLabel, birthday, profile }, visitor }) => {
      if (profile?.includes('微信')) refuse('简介不能留联系方式')
      const changes = Object.entries({ sex, displaySexLabel, birthday, profile }).filter(([, value]) => value != null)
      Object.assign(visitor, Object.fromEntries(changes))
      return null
    },
  ),
  features.post<null, { appCid: string; appChannel: string }>(
    '/merchant/user-bind-cid/bindMsgCid',
    ({ params, visitor }) => {
      pushClients.value[params.appCid] = visitor.id
      return null
    },
  ),
]
