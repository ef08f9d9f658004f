import { settings } from '@/settings'
import { $decrypt } from '@/utils/globalMethods/crypto'
import { $http } from '@/utils/requests/http'

/** A store of the operator's shop. */
export interface ProductStore {
  subMchId: string
  name: string
  logo?: string | null
  productNumber?: number | null
  /** 0: it has been stopped. */
  merchantStatus?: number | null
  address?: string | null
  /** The name of the place on maps. */
  placeName?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
  phone?: string[] | null
}

/** `undefined` if there is no such store. A store that has been stopped is still found. */
export async function fetchProductStore(subMchId: string): Promise<ProductStore | undefined> {
  const text = await $http.ask<string>(`${settings.MEMBERS}/merchant/sub/selectOne`, { subMchId })
  const store = await $decrypt<ProductStore>(text)
  return store.subMchId ? (store as ProductStore) : undefined
}
