import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import contacts from '../../../../../sandbox/contacts'
import { signIn, userRecord, visitors } from '../../../../../sandbox/server'
import { faults } from '../../../../../sandbox/server/faults'
import { resetState } from '../../../../../sandbox/server/state'
import { answerFetch } from '../../../../../sandbox/server/testing'
import marlixMember from '../../../../../sandbox/marlixMember'
import ticketOrders from '../../../../../sandbox/ticketOrders'
import tickets from '../../../../../sandbox/tickets'
import vendorOptions from '../../../../../sandbox/vendorOptions'
import vendorOrders from '../../../../../sandbox/vendorOrders'
import { deleteTraveller, fetchTravellers, updateTraveller } from '@/components/contacts/travellers'
import { open, relaunch } from '@/kit/nav'
import { getStorage } from '@/kit/storage'
import { button, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { writeDraft } from '@/utils/visitor/drafts'
import { beginSession } from '@/utils/visitor/session'
import { setVisitorStorage } from '@/utils/visitor/visitorStorage'
import { toHolder } from '../documents'
import ticketOrder from '../ticketOrder.vue'
import type { TicketOrderRequest } from '../types'
import { contactOf } from './contact'

const PAGE = '/pages/scenicPKG/marlixTicket/ticketOrder'
beforeAll(() => startPages({ [PAGE]: ticketOrder }))

let sent: Request[]
const visitor = visitors.value[0]!
beforeEach(async () => {
  sessionStorage.clear()
  localStorage.clear()
  resetState()
  layer.toast.value = undefined
  sent = answerFetch(...tickets, ...marlixMember, ...ticketOrders, ...vendorOptions, ...vendorOrders, ...contacts)
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  await relaunch('/pages/home/main')
})

const waitFor = <T>(check: () => T) => vi.waitFor(check, 5000)
const told = (text: string) => waitFor(() => expect(layer.toast.value?.message).toBe(text))
const submit = () => button('立即购买').click()
async function findOrders(): Promise<TicketOrderRequest[]> {
  const bodies = await Promise.all(sent.map((request) => request.clone().text()))
  return bodies.filter((body) => body.includes('bookOrder')).map((body) => JSON.parse(JSON.parse(body).bodyParams))
}

/** Leaves an unfinished order for two travellers, one of whom was also the contact of the order before. */
async function leaveOrder() {
  const [, lin, su] = await fetchTravellers()
  const holders = [toHolder(lin!), toHolder(su!)]
  writeDraft(visitor.id, 'ticketOrder/YYS-A', { counts: { 'YYS-A': 2 }, holders: { 'YYS-A': holders } }, true)
  setVisitorStorage('contacts', contactOf(holders[1]!))
  return { lin: lin!, su: su! }
}
async function openAgain() {
  await open(PAGE, { productCode: 'YYS-A' })
  await waitFor(() => expect(document.querySelector('.bottom-bar .price:not(.waiting)')).toBeTruthy())
}

it('orders in the names that travellers have now, and nothing until those are known', async () => {
  const { su } = await leaveOrder()
  await updateTraveller({ ...su, name: '苏小晴' })
  faults.value.push({ path: 'contact/queryList', kind: 'failed', times: 99 })
  await openAgain()
  submit()
  await told('联系人加载失败，请稍后再试')
  expect(await findOrders()).toEqual([])

  // Another tap retries, unless the request is still in flight.
  faults.value = []
  await waitFor(() => {
    const isKnown = document.body.textContent.includes('苏小晴')
    if (!isKnown) submit()
    expect(isKnown).toBe(true)
  })
  submit()
  await waitFor(async () => expect(await findOrders()).toHaveLength(1))
  const [order] = await findOrders()
  expect(order!.linkName).toBe('苏小晴')
  // The next order follows her record as well.
  expect(getStorage('contacts')).toMatchObject({ contactId: su.contactId, name: '苏小晴' })
  expect(order!.ticketOrders.map(({ credentials }) => credentials![0]!.name)).toEqual(['林见山', '苏小晴'])
})

it('orders no ticket for a traveller who was deleted', async () => {
  const { lin } = await leaveOrder()
  await deleteTraveller(lin.contactId)
  await openAgain()
  await waitFor(() => expect(document.body.textContent).not.toContain('林见山'))
  submit()
  await told('门票数和持票人数不一致')
  expect(await findOrders()).toEqual([])
})

it('keeps what was typed since a lost order if the visitor looks at that order first', async () => {
  await leaveOrder()
  await openAgain()
  faults.value.push({ path: '/hotel/bookOrder', kind: 'lost' }, { path: '/orderList', kind: 'failed', times: 2 })
  const answer = async (content: string) => {
    await waitFor(() => expect(layer.dialogs[0]?.options.content).toContain(content))
    layer.dialogs[0]!.answer(false)
  }
  submit()
  await answer('还不知道订单是否已提交')
  const remark = () => document.querySelector<HTMLTextAreaElement>('[placeholder="请填写备注"]')!
  remark().value = '需要轮椅'
  remark().dispatchEvent(new Event('input'))
  submit()
  await answer('是否再次下单')
  await waitFor(() => expect(shownUrl()).toContain('ticketOrderInfo?orderCode=MT'))
  await openAgain()
  expect(remark().value).toBe('需要轮椅')
  expect(await findOrders()).toHaveLength(1)
})
