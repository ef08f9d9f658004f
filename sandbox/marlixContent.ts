import type { RecommendedGoods } from '@/components/cards/records'
import type { PickedPackage, PickedTicket } from '@/components/plexa/content/api'
import type { PackSummary, VendorGoods } from '@/pages/scenicPKG/detail/api'
import { features, picture, vendor } from './server'
import { goods, scenicAreas, tickets } from './world'

/** The vendor's tickets, goods and packages as the operator's back end lists them by its own ids. */

export const byIds = <T>(ids: string[], find: (id: string) => T | undefined): T[] =>
  ids.flatMap((id) => {
    const found = find(`${id}`)
    return found ? [found] : []
  })

const packages = [
  {
    id: '7901',
    productCode: 'PACK-YYS2',
    descript: '云隐山两日茶旅：门票 + 山景房一晚 + 采茶',
    price: 699,
    cover: 'view/41-tea.jpg',
  },
  {
    id: '7902',
    productCode: 'PACK-SQ1',
    descript: '松泉泡汤一日：温泉 + 古镇晚餐',
    price: 268,
    cover: 'view/42-town.jpg',
  },
  {
    id: '7903',
    productCode: 'PACK-LX1',
    descript: '鹿溪漂流一日：门票 + 漂流 + 接送',
    price: 238,
    cover: 'view/43-waterfall.jpg',
  },
  {
    id: '7904',
    productCode: 'PACK-YYS3',
    descript: '云隐山观星露营：门票 + 草甸帐篷一晚',
    price: 459,
    cover: 'view/44-balloons.jpg',
    soldOut: true,
  },
]

export default [
  features.post<{ records: PickedTicket[]; total: number }, { ids?: string[]; scenicCode?: string }>(
    '/marlix/ticket/queryForPage',
    ({ params }) => {
      const listed = tickets.filter(
        ({ id, scenicCode }) =>
          (!params.ids || params.ids.includes(id)) && (!params.scenicCode || params.scenicCode === scenicCode),
      )
      const records = listed.map((ticket) => ({
        ...ticket,
        realPrice: ticket.price,
        pictureUrl: scenicAreas.find(({ id }) => id === ticket.scenicId)?.imageList.join(';'),
      }))
      return { records, total: records.length }
    },
  ),

  features.post<(RecommendedGoods & VendorGoods)[], { ids: string[] }>('/marlix/goods/queryForList', ({ params }) =>
    byIds(params.ids, (id) => goods.find((one) => one.id === id)).map((one) => ({
      ...one,
      price: one.price * 100,
      credit: one.credit * 100,
      proposedPrice: one.proposedPrice * 100,
      goodsCity: one.cities.join(),
    })),
  ),

  features.post<{ productCode: string }[], { ids: string[] }>('/marlix/combineGoods/queryForList', ({ params }) =>
    packages.filter(({ id }) => params.ids.includes(id)),
  ),
  vendor.get<(PickedPackage & PackSummary)[], { productCodes: string }>(
    '/api/hotel/queryPackDailyDetailForHomePage.json',
    ({ params }) =>
      packages
        .filter(({ productCode }) => params.productCodes.split(',').includes(productCode))
        .map(({ productCode, descript, price, cover, soldOut }) => ({
          productCode,
          descript,
          realPrice: price,
          notMemberPrice: price,
          saleNum: soldOut ? 0 : 20,
          pictureList: [picture(cover)],
        })),
  ),
]
