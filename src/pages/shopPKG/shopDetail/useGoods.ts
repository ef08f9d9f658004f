import { computed, ref, shallowRef, watch } from 'vue'
import { fetchProduct, hasSpecs } from '@/components/shop/products'
import type { Sku } from '@/components/shop/products'
import { quantityLimits } from '@/components/shop/skus'
import { fetchProductStore } from '@/components/shop/stores'
import { useRequest } from '@/utils/requests/useRequest'

/** The data of a product's page: the product, its store, and the chosen specification. */
export function useGoods({ id = '', mchId, skuId }: Record<string, string>) {
  const { data: product, error, load } = useRequest(() => fetchProduct(id, mchId))
  const store = useRequest(fetchProductStore)

  const selectSku = shallowRef<Sku>()
  const quantity = ref(1)
  // After a reload the product may have other prices and fewer specifications. Keep the visitor's choice if possible.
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
    /** The merchant that sells the product: some links don't name one. */
    merchant: computed(() => mchId || product.value?.saleMerchantId || ''),
  }
}
