import type { Captcha } from '@/components/forms/captcha'
import { settings } from '@/settings'
import type { UserInfo } from '@/store'
import { $encrypt } from '@/utils/globalMethods/crypto'
import { $uuid } from '@/utils/globalMethods/values'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { $http } from '@/utils/requests/http'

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

/** The visitor's record. Without a `token`, the visitor isn't signed in. */
type SignedIn = Partial<UserInfo> | null | undefined

const post = async <T>(name: string, body: Record<string, unknown> | string) =>
  (await $http.post<T>(`${settings.MEMBERS}/merchant/${name}`, body)).data

export interface SmsSignIn {
  mobile: string
  verifyCode: string
  /** Identifies the latest text message. Empty if none was requested here. */
  verifyId: string
  /** The visitor's account on the messaging platform, to be linked to the phone number. */
  appWxOpenId?: string
}

export const signInBySms = (form: SmsSignIn) => post<SignedIn>('auth/appLogin', { ...form })

export const signInByPassword = async (form: { mobile: string; password: string }) =>
  post<SignedIn>('auth/passwordLogin', await $encrypt(form))

/** Identifies the visitor on the messaging platform. Also returns their record if that account has a phone number. */
export const signInByWechat = (code: string) =>
  post<(Partial<UserInfo> & { appWxOpenId?: string }) | null | undefined>('auth/getAppWxOpenId', { code })

/** Lets the operator send notifications to this phone. */
export const bindPushClient = (appCid: string, appChannel: string) =>
  post('user-bind-cid/bindMsgCid', { appCid, appChannel })
