import { $genSessionId } from '@/utils/globalMethods/values'
import { config, mxGet } from '@/utils/marlix/client'

/** The vendor's picture captcha. */

const { hotelGroupCode, hotelGroupId, hotelId, hotelCode } = config

/** Whether a number has to pass the captcha before it gets a text message: `result` 0. */
export const checkCaptcha = (mobile: string) =>
  mxGet<string | null>('/api/member/checkMobileImgCode.json', {
    hotelGroupCode,
    mobile,
    hotelGroupId,
    hotelCode,
    __custom: true,
  })

/** A picture with digits, and the session to which they belong. */
export interface Captcha {
  sessionId: string
  /** The picture's URL. */
  path: string
}

export const createCaptcha = () =>
  mxGet<Captcha | null>('/api/member/createIdentifyCode.json', { sessionId: $genSessionId(24) })

/** Has the vendor send the text message if the typed code is right. Resolves with the id of the verification. */
export const sendSmsCode = (mobile: string, sessionId: string, identifyCode: string) =>
  mxGet<string | null>('/api/member/verifyIdentifyCode.json', {
    sessionId,
    identifyCode,
    ifSendSms: 'T',
    mobile,
    hotelGroupCode,
    hotelGroupId,
    hotelId,
    hotelCode,
  })
