import { defineComponent } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import packages from '../../../../../../sandbox/packages'
import { bookPackage, findPackageOrder } from '../../../../../../sandbox/packages/orders'
import { signIn, userRecord, visitors } from '../../../../../../sandbox/server'
import { resetState } from '../../../../../../sandbox/server/state'
import { answerFetch } from '../../../../../../sandbox/server/testing'
import vendorOrders from '../../../../../../sandbox/vendorOrders'
import { findVendorOrder } from '../../../../../../sandbox/vendorOrders/kinds'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { addDays, destinationDate } from '@/utils/dates'
import { notePayment } from '@/utils/orders/payment'
import { beginSession } from '@/utils/visitor/session'
import type { PackOrderRequest } from '../types'
import { keptPackage } from './keptPackages'
import { codeName, orderStateText } from './texts'
import { usePackDetail } from './usePackDetail'

const DETAIL = '/pages/scenicPKG/marlixTicket/packOrderDetail'
let orderNo: string
let detail: ReturnType<typeof usePackDetail>
const Detail = defineComponent(() => {
  detail = usePackDetail(orderNo)
  void detail.load()
  return () => ''
})
beforeAll(() => startPages({ [DETAIL]: Detail }))

const waitFor = <T>(check: () => T) => vi.waitFor(check, 4000)
const state = () => detail.pack.value && orderStateText(detail.pack.value)

beforeEach(async () => {
  resetState()
  answerFetch(...packages, ...vendorOrders)
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  const date = addDays(destinationDate(), 1)
  const booking = {
    productCode: 'PACK-YYS2',
    rmNum: 1,
    fromDate: date,
    toDate: addDays(date, 1),
    ticketUseDay: date,
    rsvMan: '林疏桐',
    mobile: '13800001001',
    guests: [],
    ticketOwner: [],
    couponDetailCodes: '',
  }
  orderNo = bookPackage({ bookOrderInfoRQ: booking } as unknown as PackOrderRequest, visitor)
})

it.each([
  ['cancelled if it is unpaid', '已取消', () => {}],
  ['kept if it has just been paid', '待使用', () => findVendorOrder(orderNo).pay()],
  ['left alone while a payment is being booked', '待付款', () => notePayment(orderNo)],
])('reloads an order when the time to pay has run out: it is %s', async (_, text, meanwhile) => {
  findPackageOrder(orderNo).payUntil = Date.now() + 1500
  await open(DETAIL)
  await waitFor(() => expect(state()).toBe('待付款'))
  const { countTime, pack } = detail
  expect(countTime.value).toMatch(/^\(00:0\d\)$/)
  const first = pack.value
  meanwhile()
  // The order is reloaded when the time has run out.
  await waitFor(() => expect(pack.value).not.toBe(first))
  await waitFor(() => expect([countTime.value, state()]).toEqual(['', text]))
})

it('refunds a payment only once, after showing the vendor’s notice', async () => {
  findVendorOrder(orderNo).pay()
  await open(DETAIL)
  await waitFor(() => expect(state()).toBe('待使用'))
  const refunds = [detail.refundPack(), detail.refundPack()]
  await waitFor(() => expect(layer.dialogs).toHaveLength(1))
  expect(layer.dialogs[0]!.options.title).toContain('扣除20%')
  expect(keptPackage(orderNo)).toBeDefined()
  layer.dialogs[0]!.answer(true)
  // The network is gone before the order can be reloaded.
  await waitFor(() => expect(layer.toast.value?.message).toBe('退款申请已提交'))
  answerFetch()
  await Promise.all(refunds)
  expect(findPackageOrder(orderNo).money).toHaveLength(2)
  expect(keptPackage(orderNo)).toBeUndefined()
})

it('keeps the code if the refund is refused, and the order can’t be reloaded', async () => {
  findVendorOrder(orderNo).pay()
  findPackageOrder(orderNo).record.order.sta = 'W'
  await open(DETAIL)
  await waitFor(() => expect(keptPackage(orderNo)).toBeDefined())
  const refund = detail.refundPack()
  await waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(true)
  await waitFor(() => expect(layer.toast.value?.message).toBe('订单状态已变化，无法退款'))
  answerFetch()
  await refund
  expect(keptPackage(orderNo)).toBeDefined()
})

it('shows the code at a gate without a network, but no actions', async () => {
  findVendorOrder(orderNo).pay()
  await open(DETAIL)
  await waitFor(() => expect(state()).toBe('待使用'))
  expect(detail.isKept.value).toBe(false)
  expect(localStorage.getItem('keptPackages')).not.toContain('13800001001')
  await relaunch('/pages/home/main')
  answerFetch()
  await open(DETAIL)
  expect([detail.isKept.value, codeName(detail.pack.value!)]).toEqual([true, '核销二维码'])
})
