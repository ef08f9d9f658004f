import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { signIn, userRecord, visitors } from '../../../sandbox/server'
import { resetState } from '../../../sandbox/server/state'
import { answerFetch, duringNextCall } from '../../../sandbox/server/testing'
import tourGuides from '../../../sandbox/tourGuides'
import { open, pressBack, relaunch } from '@/kit/nav'
import { button, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { noteHandOver, notePayment } from '@/utils/orders/payment'
import { beginSession } from '@/utils/visitor/session'
import orderDetail from './order-detail.vue'

const PAGE = '/pages/guide/order-detail'
beforeAll(() => startPages({ [PAGE]: orderDetail }))

beforeEach(async () => {
  resetState()
  answerFetch(...tourGuides)
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

const enabled = (text: string) =>
  vi.waitFor(() => {
    const found = button(text)
    expect(found.disabled).toBe(false)
    return found
  }, 5000)
const question = (text: string) =>
  vi.waitFor(() => {
    expect(JSON.stringify(layer.dialogs[0]?.options)).toContain(text)
    return layer.dialogs[0]!
  }, 5000)

it('asks whether an order was paid in another app, and lets the visitor pay only if they say no', async () => {
  noteHandOver('ZFDY2001')
  await open(PAGE, { id: 'DY2001' })
  for (const isUnpaid of [false, true]) {
    ;(await enabled('立即支付')).click()
    ;(await question('未支付')).answer(isUnpaid)
  }
  await question('跳转微信小程序说明')
})

it('says what to do if the order was cancelled while it was being paid', async () => {
  notePayment('ZFDY2007')
  await open(PAGE, { id: 'DY2007' })
  await vi.waitFor(
    () => expect(document.body.textContent).toContain('您已支付的款项如未退回，请联系客服办理退款'),
    5000,
  )
})

it('blocks “back” while a refund is being requested, so that a visitor can’t return and request it again', async () => {
  await open(PAGE, { id: 'DY2004' })
  ;(await enabled('申请退款')).click()
  const { answer } = await question('确认申请退款吗')
  duringNextCall(pressBack)
  answer(true)
  await vi.waitFor(() => expect(document.body.textContent).toContain('退款中'))
  expect(shownUrl()).toContain(PAGE)
})
