import { defineComponent, h, shallowRef } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { features, refuse, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { MxUserInfo } from '@/store'
import type { MerchantLabel } from '../records'
import LabelTabs from './components/LabelTabs.vue'

const PAGE = '/pages/scenicPKG/detail/main'
const labels = shallowRef<MerchantLabel[]>([])
const Page = defineComponent(() => () => h('main', [h(LabelTabs, { labels: labels.value })]))
beforeAll(() => startPages({ [PAGE]: Page }))
beforeEach(() => relaunch('/pages/home/main'))

const root = document.body
const captions = () => [...root.querySelectorAll('[role=tab]')].map((tab) => tab.textContent!.trim())
const choose = (index: number) => root.querySelectorAll<HTMLElement>('[role=tab]')[index]!.click()
const names = () => [...root.querySelectorAll('li :is(strong, .name)')].map((name) => name.textContent)

/** The goods behind the operator's records, and the vendor's products of these goods. */
const goods: Record<string, string> = { 1: 'A', 2: 'B', 3: 'C', 9: 'A' }
const tickets = features.post<object, { ids: string[] }>('/marlix/ticket/queryForPage', ({ params }) => ({
  records: params.ids.filter((id) => goods[id]).map((id) => ({ goodsCode: goods[id] })),
}))
const products = vendor.post<object, { goodsCodes: string[] }>(
  '/api/hotel/listProductByGoodsCode.json',
  ({ params }) => ({
    resultCode: 0,
    resultInfo: ['C1', 'A1', 'A2']
      .filter(([code]) => params.goodsCodes.includes(code!))
      .map((name) => ({ name, goodsCode: name[0], productCode: name })),
  }),
)

it('lists the vendor’s products in the operator’s order, for the chosen label', async () => {
  labels.value = [
    { name: '门票', labelId: '100', relationIds: ['1', '2', '3'] },
    { name: '夜场', labelId: 100, relationIds: ['3'] },
    { name: '过期', labelId: 100, relationIds: ['7'] },
    { name: '其他', labelId: 105 },
  ]
  const sent = answerFetch(tickets, products)
  await open(PAGE)
  expect(captions()).toEqual(['门票', '夜场', '过期', '其他'])
  await vi.waitFor(() => expect(names()).toEqual(['A1', 'A2', 'C1']))
  // Without a membership, the request names no card.
  expect(JSON.parse((await sent[1]!.json()).bodyParams)).not.toHaveProperty('cardLevel')

  choose(1)
  await vi.waitFor(() => expect(names()).toEqual(['C1']))
  choose(2)
  await vi.waitFor(() => expect(root.textContent).toContain('暂无数据'))
  expect(names()).toEqual([])
  choose(3)
  await vi.waitFor(() => expect(root.querySelector('.folded-list')).toBeNull())

  // The operator has changed the labels since then.
  labels.value = [{ name: '门票', labelId: 100, relationIds: ['9'] }]
  await vi.waitFor(() => expect(names()).toEqual(['A1', 'A2']))
})

it('keeps the tickets on the screen if reloading them fails, but not under another label', async () => {
  const label = (name: string, id: string): MerchantLabel => ({ name, labelId: 100, relationIds: [id] })
  labels.value = [label('门票', '1'), label('夜场', '3')]
  let works = true
  const flaky = features.post<object>('/marlix/ticket/queryForPage', () =>
    works ? { records: [{ goodsCode: 'A' }] } : refuse('系统繁忙'),
  )
  const sent = answerFetch(flaky, products)
  await open(PAGE)
  await vi.waitFor(() => expect(names()).toEqual(['A1', 'A2']))
  works = false
  labels.value = [label('门票', '1'), label('夜场', '3')]
  await vi.waitFor(() => expect(sent).toHaveLength(3))
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(names()).toEqual(['A1', 'A2'])

  choose(1)
  await vi.waitFor(() => expect(root.querySelector('.load-failed')).toBeTruthy())
  works = true
  root.querySelector<HTMLElement>('.load-failed button')!.click()
  await vi.waitFor(() => expect(names()).toEqual(['A1', 'A2']))
})

it('shows five packages until the list is expanded, and marks those that are sold out', async () => {
  labels.value = [{ name: '套餐', labelId: 104, relationIds: ['1'] }]
  const sent = answerFetch(
    features.post<object[]>('/marlix/combineGoods/queryForList', () => [{ productCode: 'P1' }, { productCode: 'P2' }]),
    vendor.get<object[]>('/api/hotel/queryPackDailyDetailForHomePage.json', () =>
      Array.from({ length: 6 }, (_, index) => ({
        productCode: `P${index}`,
        descript: `套餐${index}`,
        saleNum: index,
        realPrice: 99,
      })),
    ),
  )
  await open(PAGE)
  await vi.waitFor(() => expect(names()).toHaveLength(5))
  expect(JSON.parse((await sent[1]!.json()).queryParams)).toMatchObject({
    productCodes: 'P1,P2',
    cardLevel: '',
    cardType: '',
  })
  const buttons = [...root.querySelectorAll('li .buy')].map((button) => button.textContent)
  expect(buttons.slice(0, 2)).toEqual(['售罄', '购买>'])

  const fold = () => root.querySelector<HTMLElement>('[aria-expanded]')!
  expect(fold().textContent).toContain('展开更多')
  fold().click()
  await vi.waitFor(() => expect(names()).toHaveLength(6))
  expect(fold().textContent).toContain('收起')
})

it.each([
  ['was received, although the response was lost', true, '领取成功'],
  ['wasn’t received', false, '网络不给力'],
])('says that a coupon %s', async (_, arrives, told) => {
  useStore().setMxUserInfo({ memberId: '1', memberToken: 'm' } as MxUserInfo)
  let received = false
  let tries = 0
  answerFetch(
    features.post<object[]>('/marlixCoupon/queryForList', () => [{ code: 'A', descript: '茶券' }]),
    vendor.get<object>('/api/member/findCouponDetailListByMemberId.json', () => ({
      listCouponDetailWebDtos: received ? [{ couponCode: 'A', couponNo: '7' }] : [],
    })),
    vendor.get<object[] | null>('/api/shop/getCanReceivedListNew', () =>
      received ? null : [{ couponCode: 'A', canReceived: 'T' }],
    ),
    vendor.post('/api/shop/receiveSCCouponNewTransfer', () => {
      received = arrives
      tries++
      throw new Error('The line is dead')
    }),
  )
  labels.value = [{ name: '优惠券', labelId: 102, relationIds: ['1'] }]
  await open(PAGE)
  const button = () => [...root.querySelectorAll('button')].find(({ textContent }) => textContent === '领取')
  await vi.waitFor(() => expect(button()).toBeTruthy())
  button()!.click()
  button()!.click()
  await vi.waitFor(() => expect(root.textContent).toContain(told))
  expect(tries).toBe(1)
  await vi.waitFor(() => expect(Boolean(button())).toBe(!arrives))
})
