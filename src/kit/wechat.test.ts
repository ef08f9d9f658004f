import { afterEach, expect, it, vi } from 'vitest'
import { getWechatCode, launchMiniProgram, openCustomerChat, shareMiniProgram } from './wechat'

/** Like the real plugin, keeps one request of each kind, and rejects it when the next one starts. */
vi.mock('@capgo/capacitor-wechat', () => {
  const refusals = new Map<string, (reason: Error) => void>()
  const ask = (kind: string) => () =>
    new Promise((_, reject) => {
      refusals.get(kind)?.(new Error('Request superseded by new request'))
      refusals.set(kind, reject)
    })
  const refuseAll = () => refusals.forEach((reject) => reject(new Error('User cancelled')))
  return {
    CapacitorWechat: { auth: ask('auth'), share: ask('share'), openMiniProgram: ask('program') },
    refuseAll,
  }
})
afterEach(() => void vi.unstubAllGlobals())

const card = { title: '云隐山', picture: 'data:image/png;base64,', accountId: 'gh_1', path: 'a', webUrl: 'b' }
it.each([
  ['a code', getWechatCode],
  ['a card', () => shareMiniProgram(card)],
  ['a mini program', () => launchMiniProgram('gh_1', 'a')],
])('rejects only the latest attempt if the visitor requests %s again', async (_, ask) => {
  vi.stubGlobal('Capacitor', { getPlatform: () => 'android' })
  const told: number[] = []
  for (const one of [1, 2]) {
    ask().catch(() => told.push(one))
    await new Promise((resolve) => setTimeout(resolve))
  }
  expect(told).toEqual([])
  const { refuseAll } = (await import('@capgo/capacitor-wechat')) as unknown as { refuseAll: () => void }
  refuseAll()
  await vi.waitFor(() => expect(told).toEqual([2]))
})

it('opens customer service only at a web URL, in a window that can’t navigate the app away', async () => {
  const chat = { opener: window }
  const opened = vi.spyOn(window, 'open').mockReturnValue(chat as unknown as Window)
  await expect(openCustomerChat('javascript:alert(1)')).rejects.toThrow()
  expect(opened).not.toHaveBeenCalled()
  await openCustomerChat('https://chat.example.cn/1')
  expect(opened).toHaveBeenCalledOnce()
  expect(chat.opener).toBeNull()
})
