import { beforeAll, expect, it, vi } from 'vitest'
import { features, refuse, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { relaunch } from '@/kit/nav'
import { button, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { getWechatCode } from '@/kit/wechat'
import { settings } from '@/settings'
import RegisterPage from './register.vue'

let codes = 0
vi.mock('@/kit/wechat', async (original) => ({
  ...(await original<object>()),
  getWechatCode: vi.fn(async () => `code-${++codes}`),
}))

const ROUTE = '/pages/myPKG/invite/register'
const REDIRECT = '/pages/scenic/main?id=1001'
beforeAll(() => startPages({ [ROUTE]: RegisterPage }))

const tap = (text: string) => vi.waitFor(() => button(text).click())

async function signUp() {
  const fields = await vi.waitFor(() => {
    const found = document.querySelectorAll<HTMLInputElement>('form input')
    expect(found).toHaveLength(2)
    return found
  })
  ;['13900006677', '123456'].forEach((text, index) => {
    fields[index]!.value = text
    fields[index]!.dispatchEvent(new Event('input'))
  })
  await tap('立即注册')
}

it.each<[string, string, { isLost?: boolean; isOut?: boolean }]>([
  ['the response to the registration was lost', '注册成功', { isLost: true }],
  ['the response was lost, and the next one too', '该用户已是会员，不能重复注册', { isLost: true, isOut: true }],
  ['the number is already registered', '该手机号已注册，请直接登录', {}],
])('opens the sign-in and passes on `redirectUrl` if %s', async (_, reason, { isLost = false, isOut = false }) => {
  let isMember = false
  const used = new Set<string>()
  answerFetch(
    vendor.get<object>('/api/wechat/platform/game/gameinfo.json', () => ({})),
    features.post<object, { code: string }>('/merchant/auth/getOpenId', ({ params: { code } }) => {
      if (used.has(code)) refuse('授权码已使用')
      used.add(code)
      return { openId: 'o1', token: isMember ? 'token' : null }
    }),
    features.post('/merchant/auth/register', () => refuse('该手机号已注册，请直接登录')),
  )
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    if (isLost && address.endsWith('/register')) isMember = true
    else if (!isMember || !isOut) return fetch(address, options)
    else isOut = false
    throw new TypeError('No network')
  })

  await relaunch(`${ROUTE}?id=spring&openId=o2&redirectUrl=${encodeURIComponent(REDIRECT)}`)
  await signUp()
  if (isOut) {
    await vi.waitFor(() => expect(isOut).toBe(false))
    await vi.waitFor(() => expect(document.body.textContent).toContain('网络不给力'))
    await tap('立即注册')
  }
  await vi.waitFor(() => expect(document.body.textContent).toContain(reason))
  await tap('去登录')
  await vi.waitFor(() => expect(shownUrl()).toBe(`/pages/login/main?redirect=${encodeURIComponent(REDIRECT)}`))
})

it('registers a visitor who returns from the platform without a code, and uses one that comes later', async () => {
  let answer!: (code: string) => void
  vi.mocked(getWechatCode).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  let isKnown = false
  const registered: string[] = []
  answerFetch(
    vendor.get<object>('/api/wechat/platform/game/gameinfo.json', () => ({})),
    features.post<object>('/merchant/auth/getOpenId', () => {
      isKnown = true
      return { openId: 'o1' }
    }),
    features.post<string, { openId: string }>('/merchant/auth/register', ({ params }) => {
      registered.push(params.openId)
      return refuse('验证码错误')
    }),
  )
  const away = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  await relaunch(`${ROUTE}?id=spring&openId=o2`)
  await signUp()
  vi.useFakeTimers()
  await vi.advanceTimersByTimeAsync(60_000)
  away.mockRestore()
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.advanceTimersByTimeAsync(1000)
  expect(registered).toEqual([])
  await vi.advanceTimersByTimeAsync(4000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(registered).toEqual(['']))

  answer('late')
  await vi.waitFor(() => expect([isKnown, layer.loadings]).toEqual([true, []]))
  await tap('立即注册')
  await vi.waitFor(() => expect(registered).toEqual(['', 'o1']))
})

it('registers only the phone number in a browser, which can’t sign in to the platform', async () => {
  Object.assign(settings, { TRY_PLATFORM: false })
  vi.mocked(getWechatCode).mockClear()
  const registered: string[] = []
  answerFetch(
    vendor.get<object>('/api/wechat/platform/game/gameinfo.json', () => ({})),
    features.post<string, { openId: string }>('/merchant/auth/register', ({ params }) => {
      registered.push(params.openId)
      return refuse('验证码错误')
    }),
  )
  await relaunch(`${ROUTE}?id=spring&openId=o2`)
  await signUp()
  await vi.waitFor(() => expect(registered).toEqual(['']))
  expect(getWechatCode).not.toHaveBeenCalled()
  Object.assign(settings, { TRY_PLATFORM: true })
})
