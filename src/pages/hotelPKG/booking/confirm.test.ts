import { nextTick } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import contacts from '../../../../sandbox/contacts'
import rooms from '../../../../sandbox/rooms'
import { findOffer, nightPrice, nightsOf, roomsLeft, takeRooms } from '../../../../sandbox/rooms/catalogue'
import { signIn, userRecord, visitors } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import { answerFetch, duringNextCall } from '../../../../sandbox/server/testing'
import vendorOrders from '../../../../sandbox/vendorOrders'
import { day } from '../../../../sandbox/world'
import { fetchTravellers, updateTraveller } from '@/components/contacts/travellers'
import { back, open, relaunch, resetPages, top } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { readDraft } from '@/utils/visitor/drafts'
import { beginSession } from '@/utils/visitor/session'
import Confirm from '../order/confirm.vue'
import { roomOrders } from './placing'

const PAGE = '/pages/hotelPKG/order/confirm'
beforeAll(() => startPages({ [PAGE]: Confirm }))

let sent: Request[]
beforeEach(async () => {
  sessionStorage.clear()
  localStorage.clear()
  sent = answerFetch(...rooms, ...contacts, ...vendorOrders)
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  await relaunch('/pages/home/main')
})
afterEach(() => void vi.unstubAllGlobals())

const confirm = (rate: string, hotelCode = 'VH2001', from = 1) =>
  open(PAGE, {
    hotelCode,
    hotelGroupCode: 'VELMORAG',
    productCode: `${hotelCode}-STD-${rate}`,
    rmtype: 'STD',
    startDate: day(from),
    endDate: day(from + 1),
    distributorId: '7',
    distributorOpenId: 'o7',
  })
const text = (part: string) => document.querySelector(part)?.textContent?.trim() ?? ''
const due = () => Number(text('.bottom-bar .due b'))
const tap = (part: string) => document.querySelector<HTMLElement>(part)!.click()
async function tapText(name: string) {
  const buttons = [...document.querySelectorAll<HTMLElement>('button')]
  buttons.find((one) => one.textContent.includes(name))!.click()
  await nextTick()
}
const becomes = (read: () => unknown, value: unknown) => vi.waitFor(() => expect(read()).toEqual(value), 3000)

it('uses the best coupons, drops those that don’t fit a new number of rooms, and says so', async () => {
  await confirm('BF')
  const one = nightPrice(findOffer('VH2001-STD-BF'), day(1))
  await becomes(due, Math.round(one * 85) / 100)
  tap('.van-stepper__plus')
  await becomes(due, one * 2 - 260)
  tap('.coupons')
  await vi.waitFor(() => expect(document.querySelector('.hotel-coupon-list')).toBeTruthy())
  await tapText('会员生日券')
  await becomes(() => layer.toast.value?.message, '最多选择2张优惠券')
  await tapText('住宿立减券')
  await tapText('会员生日券')
  await tapText('确定')
  await becomes(due, one * 2 - 212.5)

  tap('.van-stepper__minus')
  await becomes(() => layer.toast.value?.message, '部分优惠券不适用于当前预订，已取消使用')
  await becomes(due, one - 12.5)

  // Choose a coupon for a single night, and then a second room. Only "取消" takes back what was chosen.
  for (const [close, expected] of [
    ['.actions button', one - 12.5],
    ['.bottom-sheet [aria-label="关闭"]', Math.round(one * 85) / 100],
  ] as const) {
    tap('.coupons')
    await nextTick()
    await tapText('客房八五折券')
    tap(close)
    await becomes(due, expected)
  }
  tap('.van-stepper__plus')
  await becomes(() => layer.toast.value?.message, '所选优惠券不适用于当前预订，已为您重新选择')
  await becomes(due, one * 2 - 260)
})

it('books what is on the screen, with the distributor from the URL', async () => {
  await confirm('NC')
  await vi.waitFor(() => expect(due()).toBeGreaterThan(0), 3000)
  expect(document.querySelector('.coupons')).toBeNull()
  await vi.waitFor(() => expect(document.querySelectorAll('.contact .row p')).toHaveLength(2), 3000)
  await tapText('提交订单')
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(true)
  await becomes(() => text('.placed h2'), '订单已提交')
  const bodies = await Promise.all(sent.map((request) => request.clone().text()))
  const orders = bodies.filter((body) => body.includes('product/makeOrder'))
  expect(orders).toHaveLength(1)
  const { bookOrderInfoRQ, ...order } = JSON.parse(JSON.parse(orders[0]!).bodyParams)
  expect(order).toMatchObject({ hotelCode: 'VH2001', productCode: 'VH2001-STD-NC', operationType: 'Book' })
  expect(bookOrderInfoRQ).toMatchObject({
    arr: `${day(1)} 18:00:00`,
    dep: `${day(2)} 12:00:00`,
    rmNum: 1,
    rsvMan: '林疏桐',
    earlyArrTime: '14:00',
    couponDetailCodes: '',
    mxDistributorId: '7',
    mxDistributorOpenId: 'o7',
  })
})

it('books in the name that a traveller has now, and nothing until it is known', async () => {
  const people = () => [...document.querySelectorAll('.contact .row b')].map(({ textContent }) => textContent)
  await confirm('NC')
  await becomes(people, ['林疏桐', '林疏桐'])
  await relaunch('/pages/home/main')
  const [lin] = await fetchTravellers()
  await updateTraveller({ ...lin!, name: '林小桐' })
  faults.value.push({ path: 'contact/queryList', kind: 'failed', times: 99 })
  await confirm('NC')
  await vi.waitFor(() => expect(due()).toBeGreaterThan(0), 3000)
  tap('.submit')
  await becomes(() => layer.toast.value?.message, '联系人加载失败，请稍后再试')

  // Another tap retries, unless the request is still in flight.
  faults.value = []
  await vi.waitFor(() => {
    if (people().includes('林疏桐')) tap('.submit')
    expect(people()).toEqual(['林小桐', '林小桐'])
  })
  // The notice about the payment must not open: the correction would be saved behind it.
  duringNextCall(async () => {
    tap('.submit')
    await becomes(() => layer.toast.value?.message, '您的修改正在保存，请稍候')
  })
  await updateTraveller({ ...lin!, name: '林疏桐' })
  expect(layer.dialogs).toHaveLength(0)
})

