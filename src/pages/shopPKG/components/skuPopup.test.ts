import { defineComponent, h, nextTick, ref } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import type { Product, Sku } from '@/components/shop/products'
import { leftOf, quantityLimits } from '@/components/shop/skus'
import { open, relaunch } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import { productOf } from '../../../../sandbox/shop/products'
import SkuPopup from './SkuPopup.vue'

const product = ref<Product>(productOf('3001'))
const selectSku = ref<Sku>()
const quantity = ref(1)
const onSubmit = vi.fn()

const Page = defineComponent(
  () => () =>
    h(SkuPopup, {
      pData: product.value,
      showPopup: true,
      onSubmit,
      selectSku: selectSku.value,
      'onUpdate:selectSku': (sku?: Sku) => (selectSku.value = sku),
      quantity: quantity.value,
      'onUpdate:quantity': (count: number) => (quantity.value = count),
    }),
)
beforeAll(() => startPages({ '/pages/shop/main': Page }))
beforeEach(async () => {
  await relaunch('/pages/home/main')
  product.value = productOf('3001')
  selectSku.value = undefined
  quantity.value = 5
  onSubmit.mockClear()
})

async function tap(...names: string[]) {
  for (const name of names) {
    button(name).click()
    await nextTick()
  }
}
const marked = () => [...document.querySelectorAll('[aria-pressed=true]')].map((one) => one.textContent!.trim())

it('can be confirmed only once the chosen values name a specification that is in stock', async () => {
  await open('/pages/shop/main')
  await tap('500克', '确认')
  expect(selectSku.value).toBeUndefined()
  expect(onSubmit).not.toHaveBeenCalled()

  // The ids of the first two weights are 1 and 12.
  await tap('罐装')
  expect(selectSku.value?.skuName).toBe('500克/罐装')
  expect(marked()).toEqual(['500克', '罐装'])
  // A specification that is sold out can be viewed.
  await tap('1000克', '礼盒', '确认')
  expect(selectSku.value?.skuName).toBe('1000克/礼盒')
  expect(onSubmit).not.toHaveBeenCalled()
  // Three are left.
  await tap('250克', '确认')
  expect(onSubmit).toHaveBeenCalledOnce()
  expect(quantity.value).toBe(3)
})

it('switches between two specifications even if the combination in between doesn’t exist', async () => {
  const offered = ['250克/罐装', '500克/礼盒']
  product.value.skuList = product.value.skuList.filter(({ skuName }) => offered.includes(skuName))
  selectSku.value = product.value.skuList[0]
  await open('/pages/shop/main')
  await tap('礼盒', '确认')
  expect(selectSku.value?.skuName).toBe('250克/罐装')
  expect(onSubmit).not.toHaveBeenCalled()
  await tap('500克')
  expect(selectSku.value?.skuName).toBe('500克/礼盒')
})

it.each([
  ['fewer are left than the limit', { most: 5, left: 3 }, 3],
  ['there is no limit', { left: 3 }, 3],
  ['the stock isn’t counted', { most: 5 }, 5],
  ['there is neither a limit nor a counted stock', {}, 999],
])('limits the quantity if %s', (_, { most, left }: { most?: number; left?: number }, expected) => {
  const sku = { repertoryType: left ? 1 : 0, surplusNum: left ?? 0 } as Sku
  expect(quantityLimits({ purchaseQuantiyAtMost: most, purchaseQuantiyAtLeast: 0 }, leftOf(sku))).toEqual({
    least: 1,
    most: expected,
  })
})
