import { settings } from '@/settings'
import { $http, requestJson } from '@/utils/requests/http'
import type { Envelope } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { BuiltPage } from './records'

/** Removes the gaps that editors leave in lists anywhere in the tree. */
const withoutGaps = <T>(page: T): T =>
  JSON.parse(JSON.stringify(page ?? null), (_, value) => (Array.isArray(value) ? listOf(value) : value))

/** Loads a whole page or a questionnaire that the operator has composed. */
export const fetchBuiltPage = (id: string, type: 'wechat' | 'questionnaire') =>
  $http.load<BuiltPage>('/plexa/queryForDetail', { id, type }).then(withoutGaps)

/** Loads a block inside another page, or `null` if there is none. */
export const fetchBuiltBlock = (id: string) =>
  $http.ask<BuiltPage>('/plexa/queryForDetail', { id, type: 'widget' }).then(withoutGaps)

/* ---------- the frames of framed cards ---------- */

interface FramePicture {
  url: string
  width: number
  height: number
}

/** One of the eight pieces of the frame around the content, and an ornament over it. */
export interface FramePart {
  bgImg?: FramePicture | null
  decorateImg?: FramePicture | null
}

export interface FramePaddings {
  paddingTop?: number
  paddingRight?: number
  paddingBottom?: number
  paddingLeft?: number
}

export type FramePlace =
  'leftTop' | 'topCenter' | 'rightTop' | 'leftCenter' | 'rightCenter' | 'leftBottom' | 'bottomCenter' | 'rightBottom'

export interface Frame extends FramePaddings, Partial<Record<FramePlace, FramePart | null>> {
  minWidth?: number
  /** The space around a single line. */
  subtitle?: FramePaddings
  bgColor?: string
  borderRadius?: number
  fontColor?: string
}

/** Frames come from a separate service, not from the back end. */
export async function fetchFrame(id: string): Promise<Frame> {
  const path = `${settings.FRAME_API}/articleCard/getDetailById`
  const { data } = await requestJson<Partial<Envelope<{ configuration: Frame }>>>('POST', path, { id })
  if (!data?.configuration) throw new Error(`There is no frame ${id}`)
  return data.configuration
}
