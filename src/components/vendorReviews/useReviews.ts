import { computed, shallowRef } from 'vue'
import { useStore } from '@/store'
import { usePagedList } from '@/utils/requests/usePagedList'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchGoodsTypes, fetchReviews, fetchScore } from './api'
import type { GoodsType } from './api'

/** All reviews of one thing, with their mean score and a filter by kind. */
export function useReviews(query: Record<string, string>) {
  const { commentSrc = 'TICKET', goodsId = '', hotelCode = '', showFilter } = query
  const reviewed = { commentSrc, goodsId, ...(hotelCode && { hotelCode }) }

  /** Room reviews are public. For everything else, members see what the vendor keeps for them. */
  function reader() {
    const given = query.memberId === 'undefined' ? '' : query.memberId
    const memberId = commentSrc === 'ROOM' ? '' : useStore().mxUserInfo.memberId || given
    return memberId ? { memberId } : { memberId: '', isVisitor: 'T' }
  }

  const type = shallowRef<GoodsType>()
  const reviews = usePagedList(
    ({ firstResult, pageSize }) => {
      const { goodsType = '', goodsTypeName = '' } = type.value ?? {}
      return fetchReviews({
        ...reviewed,
        ...reader(),
        firstResult,
        pageSize,
        goodsType,
        goodsTypeName,
        groupCategory: '',
      })
    },
    { pageSize: 15 },
  )
  void reviews.restart()

  function choose(chosen?: GoodsType) {
    type.value = chosen
    void reviews.restart()
  }

  const score = useRequest(() => fetchScore(reviewed))
  void score.load()
  /** 5 until there is a score. */
  const commentScore = computed(() => score.data.value ?? 5)

  const goodsTypes = useRequest(() => fetchGoodsTypes(hotelCode))
  if (showFilter === 'T') void goodsTypes.load()

  return { reviews, commentScore, goodsTypes: goodsTypes.data, type, choose }
}
