import { beforeAll, expect, it, vi } from 'vitest'
import { signIn, userRecord, visitors } from '../../../sandbox/server'
import { resetState } from '../../../sandbox/server/state'
import { answerFetch } from '../../../sandbox/server/testing'
import tourGuides from '../../../sandbox/tourGuides'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { noteHandOver } from '@/utils/payment'
import { beginSession } from '@/utils/session'
import orderDetail from './order-detail.vue'

beforeAll(() => startPages({ '/pages/guide/order-detail': orderDetail }))

it('pays an order that may have been paid in another app only after a clear no', async () => {
  resetState()
  answerFetch(...tourGuides)
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  noteHandOver('ZFDY2001')
  await open('/pages/guide/order-detail', { id: 'DY2001' })

  const pay = () => [...document.querySelectorAll('button')].find((one) => one.textContent?.includes('立即支付'))
  const question = (text: string) =>
    vi.waitFor(() => {
      expect(JSON.stringify(layer.dialogs[0]?.options)).toContain(text)
      return layer.dialogs[0]!
    }, 5000)
  for (const isUnpaid of [false, true]) {
    await vi.waitFor(() => expect(pay()?.disabled).toBe(false), 5000)
    pay()!.click()
    ;(await question('未支付')).answer(isUnpaid)
  }
  await question('跳转微信小程序说明')
})
