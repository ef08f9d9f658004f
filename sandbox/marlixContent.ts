import type { RecommendedGoods } from '@/components/cards/records'
import type { PickedPackage, PickedTicket } from '@/components/plexa/content/api'
import type { PackSummary, VendorGoods } from '@/pages/scenicPKG/detail/api'
import { packagePrice, packages, packagesLeft } from './packages/catalogue'
import { features, page, picture, vendor, type PageQuery } from './server'
import { ticketPrice } from './tickets/stock'
import { day, goods, scenicAreas, tickets } from './world'

/** The vendor's tickets, goods and packages as the operator's back end lists them by its own ids. */

export const byIds = <T>(ids: string[], find: (id: string) => T | undefined): T[] =>
  ids.flatMap((id) => {
    const found = find(`${id}`)
    return found ? [found] : []
  })

type ListedGoods = RecommendedGoods & VendorGoods

const goodsByIds = (ids: string[]): ListedGoods[] =>
  byIds(ids, (id) => goods.find((one) => one.id === id)).map((one) => ({
    ...one,
    price: one.price * 100,
    credit: one.credit * 100,
    proposedPrice: one.proposedPrice * 100,
    goodsCity: one.cities.join(),
  }))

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
        realPrice: ticketPrice(ticket, day()),
        pictureUrl: scenicAreas.find(({ id }) => id === ticket.scenicId)?.imageList.join(';'),
      }))
      return { records, total: records.length }
    },
  ),

  features.post<ListedGoods[], { ids: string[] }>('/marlix/goods/queryForList', ({ params }) => goodsByIds(params.ids)),
  features.post<{ records: ListedGoods[]; total: number }, PageQuery & { ids: string[] }>(
    '/marlix/goods/queryForPage',
    ({ params }) => page(goodsByIds(params.ids), params),
  ),

  features.post<{ productCode: string }[], { ids: string[] }>('/marlix/combineGoods/queryForList', ({ params }) =>
    packages.filter(({ id }) => params.ids.includes(id)),
  ),
  vendor.get<(PickedPackage & PackSummary)[], { productCodes: string }>(
    '/api/hotel/queryPackDailyDetailForHomePage.json',
    ({ params }) =>
      packages
        .filter(({ productCode }) => params.productCodes.split(',').includes(productCode))
        .map((one) => ({
          productCode: one.productCode,
          descript: one.descript,
          realPrice: packagePrice(one, day()),
          notMemberPrice: packagePrice(one, day()),
          saleNum: packagesLeft(one, day()),
          pictureList: [picture(one.cover)],
        })),
  ),
]
