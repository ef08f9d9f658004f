import { beforeAll, expect, it, vi } from 'vitest'
import recharges from '../../../../sandbox/recharges'
import { answerFetch } from '../../../../sandbox/server/testing'
import { back, open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import { notePayment } from '@/utils/orders/payment'
import { visitorNotes } from '@/utils/visitor/visitorNotes'
import type { PlatformMember } from '../platformMember'
import main from './main.vue'

const answers: ((member: PlatformMember) => void)[] = []
vi.mock('../platformMember', () => ({ fetchPlatformMember: () => new Promise((resolve) => answers.push(resolve)) }))

const RECHARGE = '/pages/myPKG/recharge/main'
beforeAll(() => startPages({ [RECHARGE]: main }))

it('still shows that a payment is on its way if the page was left before the balance had loaded', async () => {
  answerFetch(...recharges)
  useStore().setToken('1')
  visitorNotes('recharge').write('newest', { payNo: 'CZ1', before: 26800 })
  notePayment('CZ1')
  await open(RECHARGE)
  await back()
  await open(RECHARGE)
  answers[1]!({ mbUserId: '1', balance: 26800 })
  await vi.waitFor(() => expect(document.body.textContent).toContain('正在到账，请勿重复充值'))
})
