import { isPhone } from '@/components/forms/SmsCodeFields.vue'
import { encodeQuery } from '@/kit/query'
import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { identity, isAccepted } from '../api'
import type { Result } from '../api'
import { fetchGroupHotels, isGroup } from '../hotels'
import { readApplicationOptions } from '../switches'

/** Checks and requests for an application to become a distributor. */

/** A hotel or one of its departments. Code 0 is the hotel group itself. */
export interface Workplace {
  code: string | number
  name?: string | null
}

/** Loads the hotels that the operator lets applicants choose from. */
export async function fetchHotels(): Promise<Workplace[]> {
  const [hotels, options] = await Promise.all([
    fetchGroupHotels(),
    readApplicationOptions(['applyDistributorIsShowGroup', 'applyDistributorSelectGroup']).catch(
      (): Record<string, string> => ({}),
    ),
  ])
  return hotels
    .filter((hotel) => options.applyDistributorIsShowGroup !== 'F' || !isGroup(hotel))
    .filter((hotel) => options.applyDistributorSelectGroup !== 'T' || isGroup(hotel))
}

export const fetchDepartments = async (hotelCode: string): Promise<Workplace[]> =>
  listOf(
    await mxGet<Workplace[] | null>('/api/distribution/distributorDepListNew.json', {
      hotelCode,
      hotelGroupCode: config.hotelGroupCode,
    }),
  )

export interface Application {
  hotelCode: string
  hotelName: string
  depCode: string
  depName: string
  job: string
  name: string
  mobile: string
  remark: string
  /** The URLs of the attached pictures. */
  pictures: string[]
  verifyCode: string
  /** The id of the text message: its code is only valid with it. */
  verifyId: string
}

export interface Applicant {
  /** "1" for the staff of a hotel. */
  role: string
  /** The distributor who has invited the applicant. */
  parentOpenid: string
}

export interface Rules {
  /** "T" if staff have to name their department. */
  depOnOff: string
  /** "T" if they also have to name their job there. */
  jobOnOff: string
}

const NAME = /^(?:[一-龥]{2,5}|[A-Za-z/ ]{2,20})$/

/** Returns a message for the applicant if something is missing or invalid. */
export function findFault(form: Application, role: string, { depOnOff, jobOnOff }: Rules, needsCode: boolean) {
  const isStaff = role === '1'
  if (isStaff && !form.hotelCode) return '请选择酒店！'
  if (isStaff && depOnOff === 'T' && !form.depCode) return '请选择部门！'
  if (isStaff && depOnOff === 'T' && jobOnOff === 'T' && !form.job.trim()) return '请填写职务！'
  if (!NAME.test(form.name)) return '建议填写有效真实姓名,不可包含特殊字符'
  if (!isPhone(form.mobile)) return '请输入正确的手机号！'
  if (needsCode && !form.verifyCode) return '请输入验证码'
  return undefined
}

/** Sends an application. Rejects with the vendor's reason if it is refused at once. */
export async function registerDistributor(
  form: Application,
  { role, parentOpenid }: Applicant,
  { depOnOff, jobOnOff }: Rules,
): Promise<true> {
  const { userInfo, mxUserInfo } = useStore()
  const { hotelGroupCode, componentAppid, appid, hotelCode, hotelGroupId } = identity
  const userPictureMessage = form.pictures.join(',')
  const sourceMark = 'MiniProgram'
  const sums = { salesSum: 0, balanceSum: 0, withdrawalSum: 0, waitSettlementSum: 0, freezeSum: 0, listOrder: 0 }
  const applicant = {
    name: form.name,
    mobile: form.mobile,
    hotelCode: form.hotelCode,
    hotelGroupCode,
    ...sums,
    openId: userInfo.openId,
    logoUrl: userInfo.avatar,
    nickName: userInfo.nick,
    parentOpenid,
    userPictureMessage,
    sourceMark,
    ...(depOnOff === 'T' && { depCode: form.depCode }),
    ...(jobOnOff === 'T' && { job: form.job }),
  }
  const request = {
    openId: userInfo.openId,
    roleType: role,
    memberId: mxUserInfo.memberId,
    cardId: mxUserInfo.cardId,
    componentAppid,
    appid,
    hotelCode,
    hotelGroupCode,
    hotelGroupId,
    requestStr: JSON.stringify(applicant),
    verifyId: form.verifyId,
    verifyCode: form.verifyCode,
  }
  const response = await mxPost<Result | null>('/api/distribution/registerDistributorNew.json', {
    ...request,
    url: encodeQuery(request),
    remark: form.remark,
    userPictureMessage,
    sourceMark,
  })
  if (!isAccepted(response)) throw new Refusal(textOf(response?.resultMessage) || '申请未成功，请稍后再试')
  return true
}

export interface ApplicationStatus {
  roleType?: string | number
  sta?: string
  remark?: string | null
}

/** Loads the status of an application; `undefined` if the member has become a distributor since, or never applied. */
export async function fetchApplicationStatus(): Promise<ApplicationStatus | undefined> {
  const { appid, componentAppid, hotelGroupCode } = identity
  const { result, retVal } = await mxGet<ApplicationStatus | null>('/api/distribution/isDistributor.json', {
    appid,
    componentAppid,
    hotelGroupCode,
    openId: useStore().userInfo.openId,
    sourceMark: 'MiniProgram',
    __custom: true,
  })
  // Unlike most other services, this one returns 0 if it has found an application.
  return result === 0 ? (retVal ?? {}) : undefined
}
