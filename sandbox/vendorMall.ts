/*
 * Serves two lists built from the same `goods`: one by label, with amounts in hundredths, and one
 * by type, with the prices as `goodsRecord` gives them. The first filters by a label's ids and a
 * name, then pages the result. The second goes through `isOfType`, `listed`, the recommendation
 * flags and sorting before it is cut to a page.
 */
import type { LabelGoods, MallLabel } from '@/pages/indexPKG/culture/mall'
import type { GoodsQuery, GoodsType, VendorGoods } from '@/pages/indexPKG/good/api'
import type { PageQuery } from './server'
import { features, page, vendor } from './server'
import { goodsRecord } from './vendorShop/catalogue'
import { day, goods, moment } from './world'

/** The lists of the vendor's goods: the operator's selection, and the vendor's own list. */

const labels: (MallLabel & { goodsIds: string[] })[] = [
  { id: '1', name: '霁川风物', goodsIds: ['84004', '84006', '84008'] },
  { id: '2', name: '酒店同款', goodsIds: ['84005', '84006'] },
  { id: '3', name: '礼遇券', goodsIds: ['84001', '84002', '84003', '84007'] },
  { id: '4', name: '节令上新', goodsIds: [] },
]

/**
 * Rounds because the product can be slightly off: 19.9 * 100 is 1989.9999999999998, and 1990 is
 * sent. A missing amount becomes 0.
 */
const inHundredths = (amount: unknown) => Math.round(Number(amount ?? 0) * 100)

const types: GoodsType[] = [
  { id: '10', parentId: '', typeName: '酒店精选' },
  { id: '13', parentId: '', typeName: '积分好礼' },
  { id: '11', parentId: '10', typeName: '餐饮体验' },
  { id: '12', parentId: '10', typeName: '伴手礼' },
]

/**
 * Type 13 ignores the goods' own type and collects those with a positive `credit`, so such goods
 * can appear under two types. Other ids need an exact match; parents aren't considered.
 */
const isOfType = ({ typeId, credit }: ReturnType<typeof goodsRecord>, id: string) =>
  id === '13' ? Number(credit) > 0 : `${typeId}` === id

/**
 * The flags follow the position in the list after filtering by type, not the goods themselves.
 * Position 0 is recommended today, position 1 is new and has a presale period, and position 2 has
 * none of these.
 */
function listed({ goodsId, intro }: (typeof goods)[number], index: number): VendorGoods & { typeId: string } {
  const { id, logo, name, price, proposedPrice, credit, sold, stock, hotelName, typeId } = goodsRecord(goodsId)
  return {
    id,
    logo,
    name,
    secondTitle: intro,
    price: price!,
    proposedPrice,
    credit,
    sold,
    stock,
    hotelName,
    typeId: `${typeId}`,
    isIndex: index % 4 ? 'N,Y' : 'Y,N',
    posterPic: '',
    todayRecommend: index % 3 ? 'F' : 'T',
    newRecommend: index % 3 === 1 ? 'T' : 'F',
    isHotRecommend: 'F',
    ...(index % 2 && { preStartTime: moment(-10, '08:00:00'), preEndTime: `${day(30)} 23:59:59` }),
  }
}

export default [
  features.post<{ records: MallLabel[] }>('/marlix/mallLabel/queryForAppPage', () => ({
    records: labels.map(({ id, name }) => ({ id, name })),
  })),
  features.post<{ records: LabelGoods[]; total: number }, PageQuery & { labelId: string; goodsName: string }>(
    '/marlix/mallLabel/queryForLabelGoodsPage',
    ({ params }) => {
      const ids = labels.find(({ id }) => `${id}` === `${params.labelId}`)?.goodsIds ?? []
      const found = goods
        .filter(({ goodsId, name }) => ids.includes(goodsId) && name.includes(params.goodsName))
        .map(({ goodsId, logo, name, intro, price, proposedPrice, credit }) => ({
          goodsId,
          logo,
          name,
          secondTitle: intro,
          price: inHundredths(price),
          credit: inHundredths(credit),
          proposedPrice: inHundredths(proposedPrice),
        }))
      return page(found, params)
    },
  ),

  vendor.get<GoodsType[]>('/api/shop/listGoodsType.json', () => types),
  vendor.get<{ datas: VendorGoods[]; totalRows: number }, GoodsQuery>('/api/shop/listGoods.json', ({ params }) => {
    const { typeId, orderCondition, orderDirection, firstResult, pageSize } = params
    const flags = (['todayRecommend', 'newRecommend', 'isHotRecommend'] as const).filter((flag) => params[flag])
    // Anything but 'price' sorts by sales, and anything but 'asc' sorts downwards, so the
    // bestsellers come first by default.
    const field = orderCondition === 'price' ? 'price' : 'sold'
    const turn = orderDirection === 'asc' ? 1 : -1
    // `listed` has to run before the flags are checked, as it sets them, and goods must meet all
    // the flags asked for. The total counts the matches before the page is cut out.
    const found = goods
      .filter(({ goodsId }) => isOfType(goodsRecord(goodsId), `${typeId}`))
      .map(listed)
      .filter((one) => flags.every((flag) => one[flag] === 'T'))
      .sort((a, b) => (Number(a[field]) - Number(b[field])) * turn)
    return { datas: found.slice(firstResult, firstResult + pageSize), totalRows: found.length }
  }),
]
