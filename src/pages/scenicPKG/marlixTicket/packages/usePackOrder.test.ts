import { defineComponent, h } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import contacts from '../../../../../sandbox/contacts'
import { refuse, signIn, userRecord, vendor, visitors } from '../../../../../sandbox/server'
import { faults } from '../../../../../sandbox/server/faults'
import { answerFetch } from '../../../../../sandbox/server/testing'
import { fetchTravellers, updateTraveller } from '@/components/contacts/travellers'
import OrderOnce from '@/components/orders/OrderOnce.vue'
import { back, open, relaunch } from '@/kit/nav'
import { button, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { addDays, destinationDate, followDay } from '@/utils/dates'
import { writeDraft } from '@/utils/visitor/drafts'
import { $jumpMp } from '@/utils/globalMethods/miniProgram'
import { beginSession } from '@/utils/visitor/session'
import { contactOf, typeContact } from '../booking/contact'
import { toHolder } from '../documents'
import type { TicketCoupon } from '../types'
import { orderUrl } from './order/keptPackages'
import type { PackLink, PackOnSale } from './product'
import { packOnSale, ticket } from './testing'
import type { PackCheckRequest, PackOrderRequest } from './types'
import { usePackOrder } from './usePackOrder'

vi.mock(import('@/utils/globalMethods/miniProgram'), async (original) => ({ ...(await original()), $jumpMp: vi.fn() }))

const ORDER = '/pages/scenicPKG/marlixTicket/pack'
const options = { isOpenTravelAgencyMode: 'F', isOpenTicketCoupon: 'F', isSubmitOrderNickname: 'F' }
let product: PackOnSale
let order: ReturnType<typeof usePackOrder>
const Form = defineComponent(() => {
  order = usePackOrder(product, options)
  return () => ''
})
const Page = () => h(OrderOnce, { url: orderUrl }, () => h(Form))
beforeAll(() => startPages({ [ORDER]: Page }))

const tomorrow = addDays(destinationDate(), 1)
const waitFor = <T>(check: () => T) => vi.waitFor(check, 3000)
/** The requests that the vendor has received, and whether the package is sold out. */
let sent: (PackCheckRequest | PackOrderRequest)[]
let sellsOut: boolean
let days: string[]
/** The visitor's orders at the vendor. */
let vendorOrders: { orderNo: string }[]
let coupons: TicketCoupon[]
let due: number
/** What was paid in the vendor's shop. */
let shopCodeValue: number
let sta: string
/** The record of an order is sent once this has resolved. */
let record: Promise<unknown>

beforeEach(async () => {
  localStorage.clear()
  sent = []
  sellsOut = false
  days = [tomorrow]
  vendorOrders = []
  coupons = [{ couponNo: 'C1', discountType: 'MJ', discountNum: 20, discountPriceBegin: 100 } as TicketCoupon]
  due = 100.2
  shopCodeValue = 0
  sta = 'R'
  record = Promise.resolve()
  vi.mocked($jumpMp).mockReset()
  layer.toast.value = undefined
  answerFetch(
    ...contacts,
    vendor.get<object>('/api/hotel/queryPackDailyDetail', () => ({
      resultCode: 0,
      resultInfo: days.map((rsvDate) => ({ rsvDate, saleNum: 9, realPrice: 60.1 })),
    })),
    vendor.post<object>('/api/member/findCouponByUseParam', () => ({ retVal: coupons })),
    vendor.post<null, PackCheckRequest>('/api/hotel/product/newResrvCheck', ({ params }) => {
      sent.push(params)
      return sellsOut ? refuse('该日期套餐已售罄') : null
    }),
    vendor.post<string, PackOrderRequest>('/api/hotel/saveOrder', ({ params }) => {
      sent.push(params)
      return 'MP1'
    }),
    vendor.get<object>('/api/orderAggregation/orderList', () => ({ orderList: vendorOrders })),
    vendor.get<object>('/api/snow/queryOrderDetail', () =>
      record.then(() => ({
        resultInfo: {
          order: { orderCode: 'MP1', paySta: '0', sta, payRate: due, shopCodeValue },
          resrvBase: { mxRsvNo: 'MP1' },
        },
      })),
    ),
  )
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

afterEach(() => {
  vi.useRealTimers()
  followDay()
})

async function start(given: Partial<PackLink> = {}) {
  product = packOnSale({ ticketInfoList: [] }, given)
  await open(ORDER)
  order.draft.startOver()
  order.contact.value = { name: '林疏桐', mobile: '13800001001', idCode: '01', idNo: '11010519491231002X' }
  await waitFor(() => expect(order.isReady.value).toBe(true))
}
const price = () => order.couponing.price.value

it('uses a link’s coupon as soon as the order is large enough, even if visitors can’t choose one', async () => {
  await start({ couponNo: 'C1' })
  expect(price()).toEqual({ totalPrice: 60.1, couponPrice: 0, useCouponPrice: 60.1 })
  order.add()
  expect(price()).toEqual({ totalPrice: 120.2, couponPrice: 20, useCouponPrice: 100.2 })
  await order.submitBuy()
  expect(sent[1]).toMatchObject({ bookOrderInfoRQ: { rmNum: 2, couponDetailCodes: 'C1' } })
})

it('orders only once, and opens that order from then on', async () => {
  due = 60.10000001
  await start()
  await Promise.all([order.submitBuy(), order.submitBuy()])
  expect(sent).toHaveLength(2)
  expect($jumpMp).toHaveBeenCalledOnce()
  button('查看订单').click()
  await waitFor(() => expect(shownUrl()).toContain('packOrderDetail?orderNo=MP1'))
  expect(sent).toHaveLength(2)
})

it('tells a visitor who comes back after midnight neither that their day is over nor that their coupon is used', async () => {
  days = [destinationDate(), tomorrow]
  await start({ couponNo: 'C1' })
  order.add()
  order.couponing.choose(coupons[0]!)
  await order.submitBuy()
  days = [tomorrow]
  coupons = []
  await open('/pages/search/main')
  vi.useFakeTimers({ now: Date.now() + 86_400_000, toFake: ['Date'] })
  followDay()
  await back()
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(button('查看订单')).toBeDefined()
  expect([layer.dialogs, layer.toast.value]).toEqual([[], undefined])
})

it('offers another order without the coupon that the first one has used', async () => {
  await start({ couponNo: 'C1' })
  order.add()
  expect(price().couponPrice).toBe(20)
  await order.submitBuy()
  coupons = []
  const first = order
  button('再次下单').click()
  await waitFor(() => expect(order).not.toBe(first))
  await waitFor(() => expect(order.isReady.value).toBe(true))
  order.add()
  expect(price()).toEqual({ totalPrice: 120.2, couponPrice: 0, useCouponPrice: 120.2 })
  order.contact.value = { name: '林疏桐', mobile: '13800001001', idCode: '01', idNo: '11010519491231002X' }
  await order.submitBuy()
  expect([sent.length, layer.dialogs]).toEqual([4, []])
})

it.each([
  ['pay', true, '/pages/scenicPKG/marlixTicket/pack', 1],
  ['look at the order', false, '/pages/scenicPKG/marlixTicket/packOrderDetail?orderNo=MP1', 0],
])('says that the price has risen, and lets the visitor %s', async (_, isAccepted, url, payments) => {
  due = 80
  await start()
  await order.submitBuy()
  expect(layer.dialogs[0]?.options.content).toContain('￥80，高于下单时显示的￥60.1')
  expect($jumpMp).not.toHaveBeenCalled()
  layer.dialogs[0]!.answer(isAccepted)
  await waitFor(() => expect(shownUrl()).toContain(url))
  await waitFor(() => expect($jumpMp).toHaveBeenCalledTimes(payments))
})

it.each([
  ['the cashier if a package from the shop costs as much more as the form says', 360.1, 'R', 'marlixTicket/pack', 1],
  ['the success page if the shop has taken the whole price', 300, 'R', '/pages/pay/pay-success?orderNo=MP1', 0],
  ['no success page if the booking has failed', 300, 'F', 'marlixTicket/pack', 1],
])('opens %s', async (_, payRate, state, url, payments) => {
  due = payRate
  sta = state
  shopCodeValue = 300
  await start({ reserved: true, shopOrderNo: 'S1' })
  await order.submitBuy()
  await waitFor(() => expect($jumpMp).toHaveBeenCalledTimes(payments))
  expect([layer.dialogs.length, shownUrl()]).toEqual([0, expect.stringContaining(url)])
})

it('opens the cashier for a placed order even if its record doesn’t arrive', async () => {
  await start()
  record = new Promise(() => {})
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const ordering = order.submitBuy()
  await waitFor(() => expect(sent).toHaveLength(2))
  await vi.advanceTimersByTimeAsync(5000)
  await ordering
  expect($jumpMp).toHaveBeenCalledOnce()
})

it('shows the success page for an order that costs nothing, unless the visitor has opened another page', async () => {
  due = 0
  await start()
  const ordering = order.submitBuy()
  await open('/pages/my/main')
  await ordering
  expect(shownUrl()).toBe('/pages/my/main')
  await relaunch('/pages/home/main')
  await start()
  await order.submitBuy()
  await waitFor(() => expect(shownUrl()).toContain('/pages/pay/pay-success?orderNo=MP1'))
})

it('orders nothing that the vendor no longer has', async () => {
  await start()
  sellsOut = true
  await order.submitBuy()
  expect(sent).toHaveLength(1)
  await waitFor(() => expect(layer.toast.value?.message).toBe('该日期套餐已售罄'))
  expect($jumpMp).not.toHaveBeenCalled()
})

it('opens the order that has taken the last package if its response was lost', async () => {
  await start()
  faults.value.push({ path: '/api/hotel/saveOrder', kind: 'lost' })
  await order.submitBuy()
  layer.dialogs.splice(0)
  days = []
  await order.load()
  vendorOrders = [{ orderNo: 'MP1' }]
  await order.submitBuy()
  await waitFor(() => expect(shownUrl()).toContain('packOrderDetail?orderNo=MP1'))
})

it('orders in the names that travellers have now, and nothing until those are known', async () => {
  const [lin] = await fetchTravellers()
  const holder = toHolder(lin!)
  const draft = { contact: contactOf(holder), holders: { pack: [holder] } }
  writeDraft(visitors.value[0]!.id, 'packOrder/P1/', draft, true)
  await updateTraveller({ ...lin!, name: '林小桐' })
  product = packOnSale({ ticketInfoList: [ticket({ ticketType: '', realNameFlag: 'T' })] })
  faults.value.push({ path: 'contact/queryList', kind: 'failed', times: 99 })
  await open(ORDER)
  await waitFor(() => expect(order.isReady.value).toBe(true))
  await order.submitBuy()
  expect(layer.toast.value?.message).toBe('联系人加载失败，请稍后再试')
  faults.value = []
  await waitFor(async () => {
    await order.submitBuy()
    expect(sent).toHaveLength(2)
  })
  expect(sent[1]).toMatchObject({ bookOrderInfoRQ: { rsvMan: '林小桐', ticketOwner: [{ name: '林小桐' }] } })
})

it('takes typed details if the travellers fail to load', async () => {
  const [lin] = await fetchTravellers()
  writeDraft(visitors.value[0]!.id, 'packOrder/P1/', { contact: contactOf(toHolder(lin!)) }, true)
  faults.value.push({ path: 'contact/queryList', kind: 'failed', times: 99 })
  product = packOnSale({ ticketInfoList: [] })
  await open(ORDER)
  await waitFor(() => expect(order.isReady.value).toBe(true))
  await order.submitBuy()
  expect(layer.dialogs[0]?.options.content).toContain('或重新填写姓名')
  layer.dialogs[0]!.answer(true)
  order.contact.value = typeContact(order.contact.value, { name: '林小桐' })
  await order.submitBuy()
  expect(sent[1]).toMatchObject({ bookOrderInfoRQ: { rsvMan: '林小桐' } })
})
