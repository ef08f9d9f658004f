import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { refuse, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { back, open, relaunch } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import BecomeFans from '../becomeFans.vue'
import DevelopmentFans from '../developmentFans.vue'

const writeText = vi.fn(async () => {})

beforeAll(() => {
  vi.spyOn(navigator, 'clipboard', 'get').mockReturnValue({ writeText } as never)
  const stop = startPages({
    '/pages/distributor/becomeFans': BecomeFans,
    '/pages/distributor/developmentFans': DevelopmentFans,
  })
  useStore().setMxUserInfo({ memberId: '7' })
  return stop
})
afterEach(async () => {
  await relaunch('/pages/home/main')
  vi.unstubAllGlobals()
})

const tap = (text: string) => button(text).click()

it('copies invitations and draws posters only after the switches have loaded or failed to load', async () => {
  let answerSwitches = () => {}
  const told = new Promise<void>((resolve) => (answerSwitches = resolve))
  const askedForCode = vi.fn()
  answerFetch(
    vendor.get<object>('/api/distribution/myDistributionCenter', () => ({
      distributorBase: { id: '9', appid: 'wx', name: '林疏桐' },
    })),
    vendor.get('/api/cache/sysOptions/getMultiSysOptionCommonForHigh', () => told.then(() => refuse('系统繁忙'))),
    vendor.get<object>('/api/distribution/weixinCode', () => (askedForCode(), { imageUrl: 'https://a/poster.png' })),
    vendor.post('/api/wechat/platform/postShortUrl', () => refuse('')),
  )
  await open('/pages/distributor/developmentFans')
  await vi.waitFor(() => expect(document.body.textContent).toContain('林疏桐'), 4000)
  tap('邀请链接')
  tap('生成海报')
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(writeText).not.toHaveBeenCalled()
  expect(askedForCode).not.toHaveBeenCalled()

  answerSwitches()
  await vi.waitFor(() => expect(document.querySelector('[alt=粉丝海报]')).toBeTruthy(), 4000)
  tap('邀请链接')
  await vi.waitFor(() => expect(writeText).toHaveBeenCalledOnce())
  expect(writeText).toHaveBeenCalledWith(expect.stringMatching(/becomeFans\?\w+=F,9,wx$/))
})

it('accepts an invitation only once, even if the visitor returns to the page', async () => {
  const accepted = vi.fn(() => null)
  answerFetch(
    vendor.get('/api/distribution/developFansHFive', accepted),
    vendor.get<object>('/api/wechat/platform/wechatAccountInf', () => ({})),
  )
  await open('/pages/distributor/becomeFans?isOpenDevelopedFansBeDistribotorDirectly=F,9,wx')
  await vi.waitFor(() => expect(document.body.textContent).toContain('您已经成为粉丝'), 4000)
  await open('/pages/distributor/distributorIndex')
  await back()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(accepted).toHaveBeenCalledOnce()
})
