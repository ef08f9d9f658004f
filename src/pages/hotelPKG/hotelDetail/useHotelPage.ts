import { computed, nextTick, shallowRef, watch } from 'vue'
import { onShow, useCovered } from '@/kit/page'
import { useStore } from '@/store'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useRequest } from '@/utils/requests/useRequest'
import type { HotelRecord } from '../records'
import { fetchAddOn, fetchGoodsGroups, fetchHotel, fetchHouse, fetchNear, hotelQuestion } from './api'
import type { HotelQuestion } from './api'
import { fetchHotelScene, readHotelQuery } from './link'

interface HotelOffer {
  /** The hotel with its rooms, or `null` if it has none for these dates. */
  offer: HotelRecord | null
  hotel: HotelRecord | null
}

/** Loads the hotel of a page, its rooms for the stay on the screen, and everything else that the page shows. */
export function useHotelPage(query: Record<string, string>) {
  const store = useStore()
  const { link: given, scene } = readHotelQuery(query)
  const link = shallowRef(given)
  const scanned = useRequest(async () => {
    link.value = { ...link.value, ...(await fetchHotelScene(scene)) }
  })
  if (scene) void scanned.load()

  /** The store's dates. Ignores changes while another page covers this one, as that page may choose its own dates. */
  const stay = shallowRef(store.calendar)
  const covered = useCovered()
  const follow = () => void (covered.value || (stay.value = store.calendar))
  watch([() => store.calendar, covered], follow)

  const code = computed(() => link.value.code || undefined)
  const hotelOffer = useAnswer(
    () => (code.value ? hotelQuestion(link.value, stay.value) : undefined),
    async (question: HotelQuestion): Promise<HotelOffer> => {
      const offer = await fetchHotel(question)
      return { offer, hotel: offer ?? hotel.value ?? (await fetchHouse(question)) }
    },
  )
  /** Stays on the screen while other dates are loading, or if nothing is available for them. */
  const hotel = computed<HotelRecord | undefined>((before) => hotelOffer.data.value?.hotel ?? before)

  const addOn = useAnswer(() => code.value, fetchAddOn)
  const goods = useAnswer(() => code.value, fetchGoodsGroups)
  const near = useAnswer(() => (addOn.data.value ? code.value : undefined), fetchNear)

  function load() {
    if (scanned.error.value) void scanned.load()
    for (const request of [hotelOffer, addOn, goods]) void request.load()
  }
  onShow(async () => {
    // The store replaces a stay that began before today. Other dates load by themselves.
    follow()
    await nextTick()
    if (hotelOffer.loading.value) return
    if (!hotel.value) return load()
    // The rooms may have been booked since, perhaps by this visitor.
    void hotelOffer.load()
  })

  return {
    link,
    stay,
    hotel,
    load,
    loadRooms: hotelOffer.load,
    /** The hotel with its rooms for these dates. `undefined` while they are loading, `null` if there are none. */
    offer: computed(() => hotelOffer.data.value?.offer),
    error: computed(() => hotelOffer.error.value ?? (code.value ? undefined : scanned.error.value)),
    loading: computed(() => hotelOffer.loading.value || scanned.loading.value),
    addOn: addOn.data,
    /** The hotel's pictures are hidden unless the operator has a record of the hotel. */
    hasNoPictures: computed(() => Boolean(addOn.error.value) || (addOn.data.value && !addOn.data.value.hotelId)),
    goods: goods.data,
    near: near.data,
    loadNear: near.load,
  }
}
