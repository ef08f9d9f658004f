import { ref, shallowReactive } from 'vue'
import { usePagedList } from '@/utils/requests/usePagedList'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchTypes, fetchVendorGoods } from './api'
import type { GoodsQuery, TypeNode } from './api'

export const sorts = [
  { name: '销量', key: 'sold' },
  { name: '价格', key: 'price' },
  { name: '评论', key: 'comment' },
] as const
export const filters = [
  { name: '全部' },
  { name: '今日推荐', flag: 'todayRecommend' },
  { name: '新品推荐', flag: 'newRecommend' },
  { name: '热卖推荐', flag: 'isHotRecommend' },
] as const

type Sort = (typeof sorts)[number]
type Filter = (typeof filters)[number]

interface Choice {
  sort: Sort
  direction: GoodsQuery['orderDirection']
  /** The filter that applies. `undefined` at first. */
  filter?: Filter
  /** The latest choice, which is highlighted: either a sort or a filter. */
  marked: Sort | Filter
}

const atFirst = (): Choice => ({ sort: sorts[0], direction: 'desc', filter: undefined, marked: sorts[0] })

/** The vendor's goods by type, with a sort and a filter for recommended ones. */
export function useVendorGoods() {
  const { data: types, error: typesError, load: loadTypes } = useRequest(fetchTypes, { afterRetry: () => showGoods() })
  /** The top-level type that was chosen last. `undefined` once the visitor has chosen a subtype. */
  const top = ref<TypeNode['id']>()
  const typeId = ref<TypeNode['id']>()
  const unfolded = ref<TypeNode['id']>()
  const choice = shallowReactive(atFirst())

  function query() {
    const { sort, direction, filter } = choice
    const flag = filter && 'flag' in filter ? { [filter.flag]: 'T' } : {}
    return { typeId: typeId.value!, orderCondition: sort.key, orderDirection: direction, ...flag }
  }
  const question = () => JSON.stringify(query())

  const goods = usePagedList(({ firstResult, pageSize }) => fetchVendorGoods({ ...query(), firstResult, pageSize }), {
    active: () => typeId.value !== undefined,
  })

  /** Resets the page as if it had just been opened, except for the chosen top-level type. */
  async function begin(): Promise<void> {
    const queryBefore = question()
    Object.assign(choice, atFirst())
    unfolded.value = undefined
    await loadTypes()
    await showGoods(queryBefore)
  }

  async function showGoods(queryBefore?: string): Promise<void> {
    const now = types.value?.find(({ id }) => id === top.value) ?? types.value?.[0]
    if (!now) return
    top.value = now.id
    typeId.value = now.sonType[0]?.id ?? now.id
    // Keep the same list while it reloads: a visitor who returns without a network still has what they saw.
    await (question() === queryBefore ? goods.reload() : goods.restart())
  }

  function chooseTop({ id, sonType }: TypeNode): void {
    top.value = id
    if (sonType.length) {
      unfolded.value = unfolded.value === id ? undefined : id
      return
    }
    typeId.value = id
    void goods.restart()
  }

  function chooseType(id: TypeNode['id']): void {
    top.value = undefined
    typeId.value = id
    void goods.restart()
  }

  /** Each tap reverses the direction, even the first one on another sort. */
  function sortBy(sort: Sort): void {
    Object.assign(choice, { sort, marked: sort, direction: choice.direction === 'desc' ? 'asc' : 'desc' })
    void goods.restart()
  }

  function filterBy(filter: Filter): void {
    if (choice.marked === filter) return
    Object.assign(choice, { filter, marked: filter })
    void goods.restart()
  }

  return { types, typesError, top, typeId, unfolded, choice, goods, begin, chooseTop, chooseType, sortBy, filterBy }
}
