/*
 * Answers the staff's requests at the gates: redeeming reservations and orders, and looking up
 * earlier uses. A reservation is found by its code, judged by `statusOf` and admitted only if it
 * is valid. Orders of the own shop and of other platforms go to their own modules, but both share
 * `listChecks` and `findCheck`, since their records lie in one list and differ by `orderType`.
 * Lists are filtered first and paged last, so that the total counts only matches.
 */
import { redeemStates } from '@/components/shop/orderDictionary'
import type {
  CheckedOrder,
  CheckRow,
  OrderResponse,
  OrderType,
  ReservationResponse,
  ReservationUse,
} from '@/pages/checkedPKG/records'
import { checks, isWanted, rowOf, type Wanted } from './gate/checks'
import { queryOtaOrder, writeOffOtaOrder } from './gate/otaOrders'
import { queryOwnOrder, writeOffOwnOrder } from './gate/ownOrders'
import { mayCheckScenic } from './gate/rights'
import { isUsable, reservations, type Reservation } from './reservations/records'
import { allUses, entranceOf, admit } from './reservations/uses'
import { admin, features, page, refuse, type Ask, type PageQuery, type StaffMember } from './server'

/** The work of staff at the gates: they redeem codes, and look up what was redeemed. */

type Records<T> = { records: T[]; total: number }
interface WantedChecks extends PageQuery, Wanted {
  searchKey?: string
  businessTypeId?: string
}

/**
 * `businessTypeId` has no default and must be equal, so leaving it out finds only orders that have
 * none. An empty `searchKey` matches any text that is present; otherwise it may be part of the
 * product, the buyer's name or the phone number.
 */
const listChecks = (orderType: OrderType, { searchKey = '', businessTypeId, ...wanted }: WantedChecks) => {
  const found = checks.value.filter(
    ({ orderType: type, userId, order }) =>
      type === orderType &&
      order.businessTypeId === businessTypeId &&
      isWanted(wanted, userId, order.orderCheckRecord!.checkTime!) &&
      [order.productName, order.purchaserName, order.purchaserPhone].some((text) => text?.includes(searchKey)),
  )
  // Rows are made after filtering because they lack the user and the business type that the filter
  // needs. `wanted` still carries the page fields.
  return page(found.map(rowOf), wanted)
}
/**
 * Returns the order inside the record, which is what the detail pages show.
 */
const findCheck = (id: string) => checks.value.find((check) => check.id === id)?.order ?? refuse('核销记录不存在')

/**
 * The first test that applies decides, so the order matters. Staff without the right for a scenic
 * area get FORBIDDEN even if the reservation is used or out of time, and a used one is reported as
 * USED whatever the date.
 */
function statusOf(record: Reservation | undefined, member: StaffMember): number {
  const recordStatus = Number(record?.recordStatus)
  // There is no such reservation, or it was cancelled.
  if (!record || recordStatus === 2) return redeemStates.UNKNOWN
  if (!mayCheckScenic(member, record.scenicId)) return redeemStates.FORBIDDEN
  if (recordStatus === 1) return redeemStates.USED
  return isUsable(record) ? redeemStates.VALID : redeemStates.WRONG_TIME
}

/** A handler for all members of staff, and for no other callers. */
const forStaff =
  <Params, Answer>(answer: (params: Params) => Answer) =>
  ({ params, staff }: Ask<Params>) =>
    staff && answer(params)

export default [
  admin.post<ReservationResponse, { exchangeCode: string }>(
    '/reservation/reservation-consumer/consumer',
    ({ params, staff }) => {
      const record = reservations.value.find(({ exchangeCode }) => exchangeCode === params.exchangeCode)
      // Taken before `admit` and not worked out again, so the scan that admits a visitor still
      // answers VALID.
      const status = statusOf(record, staff)
      // Unknown and cancelled reservations get the bare status, without a name or times.
      if (!record || status === redeemStates.UNKNOWN) return { status }
      // Only a valid reservation is admitted; scanning a used one just shows its details again.
      if (status === redeemStates.VALID) admit(record, staff)
      const { id, scenicName, reservationDate, beginTime, endTime } = record
      // Entrance details exist only once someone was admitted, so they are read after `admit`. For
      // FORBIDDEN and WRONG_TIME, `false` is spread, which adds nothing, and the answer has just
      // the name and times.
      const isUsed = status === redeemStates.VALID || status === redeemStates.USED
      return {
        status,
        recordId: id,
        scenicName,
        beginTime: `${reservationDate} ${beginTime}:00`,
        endTime: `${reservationDate} ${endTime}:00`,
        ...(isUsed && entranceOf(record)),
      }
    },
  ),
  admin.post<ReservationUse, { id: string }>(
    '/reservation/reservation-consumer/queryForDetail',
    forStaff((params) => allUses().find(({ id }) => id === params.id) ?? refuse('核销记录不存在')),
  ),
  admin.post<Records<ReservationUse>, PageQuery & Wanted & { name?: string }>(
    '/reservation/reservation-consumer/queryForPage',
    forStaff(({ name = '', ...wanted }) => {
      // The three texts are searched as one, so `name` can be part of the scenic area, the
      // visitor's name or the phone number. The empty default keeps every use.
      const found = allUses().filter(
        (use) =>
          isWanted(wanted, use.userId, use.consumerDateTime) && (use.scenicName + use.name + use.phone).includes(name),
      )
      return page(found, wanted)
    }),
  ),

  admin.post<OrderResponse, { exchangeCode: string }>('/order/check/smallProgramQueryOrder', ({ params, staff }) =>
    queryOwnOrder(params.exchangeCode, staff),
  ),
  admin.post<OrderResponse, { exchangeCode: string }>('/order/check/smallProgramWriteOff', ({ params, staff }) =>
    writeOffOwnOrder(params.exchangeCode, staff),
  ),
  admin.post<Records<CheckRow>, WantedChecks>(
    '/order/check/orderCheckList',
    forStaff((params) => listChecks('autotrophy', params)),
  ),
  admin.post<CheckedOrder, { checkId: string }>(
    '/order/check/smallProgramQueryCheckRecord',
    forStaff(({ checkId }) => findCheck(checkId)),
  ),

  features.post<OrderResponse, { code: string }>('/otaPlatformCheck/queryOrderByCode', ({ params, staff }) =>
    queryOtaOrder(params.code, staff),
  ),
  features.post<string, { code: string }>('/otaPlatformCheck/platformWriteOff', ({ params, staff }) =>
    writeOffOtaOrder(params.code, staff),
  ),
  features.post<Records<CheckRow>, WantedChecks>(
    '/otaPlatformCheck/orderCheckList',
    forStaff((params) => listChecks('OTA', params)),
  ),
  features.post<CheckedOrder, { checkId: string }>(
    '/otaPlatformCheck/orderCheckDetail',
    forStaff(({ checkId }) => findCheck(checkId)),
  ),
]
