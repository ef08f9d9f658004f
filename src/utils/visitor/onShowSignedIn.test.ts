import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import { useMemberCheck } from './onShowSignedIn'

let isMember: () => Promise<boolean>
const Page = {
  setup() {
    isMember = useMemberCheck('订房仅对会员开放')
    return () => ''
  },
}
beforeAll(() => startPages({ '/pages/home/main': Page }))
beforeEach(() => relaunch('/pages/home/main'))

it.each([
  ['asks visitors to sign in', {}, '请点击确定跳转登录页面', '/pages/login/main'],
  [
    'offers the membership to visitors who only have an account',
    { token: 'T' },
    '订房仅对会员开放，您的账号还不是会员',
    '/pages/member/main',
  ],
])('before a feature for members, %s', async (_, { token = '' }: { token?: string }, question, page) => {
  useStore().setToken(token)
  const checking = isMember()
  await vi.waitFor(() => expect(layer.dialogs.map(({ options }) => options.content)).toEqual([question]))
  layer.dialogs[0]!.answer(true)
  expect(await checking).toBe(false)
  await vi.waitFor(() => expect(shownUrl()).toBe(page))
})

it('asks a member nothing after a tap for members', async () => {
  useStore().setMxUserInfo({ memberId: '701001' })
  expect(await isMember()).toBe(true)
  expect(layer.dialogs).toEqual([])
})
