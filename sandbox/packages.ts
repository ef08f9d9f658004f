import type {
  PackBase,
  PackCheckRequest,
  PackDay,
  PackInfo,
  PackOrder,
  PackOrderRequest,
  PackRefund,
} from '@/pages/scenicPKG/marlixTicket/packages/api'
import type { TicketResponse } from '@/pages/scenicPKG/marlixTicket/api'
import type { PackCancelRule } from '@/utils/marlix/orders'
import { credit } from './distribution/promoted'
import { findPackage, packagePrice, packagesLeft } from './packages/catalogue'
import { bookPackage, cancelRule, checkPlace, findPackageOrder, refundPackage } from './packages/orders'
import { picture, vendor, web } from './server'
import { day, days } from './world'

/**
 * Packages of the vendor, and their orders. Paying and the list of all orders: `vendorPayments.ts`, `vendorOrders.ts`.
 */

export default [
  vendor.get<{ resultInfo: PackBase }, { productCode: string }>('/api/hotel/queryPackBaseInfo.json', ({ params }) => {
    const { productCode, descript, shortName, includes, price, cover, perOrder } = findPackage(params.productCode)
    const [resrvNumMin, resrvNumMax] = perOrder ?? []
    return {
      resultInfo: {
        descript,
        shortName,
        realPrice: price,
        packCode: productCode,
        pictureList: [picture(cover)],
        introduction: `<h3>套餐包含</h3><ul>${includes.map((item) => `<li>${item}</li>`).join('')}</ul>`,
        reservationNotes: '<p>入住当日凭身份证办理，门票凭订单二维码使用。</p><p>入住前三天内退款扣除20%手续费。</p>',
        ratePlan: { resrvNumMin, resrvNumMax, preTimeMin: 0 },
      },
    }
  }),
  vendor.post<TicketResponse<PackInfo>, { productCode: string }>(
    '/api/hotel/queryPackProductInfo.json',
    ({ params }) => {
      const { descript, hotel, nights, ticket, count, realName, price } = findPackage(params.productCode)
      return {
        resultCode: 0,
        resultInfo: {
          ratePlan: { stayMin: nights, payMethod: 'PREPAY', ticket: price ? 'ALL' : 'NONE', tickets: 'TK20,TK10,TK80' },
          hotelInfo: hotel && { hotelCode: hotel.code, hotelGroupCode: hotel.hotelGroupCode },
          headerInfo: { descript, beginDate: day(-60) },
          ticketInfoList: [
            {
              goodsCode: ticket.goodsCode,
              goodsNum: count,
              businessCode: ticket.scenicCode,
              ticketType: ticket.slots ? 'SESSION' : 'COMMON',
              realNameFlag: realName ? 'T' : 'F',
            },
          ],
        },
      }
    },
  ),
  vendor.get<
    TicketResponse<PackDay[]>,
    { productCode: string; fromDate: string; toDate: string; shopOrderNo?: string }
  >('/api/hotel/queryPackDailyDetail.json', ({ params }) => {
    const pack = findPackage(params.productCode)
    const paidInShop = params.shopOrderNo ? pack.price : 0
    const last = params.toDate < day(90) ? params.toDate : day(90)
    const resultInfo = days(params.fromDate, last).map((rsvDate) => {
      const [price, saleNum] = [packagePrice(pack, rsvDate) - paidInShop, packagesLeft(pack, rsvDate)]
      return { rsvDate, isClosed: 'F' as const, saleNum, realPrice: price, price }
    })
    return { resultCode: 0, resultInfo }
  }),

  vendor.post<null, PackCheckRequest>('/api/hotel/product/newResrvCheck.json', ({ params }) => {
    checkPlace(params)
    return null
  }),
  vendor.post<string, PackOrderRequest>('/api/hotel/saveOrder.json', ({ params, visitor }) =>
    credit(bookPackage(params, visitor), params.bookOrderInfoRQ.productCode, params.mxDistributorId, visitor),
  ),
  vendor.get<{ resultInfo: PackOrder }, { mxRsvNo: string }>(
    '/api/snow/queryOrderDetail.json',
    ({ params, visitor }) => ({ resultInfo: findPackageOrder(params.mxRsvNo, visitor).record }),
  ),
  vendor.get<PackCancelRule, { mxRsvNo: string }>('/api/hotel/cancel/cancelAblePack.json', ({ params, visitor }) =>
    cancelRule(findPackageOrder(params.mxRsvNo, visitor)),
  ),
  vendor.get<PackRefund, { mxRsvNo: string }>('/api/hotel/cancel/refundPack.json', ({ params, visitor }) =>
    refundPackage(findPackageOrder(params.mxRsvNo, visitor)),
  ),

  /** For tests: sets the seconds left to pay. Returns the payments, and refunds as negative numbers. */
  web.post<number[], { orderNo: string; secondsToPay?: number }>('sandbox/packageOrder', ({ params }) => {
    const order = findPackageOrder(params.orderNo)
    if (params.secondsToPay !== undefined) order.payUntil = Date.now() + params.secondsToPay * 1000
    return order.money
  }),
]
