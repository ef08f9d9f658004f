import { h, ref } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { vendor } from '../../../sandbox/server'
import { VendorResponse } from '../../../sandbox/server/calls'
import { answerFetch } from '../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import ImgCodeApply from './ImgCodeApply.vue'

let captcha: InstanceType<typeof ImgCodeApply>
let emitted: unknown[] = []
const phone = ref('')
const Page = () =>
  h(ImgCodeApply, {
    phone: phone.value,
    ref: (instance) => (captcha = (instance as typeof captcha) ?? captcha),
    onChangeTime: (outcome: unknown) => emitted.push(outcome),
  })

beforeAll(() => startPages({ '/pages/login/main': Page as never }))
beforeEach(async () => {
  emitted = []
  phone.value = '13812345678'
  await relaunch('/pages/home/main')
  await open('/pages/login/main')
})

const settle = (ms = 80) => new Promise((resolve) => setTimeout(resolve, ms))
const toast = () => document.querySelector('.van-toast:not([style*="display: none"])')?.textContent ?? ''
const dialog = () => document.querySelector('.captcha:not([style*="display: none"])')

it.each([
  [
    'none is needed',
    { result: 1, retVal: 'v1', msg: '' },
    [{ isGetVerify: true, isTap: true, ysmState: false, verifyId: 'v1' }],
    '',
  ],
  [
    'the number is locked',
    { result: 2, retVal: null, msg: '该号码今日获取次数已达上限' },
    [],
    '该号码今日获取次数已达上限',
  ],
  ['the vendor returns neither an id nor a reason', { result: 1, retVal: null, msg: '' }, [], '获取验证码失败'],
])('shows no picture if %s', async (_, answer, outcomes, message) => {
  answerFetch(vendor.get('/api/member/checkMobileImgCode.json', () => new VendorResponse(answer)))
  await captcha.initImageVerify()
  await settle()
  expect(emitted).toEqual(outcomes)
  expect(dialog()).toBeNull()
  // The code of the first toast may still be loading.
  await vi.waitFor(() => expect(toast()).toContain(message), 5000)
})

it('ignores the response for a phone number that has changed since', async () => {
  answerFetch(
    vendor.get('/api/member/checkMobileImgCode.json', () => {
      phone.value = '13912345678'
      return new VendorResponse({ result: 1, retVal: 'v1' })
    }),
  )
  await captcha.initImageVerify()
  expect(emitted).toEqual([])
})

it('sends a typed code only once, and shows another picture after a refusal', async () => {
  const typed: string[] = []
  let pictures = 0
  answerFetch(
    vendor.get('/api/member/checkMobileImgCode.json', () => new VendorResponse({ result: 0 })),
    vendor.get<{ sessionId: string; path: string }>('/api/member/createIdentifyCode.json', () => ({
      sessionId: `s${++pictures}`,
      path: 'data:,',
    })),
    vendor.get<string, { identifyCode: string; sessionId: string }>(
      '/api/member/verifyIdentifyCode.json',
      ({ params }) => {
        typed.push(`${params.sessionId} ${params.identifyCode}`)
        return params.identifyCode === '1234' ? 'v2' : ''
      },
    ),
  )
  await captcha.initImageVerify()
  await settle()
  const field = dialog()!.querySelector('input')!
  const submit = async (code: string) => {
    field.value = code
    field.dispatchEvent(new Event('input'))
    void captcha.getVerifyCodeNew()
    await captcha.getVerifyCodeNew()
    await settle()
  }

  await submit('1')
  expect(emitted).toEqual([{ ysmState: true, isTap: false, verifyId: '', sessionId: 's1' }])
  expect(dialog()).not.toBeNull()

  await submit('1234')
  expect(typed).toEqual(['s1 1', 's2 1234'])
  expect(emitted[1]).toEqual({ isGetVerify: true, isTap: true, ysmState: false, verifyId: 'v2', sessionId: 's2' })
})

it('shows a button in place of the picture if the vendor has sent none', async () => {
  answerFetch(
    vendor.get('/api/member/checkMobileImgCode.json', () => new VendorResponse({ result: 0 })),
    vendor.get('/api/member/createIdentifyCode.json', () => null),
  )
  await captcha.initImageVerify()
  await settle()
  expect(dialog()?.textContent).toContain('点击加载')
})
