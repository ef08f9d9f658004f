import { computed, ref, shallowRef, watch } from 'vue'
import { fetchProduct, hasSpecs } from '@/components/shop/products'
import type { Sku } from '@/components/shop/products'
import { quantityLimits } from '@/components/shop/skus'
import { fetchProductStore } from '@/components/shop/stores'
import { useRequest } from '@/utils/useRequest'

/** What a product's page shows and sells: the product, its store, and the specification that is chosen. */
export function useGoods({ id = '', mchId, skuId }: Record<string, string>) {
  const { data: product, error, load } = useRequest(() => fetchProduct(id, mchId))
  const store = useRequest(fetchProductStore)

  const selectSku = shallowRef<Sku>()
  const quantity = ref(1)
  // Loaded anew, it may have other prices and fewer specifications. What the visitor has chosen stays if it can.
  watch(product, (now, before) => {
    if (!now) return
    const wanted = before ? selectSku.value?.skuId : skuId || now.defaultCheckedSku?.skuId
    selectSku.value = hasSpecs(now) ? now.skuList.find((sku) => sku.skuId === wanted) : undefined
    quantity.value = Math.max(before ? quantity.value : 0, quantityLimits(now).least)
    if (!store.data.value) loadStore()
  })

  function loadStore() {
    const seller = product.value?.saleSubMchId || product.value?.subMchId
    if (seller) void store.load(seller)
  }

  return {
    product,
    error,
    load,
    store: { data: store.data, error: store.error, load: loadStore },
    selectSku,
    quantity,
    /** The merchant that sells it: some links don't name it. */
    merchant: computed(() => mchId || product.value?.saleMerchantId || ''),
  }
}
