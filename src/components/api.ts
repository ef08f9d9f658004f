import { settings } from '@/settings'
import { $genSessionId } from '@/utils/globalMethods/values'
import { $http, requestJson } from '@/utils/http'
import { config, mxGet } from '@/utils/marlix/client'

/** The requests of shared components. */

/** Loads the link to a scenic area's mall, for `routeDrop`. `null` if the area has only its own shop page. */
export const fetchScenicMall = (id: string) =>
  $http
    .post<{ type: string; sourceId: string } | null>('/scenic/queryH5MallByScenicId', { id })
    .then(({ data }) => data)

/** A province, city or district of the back end's tree. */
export interface RegionNode {
  data?: { code?: string; name?: string }
  child?: RegionNode[]
}

/** The country's regions, `level` deep. */
export const fetchRegions = (level: number): Promise<RegionNode[]> =>
  $http.load<RegionNode[]>('/position/getDictAreaTree', { code: '000000000000', level })

/** The names of a region's children by code, under the region's own code; "100000" is the country. */
export type Districts = Record<string, Record<string, string>>

export const fetchDistricts = (): Promise<Districts> => requestJson<Districts>('GET', settings.VENDOR_DISTRICTS)

/* ---------- the vendor's picture captcha ---------- */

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
