import { settings } from '@/settings'
import { useStore } from '@/store'
import { config, mxGet } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'

/** The vendor's goods for points and offers for members. The operator composes both on a page of the vendor's. */

export interface MemberGoods {
  id: string | number
  logo?: string | null
  name: string
  /** In yuan, for the member's card. `credit` is in points. */
  price?: number | string | null
  credit?: number | string | null
}

export interface Block {
  type?: string | null
  goodIds?: (string | number)[] | null
  /** Goods and other offers, each with the service that has its details. */
  items?: ({ id?: string | number; sourceType?: string; goodsId?: string | number } | null)[] | null
}

/** A page comes as a JSON string, whose `show` is a JSON string too. */
function readBlocks(info: unknown): Block[] {
  try {
    const { show } = JSON.parse(textOf(info)) as { show?: unknown }
    return listOf((JSON.parse(textOf(show)) as { value?: Block[] | null }).value)
  } catch {
    return []
  }
}

/** Loads the content of the page, from top to bottom. */
export async function fetchMemberPage(): Promise<Block[]> {
  const response = await mxGet<{ info?: string | null } | null>('/api/shop/aggregatePage.json', {
    id: settings.MEMBER_PAGE_ID,
  })
  return readBlocks(response?.info)
}

/** Loads the ids of the goods, block by block, in the operator's order. */
export async function fetchGoodsBlocks(): Promise<string[][]> {
  return (await fetchMemberPage())
    .filter(({ type }) => type === 'goodList')
    .map(({ goodIds }) => listOf(goodIds).map(String))
}

/** Loads goods in the order of their ids; others come after them. */
export async function fetchMemberGoods(ids: readonly string[]): Promise<MemberGoods[]> {
  if (!ids.length) return []
  const { cardLevel } = useStore().mxUserInfo
  const { hotelGroupCode } = config
  const response = await mxGet<MemberGoods[] | null>('/api/shop/shopGoodsTemplate.json', {
    goodsIds: ids.join(),
    hotelGroupCode,
    channel: 'WECHAT',
    cardLevel,
  })
  const place = ({ id }: MemberGoods) => (ids.includes(`${id}`) ? ids.indexOf(`${id}`) : ids.length)
  return listOf(response).sort((a, b) => place(a) - place(b))
}