it('skips the cashier for a free night', async () => {
  await confirm('DT', 'VH2010')
  await becomes(() => text('.bottom-bar .due b'), '0')
  await vi.waitFor(() => expect(document.querySelectorAll('.contact .row p')).toHaveLength(2), 3000)
  await tapText('提交订单')
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(true)
  await vi.waitFor(() => expect(shownUrl()).toMatch(/pay-success\?orderNo=MR\d+&orderType=room/), 3000)
})

it('books nothing if the price has changed', async () => {
  const request = {
    hotelGroupCode: 'VELMORAG',
    hotelCode: 'VH2001',
    otaChannel: 'WECHAT',
    operationType: 'Book' as const,
    productCode: 'VH2001-STD-NC',
    bookOrderInfoRQ: { arr: day(1), dep: day(2), rmNum: 1, adult: 1, guests: [], rsvMan: '' },
  }
  await expect(roomOrders.check!({ request, rateSum: 1 })).rejects.toBeUndefined()
  expect(layer.toast.value?.message).toBe('房价已更新，请确认后重新提交')
})

it('shows why nothing was booked, even though the coupons are reloaded', async () => {
  await confirm('BF')
  await becomes(() => layer.toast.value?.message, '已为您选择最优优惠券~')
  await vi.waitFor(() => expect(document.querySelectorAll('.contact .row p')).toHaveLength(2), 3000)
  tap('.submit')
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  faults.value.push({ path: 'product/resrvCheck', kind: 'failed' })
  sent.length = 0
  layer.dialogs[0]!.answer(true)
  await vi.waitFor(async () => {
    const bodies = await Promise.all(sent.map((request) => request.clone().text()))
    expect(bodies.join()).toContain('findCouponDetailListByCondi')
  })
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(layer.toast.value?.message).toBe('网络不给力，请稍后再试')
})

it('finds the order that took the last room, even if its response was lost and the rate is another one', async () => {
  await confirm('NC')
  await vi.waitFor(() => expect(due()).toBeGreaterThan(0), 3000)
  await vi.waitFor(() => expect(document.querySelectorAll('.contact .row p')).toHaveLength(2), 3000)
  const remark = document.querySelector('textarea')!
  remark.value = '高楼层'
  remark.dispatchEvent(new Event('input'))
  faults.value.push({ path: 'product/makeOrder', kind: 'lost' }, { path: 'orderList', kind: 'failed', times: 2 })
  tap('.submit')
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(true)
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.content).toContain('还不知道'), 5000)
  layer.dialogs[0]!.answer(true)
  const { hotel, room } = findOffer('VH2001-STD-NC')
  const nights = nightsOf(day(1), day(2))
  takeRooms(hotel, room, nights, roomsLeft(hotel, room, nights))

  // The form for the other rate contains the same.
  await relaunch('/pages/home/main')
  await confirm('BF')
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.content).toContain('您之前的订单已提交'), 3000)
  layer.dialogs[0]!.answer(false)
  await vi.waitFor(() => expect(shownUrl()).toMatch(/orderNo=MR\d+/), 3000)
  expect(readDraft(visitors.value[0]!.id, 'room/VH2001')).toMatchObject({ remark: '高楼层' })
})

it('doesn’t say after a reload that the room is sold out if this visitor has booked the last one', async () => {
  const { hotel, room } = findOffer('VH2001-STD-NC')
  const nights = nightsOf(day(5), day(6))
  takeRooms(hotel, room, nights, roomsLeft(hotel, room, nights) - 1)
  await confirm('NC', 'VH2001', 5)
  await vi.waitFor(() => expect(due()).toBeGreaterThan(0), 3000)
  await vi.waitFor(() => expect(document.querySelectorAll('.contact .row p')).toHaveLength(2), 3000)
  await tapText('提交订单')
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(true)
  await becomes(() => text('.placed h2'), '订单已提交')

  const { key } = top.value!
  await open('/pages/search/main')
  resetPages([key])
  layer.toast.value = undefined
  await back()
  await becomes(() => text('.placed h2'), '订单已提交')
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(layer.toast.value).toBeUndefined()
})

it('keeps what was typed for another rate and other days, but no more rooms than that rate allows', async () => {
  const names = () => [...document.querySelectorAll('.contact .row b')].map(({ textContent }) => textContent)
  await confirm('UL')
  await becomes(names, ['林疏桐', '林疏桐'])
  const remark = document.querySelector('textarea')!
  remark.value = '高楼层'
  remark.dispatchEvent(new Event('input'))
  for (let rooms = 1; rooms < 3; rooms++) {
    tap('.van-stepper__plus')
    await nextTick()
  }
  document.querySelectorAll<HTMLElement>('.contact')[1]!.querySelectorAll('button')[1]!.click()
  await becomes(names, ['林疏桐', '林疏桐', '林见山'])

  await relaunch('/pages/home/main')
  await confirm('TEA', 'VH2001', 3)
  await becomes(names, ['林疏桐', '林疏桐', '林见山'])
  expect(document.querySelector('textarea')!.value).toBe('高楼层')
  expect(document.querySelector<HTMLInputElement>('.van-stepper__input')!.value).toBe('2')
})
