import type { Activity, Invitation, Invitations, Registration } from '@/pages/myPKG/invite/api'
import type { UserInfo } from '@/store/types'
import { enrol, signInResponse, wechatVisitor } from './account'
import { giveCoupon } from './marlixCoupons'
import { encrypted, features, picture, refuse, state, vendor, visitors, web } from './server'
import { checkSms } from './verification'
import { day, moment } from './world'

const rules = `<p>邀请好友注册，好友注册成功后，您和好友各得一张景区优惠券。</p>
<ol><li>好友须通过您分享的海报或链接注册，且此前没有注册过。</li>
<li>同一手机号、同一微信账号只计一次。</li></ol>
<p>优惠券在“我的 - 优惠券”中查看，有效期三十天。</p>`

/** The vendor's games by their codes: one that is running, one that is over and one that hasn't begun. */
export const activities: Record<string, Activity> = {
  spring: { ruleIntro: rules, startDate: day(-20), endDate: day(40), coverPicUrl: picture('banner/flowers.jpg') },
  winter: { ruleIntro: rules, startDate: day(-90), endDate: day(-1) },
  summer: { ruleIntro: rules, startDate: `${day(60)} 08:00:00`, endDate: day(120) },
}

/** By activity and inviter, the newest first. */
const invited = state<Record<string, Invitation[]>>('invitations', () => ({
  'spring/oVelmora1001': ['豆花加辣', '南风过境', '听雨的阿黎'].map((inviteeName, index) => ({
    id: `${3 - index}`,
    inviteeName,
    createDatetime: moment(-2 - index * 3, '19:42:10'),
  })),
}))

export default [
  vendor.get<Invitations, { inviteCode: string; openid: string }>(
    '/api/wechat/platform/game/getInviteFriendHistoryDetailsStep.json',
    ({ params: { inviteCode, openid } }) => ({
      isNextInvite: 'T',
      inviteFriendsHistories: invited.value[`${inviteCode}/${openid}`] ?? [],
      wechatActivityRule: { maxLottery: 3, freeTimePerDay: 5 },
    }),
  ),

  features.post<{ openId: string; token: string | null }, { code: string }>(
    '/merchant/auth/getOpenId',
    ({ params: { code } }) => {
      const { openId, visitor } = wechatVisitor(code)
      return { openId, token: visitor ? signInResponse(visitor).token : null }
    },
  ),
  features.post<string, Registration>('/merchant/auth/register', ({ params }) => {
    const { mobile, verifyCode, verifyId, openId, inviteOpenId, inviteCode } = params
    checkSms(mobile, verifyCode, verifyId)
    if (visitors.value.some(({ phone }) => phone === mobile)) refuse('该手机号已注册，请直接登录')
    const visitor = enrol(mobile, openId)
    const inviter = visitors.value.find((one) => inviteOpenId && one.openId === inviteOpenId)
    for (const one of [visitor, inviter]) if (one?.member) giveCoupon(one.member.memberId, 'C5115')
    const key = `${inviteCode}/${inviteOpenId}`
    const list = (invited.value[key] ??= [])
    list.unshift({ id: `${list.length + 1}`, inviteeName: visitor.nick, createDatetime: moment() })
    return encrypted<UserInfo>(signInResponse(visitor))
  }),

  /** Opens the page for the QR code on a poster. */
  web.get('inviteRegisterQRCode', ({ request }) =>
    Response.redirect(`${new URL('/', request.url)}#/pages/myPKG/invite/register?q=${encodeURIComponent(request.url)}`),
  ),
]
