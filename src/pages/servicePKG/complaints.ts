import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { findBan } from '@/utils/visitor/findBan'
import { addOnce, matches, recoverIfLost } from '@/utils/requests/lostAnswers'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import type { PageQuery } from '@/utils/requests/usePagedList'

declare module '@/kit/nav' {
  interface PageEvents {
    /** The visitor has rated how a complaint was handled. */
    rated: []
  }
}

/** A complaint as the visitor files it. */
export interface NewComplaint {
  happenLocation: string
  latitude: number | string
  longitude: number | string
  /** Whom the complaint is about. */
  complaintType: string
  complaintContent: string
  userName: string
  phone: string
  /** The URLs of the photos. */
  image?: string[] | null
  /** The order that the complaint is about, as JSON: see `complaintOrder.ts`. */
  otherInfo?: string | null
}

export const complaintStates = { WAITING: 1, HANDLED: 2, RATED: 3 } as const

export interface Complaint extends NewComplaint {
  id: string
  /** See `complaintStates`. May be a string. */
  status: number | string
  /** "YYYY-MM-DD HH:mm:ss", like the other times. */
  complaintTime: string
  operateTime?: string | null
  operateContent?: string | null
  evaluateTime?: string | null
  /** 1 to 5. */
  evaluateLevel?: number | null
}

export const statusTexts: Record<string, string> = { 1: '待处理', 2: '已处理', 3: '已评价' }
export const levelTexts: Record<string, string> = { 1: '非常不满意', 2: '不满意', 3: '一般', 4: '满意', 5: '非常满意' }

/** Formats a time as "03/15 10:20:30". The year isn't needed, as complaints are handled within days. */
export const withoutYear = (time?: string | null): string => textOf(time).slice(5).replace('-', '/')

/** Loads the phone numbers for complaints. */
export async function fetchComplaintPhones(): Promise<string[]> {
  const text = textOf(await $http.ask<string>('/property/getValue', { id: 'COMPLAINT_PHONE' }))
  try {
    const lines = JSON.parse(text) as { phone: string }[]
    if (Array.isArray(lines)) return listOf(lines).flatMap(({ phone }) => textOf(phone) || [])
  } catch {
    // The operator has mistyped the setting.
  }
  throw new Refusal('投诉电话暂时无法获取，请使用在线投诉')
}

export const findComplaintBan = () => findBan('/complaint/isComplaintForbidden', '您暂时不能提交投诉')

export const fetchComplaints = ({ pageNo, pageSize }: Pick<PageQuery, 'pageNo' | 'pageSize'>) =>
  $http.load<Page<Complaint>>('/complaint/queryForPage', { pageNo, pageSize })

export const fetchComplaint = (id: string) => $http.load<Complaint>('/complaint/queryForDetail', { id })

/** Finds the same complaint among the unhandled ones. Ignores the position, which the back end may round. */
export async function findFiled(complaint: NewComplaint): Promise<Complaint | undefined> {
  const { latitude, longitude } = complaint
  const newest = listOf(await fetchComplaints({ pageNo: 1, pageSize: 10 }))
  return newest.find(
    (one) => Number(one.status) === complaintStates.WAITING && matches({ ...one, latitude, longitude }, complaint),
  )
}

/** Files a complaint, unless the same one is already waiting: the response to an earlier attempt may have been lost. */
export const fileComplaint = (complaint: NewComplaint): Promise<boolean> =>
  addOnce(
    `complaint/${complaint.complaintContent}`,
    () => $http.ask('/complaint/create', { ...complaint }).then(() => true),
    async () => Boolean(await findFiled(complaint)) || undefined,
  )

export const rateComplaint = (id: string, evaluateLevel: number): Promise<boolean> =>
  recoverIfLost(
    () => $http.ask('/complaint/evaluate', { id, evaluateLevel }).then(() => true),
    async () => Number((await fetchComplaint(id)).status) === complaintStates.RATED || undefined,
  )
