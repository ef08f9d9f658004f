import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { refuse, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import type { PayoutAccount } from '../payout'
import { findAccount, sendPhotos } from './api'
import { accountOf, findFault, formOf, luhnCheck } from './form'

beforeEach(() => setActivePinia(createPinia()))
afterEach(() => vi.unstubAllGlobals())

const account: PayoutAccount = {
  name: '林疏桐',
  mobile: '13800001001',
  idNo: '522201199003074518',
  recvCustName: '林疏桐',
  recvMobile: '13800001001',
  recvBankName: '中国工商银行',
  bankCode: 'ICBC',
  recvCardNo: '6222020200112230004',
  idCardFront: 'front.jpg',
  idCardBack: 'back.jpg',
}

it.each([
  ['6222020200112230004', 'ICBC', true],
  ['6222020200112230005', 'ICBC', false],
  ['6222020200112230005', 'MINTAIBANK', true],
  ['622202020011223000', 'MINTAIBANK', false],
  ['6222*********300040', 'MINTAIBANK', false],
  ['6222-0202-0011', 'ICBC', false],
])('checks whether card %s can be one of %s: %s', (number, bank, can) => expect(luhnCheck(number, bank)).toBe(can))

it.each([
  ['6222*********30004', '6222020200112230004'],
  ['6222*********3000', '6222*********3000'],
  ['6228480402564890018', '6228480402564890018'],
  ['', ''],
])('reads "%s" in the field as card number "%s"', (recvCardNo, sent) =>
  expect(accountOf({ ...formOf(account), recvCardNo }, account).recvCardNo).toBe(sent),
)

it('fills the form from a malformed record, and leaves out unreadable values', () => {
  const odd = { name: null, mobile: 13800001001, recvCardNo: {} } as unknown as PayoutAccount
  const form = formOf(odd)
  expect(form).toMatchObject({ name: '', mobile: '13800001001', recvCardNo: '', photos: { idCardFront: '' } })
  expect(accountOf(form, odd).recvCardNo).toBe('')
})

const code = { verifyCode: '123456', verifyId: 'v' }
it.each([
  [{}, code, undefined],
  [{ name: '' }, code, '请输入姓名'],
  [{ mobile: '1380000' }, code, '请输入正确的手机号'],
  [{}, { ...code, verifyCode: '' }, '请输入验证码'],
  [{}, { ...code, verifyId: '' }, '请重新获取验证码'],
  [{ idCardBack: '' }, undefined, '请输入身份证国徽面'],
  [{ idNo: '52220119900307451x' }, undefined, '请输入正确的身份证号'],
  [{ recvMobile: '' }, undefined, '请输入收款人手机'],
  [{ bankCode: '' }, undefined, '请输入银行名称'],
  [{ recvCardNo: '6222*********3000' }, undefined, '请输入正确的银行卡号'],
])('checks an account with %o and the code %o: %s', (changes, sms, fault) =>
  expect(findFault({ ...account, ...changes }, sms)).toBe(fault),
)

it('finds an account of either kind, and doesn’t treat a failed request as a missing account', async () => {
  const answers: Record<string, () => PayoutAccount> = { YB: () => refuse('没有账户'), AY: () => account }
  answerFetch(
    vendor.post<PayoutAccount, { accountType: string }>('/api/distribution/findMxDistributorAccount', ({ params }) =>
      answers[params.accountType]!(),
    ),
  )
  const look = () => findAccount({ id: '9', openid: 'o' }, ['YB', 'AY'])
  expect(await look()).toEqual({ account, isWhole: false })
  answers.AY = () => refuse('请先登录', '00002')
  await expect(look()).rejects.toBeTruthy()
  answers.AY = () => refuse('没有账户')
  expect(await look()).toEqual({ account: undefined, isWhole: false })
})

it.each([
  ['{"code":"0000"}', undefined],
  ['{"code":"4001","message":"照片不清晰"}', '照片不清晰'],
  [undefined, '提交未成功，请稍后再试'],
])('reads the vendor’s response to the photos: %s', async (response, reason) => {
  answerFetch(vendor.post<unknown>('/api/distribution/distributorAccountMakeUp', () => ({ response })))
  const message = await sendPhotos(undefined, { idCardFrontBase64: 'a', idCardBackBase64: 'b' }).catch(
    (error: Error) => error.message,
  )
  expect(message).toBe(reason)
})
