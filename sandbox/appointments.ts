import type { AreaFilter, ReservationRequest } from '@/pages/appointmentPKG/api'
import type {
  ReservationArea,
  ReservationAreaSummary,
  ReservationNotice,
  ReservationRecord,
  ReservationSession,
} from '@/pages/appointmentPKG/records'
import { findReservationArea, reservationAreas } from './reservations/areas'
import { areaFacts, findReservation, isHeld, reservations as made, type Reservation } from './reservations/records'
import { sessionsOn } from './reservations/sessions'
import { encrypted, page, refuse, reservations, type PageQuery, type Visitor } from './server'
import { day, findScenicArea, moment } from './world'

/** Visitors reserve a time slot at a scenic area, look up their reservations and cancel them. */

/** The service's lists have at most ten entries, whatever page size is requested. */
const few = <T extends object>(list: readonly T[], { pageNo }: PageQuery) =>
  page(list, { pageNo, pageSize: 10 }).records

const REFUSED = '00010'

function ownRecord(id: string, visitor: Visitor): Reservation {
  const record = findReservation(id)
  return record?.openId === visitor.openId ? record : refuse('预约单不存在')
}

function reserve(params: ReservationRequest, visitor: Visitor): Reservation {
  const { reservationId = '', reservationSessionId = '', reservationDate = '' } = params
  const { name, phone, certificateType, certificateCode, carryFlag, carryLst } = params
  const area = findReservationArea(reservationId) ?? refuse('该景区暂不支持预约')
  const sessions = sessionsOn(area.scenicId, reservationDate, visitor.openId)
  const session = sessions.find((one) => one.reservationSessionId === reservationSessionId) ?? refuse('场次不存在')
  if (session.sessionStatus === '4') refuse('您已预约该场次，请勿重复预约', REFUSED)
  if (session.sessionStatus === '3') refuse('该场次已约满，请选择其他场次')
  if (session.sessionStatus !== '1') refuse('该场次当前不能预约')
  const codes = [certificateCode, ...carryLst.map((one) => one.carryCertificateCode)].map((code) => code.trim())
  if (new Set(codes).size < codes.length) refuse('同一证件不能重复预约', REFUSED)
  if (carryLst.length > (session.maxPersonNum || 1)) refuse('同行人数超出限制', REFUSED)
  if (session.useNum + codes.length > session.limitNum) refuse('该场次剩余名额不足')
  const id = `${6700 + made.value.length}`
  return {
    ...areaFacts(reservationId),
    id,
    openId: visitor.openId,
    reservationSessionId,
    reservationDate,
    beginTime: session.beginTime,
    endTime: session.endTime,
    createTime: moment(),
    name,
    phone,
    certificateType,
    certificateCode,
    carryFlag,
    carryLst,
    recordStatus: reservationDate === day() ? 0 : -1,
    exchangeCode: `harlen-r${id}${Math.floor(1000 + Math.random() * 9000)}`,
  }
}

export default [
  reservations.post<ReservationAreaSummary[], PageQuery & AreaFilter>('/reservation/queryForPage', ({ params }) =>
    few(
      reservationAreas().filter(
        ({ scenicId, scenicName }) =>
          scenicName.includes(params.scenicName) &&
          (!params.areaCode || findScenicArea(scenicId)!.areaCode === params.areaCode),
      ),
      params,
    ),
  ),
  reservations.post<ReservationNotice>('/reservation/queryHomeNotice', () => ({
    title: '入园预约须知',
    content: '5A级景区实行实名预约，请提前选好日期和时段，入园时带上身份证原件。',
    detailFlag: 1,
    detailTxt: '查看规则说明',
    detailTitle: '预约规则',
    detailContent:
      '<p><b>预约时间</b>：可预约今天起七天内的场次，每天零点放出新的一天。</p>' +
      '<p><b>同行人员</b>：一人可为同行人一起预约，人数以场次为准。</p>' +
      '<p><b>取消预约</b>：入园前都可以在“我的预约”里取消。</p>',
  })),
  reservations.post<ReservationArea, { id: string }>(
    '/reservation/queryForDetail',
    ({ params }) => findReservationArea(params.id) ?? refuse('该景区暂不支持预约'),
  ),
  reservations.post<ReservationSession[], { reservationId: string; reservationDate: string }>(
    '/reservation/querySessionList',
    ({ params, visitor }) => {
      const area = findReservationArea(params.reservationId) ?? refuse('该景区暂不支持预约')
      return sessionsOn(area.scenicId, params.reservationDate, visitor.openId)
    },
  ),
  reservations.post<ReservationSession[], { scenicId: string }>(
    '/reservation/queryUserAppointSessions',
    ({ params, visitor }) => {
      const own = made.value.filter((one) => one.openId === visitor.openId && one.scenicId === params.scenicId)
      const dates = new Set(own.filter(isHeld).map((one) => one.reservationDate))
      return [...dates].flatMap((date) =>
        sessionsOn(params.scenicId, date, visitor.openId).filter(({ sessionStatus }) => sessionStatus === '4'),
      )
    },
  ),
  reservations.post<ReservationRecord, ReservationRequest>('/reservation/appoint', ({ params, visitor }) => {
    const record = reserve(params, visitor)
    made.value.unshift(record)
    return record
  }),
  reservations.post<string, { id: string }>('/reservation/appointDetail', ({ params, visitor }) =>
    encrypted<ReservationRecord>(ownRecord(params.id, visitor)),
  ),
  reservations.post<null, { id: string }>('/reservation/cancleAppoint', ({ params, visitor }) => {
    const record = ownRecord(params.id, visitor)
    if (!isHeld(record)) refuse('该预约当前不能取消')
    record.recordStatus = 2
    return null
  }),
  reservations.post<ReservationRecord[], PageQuery>('/reservation/userAppointList', ({ params, visitor }) =>
    few(
      made.value.filter(({ openId }) => openId === visitor.openId),
      params,
    ),
  ),
  reservations.post<{ tips: string }, { id: string }>(
    '/reservation/queryScenicReservationDetailByScenic',
    ({ params }) => {
      const notes = findScenicArea(params.id)?.touristInformation ?? ''
      return { tips: notes && `<p>${notes.replaceAll('\n', '</p><p>')}</p>` }
    },
  ),
]
