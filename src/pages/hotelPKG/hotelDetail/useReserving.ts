import { open } from '@/kit/nav'
import { showToast } from '@/kit/ui'
import { useStore } from '@/store'
import { whileHere } from '@/utils/globalMethods/pages'
import { asPrefetch } from '@/utils/requests/http'
import { useSubmit } from '@/utils/forms/useSubmit'
import { useMemberCheck } from '@/utils/visitor/onShowSignedIn'
import { refreshSession } from '@/utils/visitor/session'
import { checkReservation, firstCheck, isBookable } from '../booking/requests'
import type { StayDays } from '../booking/requests'
import { isOnSale } from '../rates'
import type { HotelRecord, RateProduct, RoomRecord } from '../records'
import { fetchHotel, hotelQuestion } from './api'
import type { HotelLink } from './link'

/** The rate that the visitor has tapped, as it was shown on the screen. */
export interface Choice {
  hotel: HotelRecord
  room: RoomRecord
  rate: RateProduct
  stay: StayDays
}

/** Opens the confirmation page for a rate. If it is no longer available, calls `reload` to show the current rooms. */
export function useReserving(link: () => HotelLink, reload: () => unknown) {
  const store = useStore()
  const { submit } = useSubmit()
  const isMember = useMemberCheck('订房仅对会员开放')
  const hasCard = () => Boolean(store.mxUserInfo.cardListDto?.length)

  const reserve = ({ hotel, room, rate, stay }: Choice) =>
    submit(async () => {
      if (!isOnSale(room, rate)) return showToast('该房间已订完')
      if (!(await isMember())) return
      // A member may have got their first card since they signed in, such as on another phone.
      const isHolder = hasCard() || (await whileHere(refreshSession().then(hasCard)))
      if (isHolder === undefined) return
      if (!isHolder) return showToast('没有获取到会员卡信息，请重新登录后再试')

      const { distributorId, distributorOpenId } = link()
      const { hotelCode, hotelGroupCode } = hotel
      const { startDate, endDate } = stay
      // Prefetch the first request of the confirmation page.
      asPrefetch(() => fetchHotel(hotelQuestion({ code: hotelCode, hotelGroupCode }, stay))).catch(() => {})
      const response = await whileHere(checkReservation(firstCheck(hotel, rate.productCode, stay, distributorId)))
      if (!response) return
      if (!isBookable(response)) {
        void reload()
        return showToast(response.message || '该房间已订完')
      }
      void open('/pages/hotelPKG/order/confirm', {
        hotelCode,
        hotelGroupCode,
        productCode: rate.productCode,
        rmtype: room.mxRoomExtra?.rmtype,
        startDate,
        endDate,
        distributorId,
        distributorOpenId,
      })
    })

  return { reserve }
}
