import { nextTick } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { features, refuse, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import type { ShippingAddress } from '@/components/contacts/shippingAddresses'
import { emit } from '@/kit/events'
import { back, pressBack, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import type { MxUserInfo } from '@/store'
import { signOut } from '@/utils/visitor/session'
import { showPrize } from '../prizes'
import type { PrizeRecord } from '../prizes'
import PrizeDetail from './prize-detail.vue'

const PAGE = '/pages/luckyWheel/marlix/prize-detail'
beforeAll(() => startPages({ [PAGE]: PrizeDetail }))

const address: ShippingAddress = {
  id: 1,
  receiver: '林见山',
  mobile: '13900006202',
  isDefault: 'F',
  province: '四川省',
  city: '成都市',
  area: '锦江区',
  address: '滨河路77号',
}
const goods = (name: string): PrizeRecord => ({
  uuid: name,
  activityCode: 'wheel',
  prizeState: 0,
  prize: { uuid: name, name, prizeType: 1 },
  deliveryAddress: null,
})
const shown = () => document.querySelector('.page:not([style*="none"]) :is(.prize-detail, .empty)')?.textContent ?? ''
const shows = (text: RegExp) => vi.waitFor(() => expect(shown()).toMatch(text), 10_000)

it('keeps each prize and the address chosen for it on its own page, until the sign-out', async () => {
  showPrize(goods('茶'))
  await shows(/茶/)
  showPrize(goods('布袋'))
  await shows(/布袋/)
  const rows = [...document.querySelectorAll<HTMLElement>('.van-cell--clickable')]
  rows[rows.length - 1]!.click()
  await vi.waitFor(() => expect(shownUrl()).toContain('contacts/main'))
  emit('selectAddr', address)
  await back()
  await shows(/布袋.*四川省成都市锦江区滨河路77号/)

  emit('changeAddr', { before: address, after: { ...address, address: '滨河路79号' } })
  await shows(/滨河路79号/)

  // This address was chosen for another page.
  emit('selectAddr', { ...address, province: '贵州省' })
  await nextTick()
  expect(shown()).toContain('四川省')
  emit('unclearAddr')
  await shows(/实物配送地址选择收货信息/)
  await back()
  await shows(/茶.*选择收货信息/)

  signOut()
  await relaunch(PAGE)
  await shows(/没有获取到奖品信息/)
})

it.each([
  [
    'has an address from another phone',
    { deliveryAddress: '贵州省贵阳市', deliveryReceiver: '林疏桐', prizeState: 1 },
    /贵州省贵阳市$/,
  ],
  ['has expired', { prizeState: 2 }, /已过期$/],
  ['still needs an address', {}, /重新选择收货信息.*提交/],
])('reloads a prize if its address was refused: it %s', async (_, now, text) => {
  useStore().setMxUserInfo({ memberId: '1' } as MxUserInfo)
  answerFetch(
    vendor.get<never>('/api/wechat/platform/game/savePrizeAddress', () => refuse('系统繁忙')),
    features.post<object>('/marlix/game/prizeWinner', () => ({ datas: [{ ...goods('茶'), ...now }], totalRows: 1 })),
  )
  showPrize(goods('茶'))
  await shows(/选择收货信息/)
  document.querySelector<HTMLElement>('.page:not([style*="none"]) .van-cell--clickable')!.click()
  await vi.waitFor(() => expect(shownUrl()).toContain('contacts/main'))
  emit('selectAddr', address)
  await back()
  await shows(/提交/)
  document.querySelector<HTMLElement>('.save')!.click()
  // "Back" is blocked while the address is being saved.
  pressBack()
  await vi.waitFor(() => expect(layer.toast.value?.message).toBe('系统繁忙'))
  await shows(text)
})

it('shows an address saved by an earlier page that the visitor had left', async () => {
  showPrize(goods('茶'))
  await shows(/选择收货信息/)
  emit('savePrizeAddress', goods('布袋'), { deliveryAddress: '四川省成都市' })
  emit('savePrizeAddress', goods('茶'), { deliveryAddress: '贵州省贵阳市' })
  await shows(/贵州省贵阳市$/)
})
