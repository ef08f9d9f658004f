import { getStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { getPosterInfo } from '@/utils/links/miniProgramCode'
import { config, mxGet } from '@/utils/marlix/client'
import { getDistribution } from '@/utils/marlix/member'
import { listOf, partsOf } from '@/utils/requests/oddAnswers'

/** The goods of the vendor's shop, sorted by type. */

const { hotelGroupCode, hotelCode, equipment, appid } = config

export interface GoodsType {
  id: string | number
  /** Empty for a top-level type. */
  parentId?: string | number | null
  typeName: string
}

export interface TypeNode extends GoodsType {
  sonType: GoodsType[]
}

/** Loads the types in two levels, in the vendor's order. */
export async function fetchTypes(): Promise<TypeNode[]> {
  const types = listOf(
    await mxGet<GoodsType[] | null>('/api/shop/listGoodsType.json', {
      hotelGroupCode,
      appid,
      isShow: 'T',
      hotelCode: '',
    }),
  )
  return types
    .filter(({ parentId }) => !parentId)
    .map((top) => ({ ...top, sonType: types.filter(({ parentId }) => `${parentId}` === `${top.id}`) }))
}

type Flag = 'T' | 'F' | null

/** Money in yuan. */
export interface VendorGoods {
  id: string | number
  logo?: string | null
  name: string
  secondTitle?: string | null
  price: number | string
  proposedPrice?: number | string | null
  credit?: number | string | null
  sold?: number | string | null
  stock?: number | string | null
  hotelName?: string | null
  /** "Y,N": whether the goods are recommended in the list of all hotels, and in the list of a single one. */
  isIndex?: string | null
  todayRecommend?: Flag
  newRecommend?: Flag
  isHotRecommend?: Flag
  posterPic?: string | null
  preStartTime?: string | null
  preEndTime?: string | null
}

/** This list covers all hotels, so the first flag counts. */
export const isRecommended = ({ isIndex }: VendorGoods): boolean => partsOf(isIndex)[0] === 'Y'

export interface GoodsQuery {
  typeId: string | number
  orderCondition: 'sold' | 'price' | 'comment'
  orderDirection: 'desc' | 'asc'
  todayRecommend?: 'T'
  newRecommend?: 'T'
  isHotRecommend?: 'T'
  firstResult: number
  pageSize: number
}

export function fetchVendorGoods(query: GoodsQuery) {
  const { mxUserInfo, mxMemberCardInfo } = useStore()
  return mxGet<{ datas?: VendorGoods[] | null; totalRows?: number }>('/api/shop/listGoods.json', {
    hotelGroupCode,
    hotelCode,
    equipment,
    appid,
    cardLevel: (mxUserInfo.memberId && mxMemberCardInfo.cardLevel) || undefined,
    // The level of the member's company.
    cardCode: getStorage<string>('levelCode') || undefined,
    name: '',
    ...query,
  })
}

export const GOODS_PAGE = '/pages/shopPKG/marlix/detail'

/** Goods with several specifications have several prices. */
export const hasSpecifications = async (goodsId: string | number): Promise<boolean> =>
  listOf(
    (await mxGet<{ skuItem?: unknown[] | null } | null>('/api/shop/goodsSku.json', { hotelGroupCode, goodsId }))
      ?.skuItem,
  ).length > 0

/**
 * Loads the URL of a code that opens the goods in the operator's mini program. What buyers who scan it purchase is
 * credited to the visitor.
 */
export async function fetchGoodsCode(id: string | number): Promise<string | undefined> {
  const distributor = await getDistribution()
  const { userInfo, mxUserInfo } = useStore()
  const param = {
    id,
    distributorOpenId: distributor?.openid,
    distributorId: distributor?.id,
    shareOpenId: userInfo.openId,
    distributorMemberId: mxUserInfo.memberId,
  }
  return getPosterInfo({ page: GOODS_PAGE.slice(1), param: JSON.stringify(param), is_hyaline: true })
}
