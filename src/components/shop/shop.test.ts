import { defineComponent, h } from 'vue'
import type { Component } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { open, relaunch } from '@/kit/nav'
import { button, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { beginSession } from '@/utils/visitor/session'
import reviewCalls from '../../../sandbox/shopReviews'
import productCalls from '../../../sandbox/shopProducts'
import { signIn, userRecord, visitors } from '../../../sandbox/server'
import { resetState } from '../../../sandbox/server/state'
import { answerFetch } from '../../../sandbox/server/testing'
import { changeOffer, productOf } from '../../../sandbox/shop/products'
import ShopClass from './ShopClass.vue'
import ShopEvaluateCard from './ShopEvaluateCard.vue'
import type { ShopCategory } from './categories'
import { fetchProduct } from './products'
import { fetchProductStore } from './stores'

let shown: [Component, object]
const Page = defineComponent(() => () => h(...shown))
beforeAll(() => startPages({ '/pages/shop/main': Page }))

let sent: Request[]
beforeEach(async () => {
  await relaunch('/pages/home/main')
  resetState()
  sent = answerFetch(...reviewCalls, ...productCalls)
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

async function show(component: Component, props: object) {
  shown = [component, props]
  await open('/pages/shop/main')
}

const categories = (count: number): ShopCategory[] =>
  Array.from({ length: count }, (_, index) => ({ id: `c${index}`, title: `类${index}` }))

it.each([
  [5, [5], false],
  [6, [6], true],
  [7, [6, 1], true],
  [12, [6, 6], true],
  [13, [7, 6], true],
])('lays %i categories out in rows of %j', async (count, rows, scrolls) => {
  await show(ShopClass, { shopClass: categories(count) })
  expect([...document.querySelectorAll('.shop-class ul')].map(({ children }) => children.length)).toEqual(rows)
  expect(Boolean(document.querySelector('.shop-class i'))).toBe(scrolls)
})

it('opens a category by its index, or the page that it names', async () => {
  const handle = vi.fn()
  const all = categories(8)
  all[0]!.path = '/pages/shopPKG/tourBus/main'
  await show(ShopClass, { shopClass: all, pageType: 'shop', handle })
  button('类7').click()
  expect(shownUrl()).toBe('/pages/shopPKG/shopMenu/main?pageType=shop&indexA=7&firstCategory=c7')
  await relaunch('/pages/home/main')
  await show(ShopClass, { shopClass: all, handle })
  button('类0').click()
  expect(shownUrl()).toBe('/pages/shopPKG/tourBus/main')
  expect(handle).toHaveBeenCalledTimes(2)
})

it('deletes an author’s review only after a confirmation', async () => {
  const onDeleteScusses = vi.fn()
  await show(ShopEvaluateCard, { record: { id: '30012', fromUserId: 1001 }, onDeleteScusses })
  button('删除评价').click()
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(false)
  await new Promise((resolve) => setTimeout(resolve))
  button('删除评价').click()
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  expect(sent).toHaveLength(0)
  layer.dialogs[0]!.answer(true)
  await vi.waitFor(() => expect(onDeleteScusses).toHaveBeenCalledWith('30012'))
})

it('thanks for a report only once the back end has accepted it', async () => {
  const record = { id: 'gone', fromUserId: '1005' }
  await show(ShopEvaluateCard, { record })
  button('举报评价').click()
  await vi.waitFor(() => button('是'))
  button('是').click()
  await vi.waitFor(() => expect(layer.toast.value?.message).toBe('评价不存在'))
  expect(document.body.textContent).toContain('举报该评论')
  record.id = '30011'
  button('是').click()
  await vi.waitFor(() => expect(document.body.textContent).toContain('举报成功'))
})

it('returns the ids of specifications as strings, even if they come as numbers', async () => {
  const { skuList } = productOf('3006')
  changeOffer('3006', {
    specList: [{ name: '颜色', values: [{ id: 12, value: '靛蓝' }] }, { name: '尺寸' }],
    skuList: [{ ...skuList[0], skuId: 7, specIds: 12 }],
  } as object)
  const { specList, skuList: found, defaultCheckedSku } = await fetchProduct('3006')
  expect(specList).toEqual([
    { name: '颜色', values: [{ id: '12', value: '靛蓝' }] },
    { name: '尺寸', values: [] },
  ])
  for (const sku of [found[0], defaultCheckedSku]) expect(sku).toMatchObject({ skuId: '7', specIds: '12' })
})

it('loads a product whose record has no lists, and a store from an encrypted response', async () => {
  expect(await fetchProduct('3022')).toMatchObject({ businessTypeId: '5', pictureUrl: [], skuList: [], specList: [] })
  expect(await fetchProductStore('907')).toMatchObject({ name: '老渡口杂货铺', merchantStatus: 0 })
})
