import { getStorage, setStorage } from '@/kit/storage'

const MOST = 10

/**
 * A gate in the mountains may have no network, but the visitor needs the code there. So the phone keeps the orders that
 * can still be used. They go with the visitor's session: the store's `leftovers` name the key. Leave out the numbers of
 * phones and identity papers.
 */
export function keptOrders<T>(
  key: 'keptTickets' | 'keptPackages' | 'keptShopOrders' | 'keptVendorOrders' | 'keptGuideOrders' | 'keptReservations',
  numberOf: (order: T) => string,
) {
  const read = () => getStorage<T[]>(key) ?? []
  return {
    find: (number: string): T | undefined => read().find((order) => numberOf(order) === number),
    keep(order: T, isUsable: boolean): void {
      const others = read().filter((one) => numberOf(one) !== numberOf(order))
      setStorage(key, isUsable ? [order, ...others].slice(0, MOST) : others)
    },
  }
}
