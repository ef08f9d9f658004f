import { computed, watch } from 'vue'
import { useStore } from '@/store'
import { destinationDate } from '@/utils/dates'
import { config, mxGet } from '@/utils/marlix/client'
import { listOf } from '@/utils/requests/oddAnswers'
import { useRequest } from '@/utils/requests/useRequest'
import { useVendorClock } from '../clock'
import type { FlashEntry, FlashSlot } from '../records'
import { slotState } from './slot'

const { appid, hotelCode } = config
const channel = 'WECHAT'

const fetchSlots = async (id: string): Promise<FlashSlot[]> =>
  listOf(
    await mxGet<FlashSlot[] | null>('/api/shop/secondRushTimeSlot.json', {
      id,
      appid,
      hotelCode,
      channel,
      equipment: 'equipment',
      shopChannel: 'flash',
    }),
  )

const fetchEntries = async ({ id, startTimeLong }: FlashSlot): Promise<FlashEntry[]> =>
  listOf(
    await mxGet<FlashEntry[] | null>('/api/shop/secondRushTimeSlotGoods', {
      id,
      appid,
      channel,
      openid: useStore().userInfo.openId,
      flashDay: destinationDate(Number(startTimeLong) || undefined),
    }),
  )

/** How long the vendor may take to begin or end a slot that is due. */
const GRACE_MS = 5000

/** Loads the current or next slot of a flash sale, and its goods. Reloads both when the slot begins or ends. */
export function useFlashSale(id: string) {
  const { data, error, loading, load } = useRequest(async () => {
    const [slot] = id ? await fetchSlots(id) : []
    return { slot, goods: slot ? await fetchEntries(slot) : [] }
  })
  const slot = computed(() => data.value?.slot)
  const now = useVendorClock(() => slot.value?.nowTimeLong)
  const state = computed(() => slot.value && slotState(slot.value, now.value))
  watch(
    () => Math.floor((state.value?.late ?? -1) / GRACE_MS),
    // On a weak signal, a response may take longer than a turn: another request would discard it.
    (turn) => turn >= 0 && !loading.value && void load(),
  )
  return { slot, goods: computed(() => data.value?.goods ?? []), state, now, error, loading, load }
}
