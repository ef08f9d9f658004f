import type { Captcha } from '@/components/api'
import { settings } from '@/settings'
import type { UserInfo } from '@/store'
import { $encrypt } from '@/utils/globalMethods/crypto'
import { $uuid } from '@/utils/globalMethods/values'
import { $http } from '@/utils/http'
import { config, mxGet, mxPost } from '@/utils/marlix/client'

const { hotelGroupId, hotelId, hotelCode } = config

export const fetchCaptcha = () => mxGet<Captcha | null>('/api/member/createIdentifyCode', { sessionId: $uuid() })

/** Has the vendor send a code by text message, if the captcha is right. Resolves with the id of the verification. */
export const sendSmsCode = (mobile: string, captcha: { sessionId: string; code: string }) =>
  mxPost<string | null>('/api/member/verifyIdentifyCodeV2', {
    ifSendSms: 'T',
    sessionId: captcha.sessionId,
    identifyCode: captcha.code,
    mobile,
    hotelGroupId,
    hotelId,
    hotelCode,
  })

/** The visitor's record; without a `token` nobody is signed in. */
type SignedIn = Partial<UserInfo> | null | undefined

const post = async <T>(name: string, body: Record<string, unknown> | string) =>
  (await $http.post<T>(`${settings.MEMBERS}/merchant/${name}`, body)).data

export interface SmsSignIn {
  mobile: string
  verifyCode: string
  /** Of the last text message; empty where none was asked for here. */
  verifyId: string
  /** Ties this account of the messaging platform to the phone number. */
  appWxOpenId?: string
}

export const signInBySms = (form: SmsSignIn) => post<SignedIn>('auth/appLogin', { ...form })

export const signInByPassword = async (form: { mobile: string; password: string }) =>
  post<SignedIn>('auth/passwordLogin', await $encrypt(form))

/** Who the visitor is on the messaging platform; also the visitor's record where that account has a phone number. */
export const signInByWechat = (code: string) =>
  post<(Partial<UserInfo> & { appWxOpenId?: string }) | null | undefined>('auth/getAppWxOpenId', { code })

/** Lets the operator send notifications to this phone. */
export const bindPushClient = (appCid: string, appChannel: string) =>
  post('user-bind-cid/bindMsgCid', { appCid, appChannel })
