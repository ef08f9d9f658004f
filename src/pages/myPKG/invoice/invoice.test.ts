import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import invoices from '../../../../sandbox/invoices'
import { answerFetch, askSandbox, duringNextCall, signInAnew } from '../../../../sandbox/server/testing'
import { assertCorrectionsSaved } from '@/utils/requests/lostAnswers'
import { applyForInvoice, deleteTitle, fetchTitles, updateTitle } from './api'
import type { InvoiceOrder, InvoiceTitle, NewInvoiceTitle } from './api'
import { canJoin, describeOrders } from './orders'
import { chooseTitle, findTitleFault } from './titles'

it.each<[NewInvoiceTitle, string | undefined]>([
  [{ reimbursedType: 1, companyName: '见山文化', taxNumber: '9152' }, undefined],
  [{ reimbursedType: 1, companyName: '见山文化' }, '请填写税号'],
  [{ reimbursedType: 1, taxNumber: '9152', userName: '林疏桐' }, '请填写发票抬头'],
  [{ reimbursedType: 2, userName: '林疏桐' }, undefined],
  [{ reimbursedType: 2, companyName: '见山文化' }, '请填写发票抬头'],
  [{ reimbursedType: 3, companyName: '霁城小学' }, undefined],
])('checks a title with %j: %s', (title, fault) => {
  expect(findTitleFault(title)).toBe(fault)
})

const title = (id: number, flag: 0 | 1 = 0): InvoiceTitle => ({ id, flag, reimbursedType: 2, userName: `${id}` })
it.each([
  ['the default one at first', [title(1), title(2, 1)], '', 2],
  ['none if there is no default one', [title(1), title(2)], '', ''],
  ['the chosen one, whatever the default', [title(1), title(2, 1)], 1, 1],
  ['none if the chosen one was deleted', [title(2, 1)], 1, ''],
])('chooses the title for an application: %s', (_, titles, chosen, result) => {
  expect(chooseTitle(titles, chosen)).toBe(result)
})

const order = (orderId: string, facts: Partial<InvoiceOrder> = {}): InvoiceOrder => ({
  orderId,
  businessTypeId: '5',
  saleMerchantId: '900',
  saleSubMerchantId: '901',
  currentPrice: 100,
  paidPrice: 100,
  ...facts,
})
const stay = order('H1', { businessTypeId: '7', saleMerchantId: undefined, merchantId: '21', saleSubMerchantId: '21' })

it('combines only orders of the same shop, or stays at the same hotel', () => {
  const other = order('2', { saleSubMerchantId: '902' })
  expect([canJoin(other, [], false), canJoin(other, [order('1')], false)]).toEqual([true, false])
  expect(canJoin({ ...stay, orderId: 'H2' }, [stay], true)).toBe(true)
  expect(canJoin({ ...stay, merchantId: '22' }, [stay], true)).toBe(false)
})

it.each([
  ['orders', [order('1'), order('2')], false, false, { merchantId: '900', subMerchantId: '901' }],
  ['stays', [stay], true, false, { merchantId: '21' }],
  ['the stay from which the form was opened', [stay], true, true, { merchantId: '21', subMerchantId: '21' }],
])('names the seller of %s', (_, orders, isHotel, single, seller) => {
  const orderIdList = orders.map(({ orderId, businessTypeId }) => ({ orderId, businessTypeId }))
  expect(describeOrders(orders, { isHotel, single })).toEqual({ ...seller, orderIdList })
})

it('counts a title as changed if only the response was lost, but not if the request failed', async () => {
  setActivePinia(createPinia())
  answerFetch(...invoices)
  await signInAnew()
  const [title] = await fetchTitles()
  await askSandbox('fault', { path: '/receiptTitle/update', kind: 'lost' })
  await updateTitle({ ...title!, bankInfo: '霁川银行' })
  await askSandbox('fault', { path: '/receiptTitle/update', kind: 'failed' })
  await expect(updateTitle({ ...title!, bankInfo: '云隐银行' })).rejects.toBeDefined()
})

it.each<[string, (title: InvoiceTitle) => Promise<unknown>]>([
  ['corrected', (title) => updateTitle({ ...title, taxNumber: '91520000MA6XK3TQ8P' })],
  ['deleted', ({ id }) => deleteTitle(id)],
])('applies for no invoice while its title is being %s, but orders can be placed', async (_, change) => {
  setActivePinia(createPinia())
  answerFetch(...invoices)
  await signInAnew()
  const [title] = await fetchTitles()
  const application = { receiptTitleId: title!.id, merchantId: '900', orderIdList: [] }
  duringNextCall(async () => {
    await expect(applyForInvoice(application)).rejects.toThrow('您的修改正在保存，请稍候')
    expect(assertCorrectionsSaved).not.toThrow()
  })
  await change(title!)
})
