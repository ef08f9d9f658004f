import { choosePlace, isRefusal, pointOf } from '@/kit/location'
import type { Place } from '@/kit/location'
import { showDialog, showToast, whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { fetchAddress } from '../globalMethods/cities'
import { searchOptions } from './searchOptions'

/**
 * Lets the visitor choose a place. The operator will read it, so a spot without a name gets its address instead of bare
 * coordinates. Resolves with `undefined` if the visitor cancels, or if they can't choose and were told why.
 */
export async function chooseAddress(): Promise<Place | undefined> {
  const { cLocation, city } = useStore()
  const place = await choosePlace(pointOf(cLocation) ?? pointOf(city) ?? searchOptions.location).catch(tellWhy)
  if (!place || place.name) return place
  const address = await whileLoading(fetchAddress(place)).catch(() => '')
  return { ...place, address: address || place.address }
}

function tellWhy(error: unknown): undefined {
  if (isRefusal(error)) void showDialog({ title: '请授权获取定位', content: '需要开启移动设备的位置/GPS' })
  else showToast('地图加载失败，请检查网络后重试')
}
