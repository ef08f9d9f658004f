import { beforeAll, expect, it, vi } from 'vitest'
import parkingFees from '../../../../sandbox/parkingFees'
import { signIn, userRecord, visitors } from '../../../../sandbox/server'
import { resetState } from '../../../../sandbox/server/state'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { noteHandOver } from '@/utils/orders/payment'
import { beginSession } from '@/utils/visitor/session'
import pay from './pay.vue'

beforeAll(() => startPages({ '/pages/scenicPKG/park/pay': pay }))

it('asks whether a fee was paid in another app, and lets the visitor pay only if they say no', async () => {
  resetState()
  const sent = answerFetch(...parkingFees)
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  noteHandOver('PKD58K261')
  await open('/pages/scenicPKG/park/pay', { plate: '贵D58K26', parkNumber: 'P10011' })

  const question = (text: string) =>
    vi.waitFor(() => {
      expect(JSON.stringify(layer.dialogs[0]?.options)).toContain(text)
      return layer.dialogs[0]!
    }, 5000)
  const isOrdered = () => sent.some(({ url }) => url.includes('payForOrder'))
  for (const isUnpaid of [false, true]) {
    const payButton = await vi.waitFor(() => {
      const found = button('立即支付')
      expect(found.disabled).toBe(false)
      return found
    }, 5000)
    payButton.click()
    const { answer } = await question('未支付')
    expect([isOrdered(), layer.loadings.length]).toEqual([false, 0])
    answer(isUnpaid)
  }
  await question('跳转微信小程序说明')
  expect(isOrdered()).toBe(true)
})
