import type { GoodsRecord, MiniProgram, PackageRecord, TicketRecord } from '@/pages/distributor/promotion/goods'
import type { CommissionRule } from '@/pages/distributor/promotion/rooms'
import { distributorOf } from './distribution/members'
import { packageTerms, rewardOf } from './distribution/promoted'
import { packages } from './packages/catalogue'
import { picture, vendor, vendorPage, type VendorPageQuery } from './server'
import { soldBefore } from './tickets/records'
import { goodsRecord } from './vendorShop/catalogue'
import { day, findScenicArea, goods, tickets } from './world'

/** The products that distributors can promote, with their commissions. */

interface Wish extends VendorPageQuery {
  orderCondition?: string
  orderBy?: string
}

/** The goods of a hotel, or of all hotels if none is named. Goods for points alone earn nothing and are left out. */
const shopGoods = (hotelCode: string): GoodsRecord[] =>
  goods
    .filter((one) => !hotelCode || hotelCode === '0' || one.hotelCode === hotelCode)
    .map(({ goodsId }) => {
      const { id, name, logo, price, sold, hotelName } = goodsRecord(goodsId)
      return { id, name, logo, price, sold, hotelName, ...rewardOf(goodsId, Number(price)) }
    })
    .filter(({ price }) => Number(price))

const ticketGoods = (): TicketRecord[] =>
  tickets
    .filter(({ price }) => price)
    .map((ticket) => {
      const { productCode, name, price, scenicId } = ticket
      const { name: hotelName, coverUrl, imageList } = findScenicArea(scenicId)!
      return {
        productCode,
        goodsName: name,
        price,
        hotelName,
        soldNum: soldBefore(ticket),
        picture: [coverUrl, ...imageList].join(';'),
        ...rewardOf(productCode, price),
      }
    })

const packageGoods = (): PackageRecord[] =>
  packages.map(({ productCode, descript, price, cover, hotel, perDay }) => ({
    productCode,
    descript,
    hotelName: hotel?.name ?? null,
    ...packageTerms(productCode),
    packProductDto: price ? { minPrice: price, homePage: picture(cover), allSoldNum: perDay * 7 } : null,
  }))

/**
 * Sorts a list by the requested order: the most sold, the highest commission, or the newest first. In the lists above,
 * the newest come last.
 */
function ordered<T extends object>(list: T[], order: string): T[] {
  const key = /sold/.test(order) ? /sold/i : /commissions/.test(order) ? /^memberCommissions/ : undefined
  if (!key) return list.reverse()
  const value = (one: T) => Number(Object.entries(one).find(([name]) => key.test(name))?.[1])
  return list.sort((a, b) => value(b) - value(a))
}

/** Some hotels have rules of their own, some have none. All others have the usual one. */
const rules: Record<string, CommissionRule[]> = {
  VH2001: [
    {
      type: 'RATIO_ALL',
      cmsRatio: 8,
      cmsRatioDetail: 80,
      floorsNight: 2,
      dateRange: JSON.stringify([{ beginDate: `${day().slice(0, 4)}-10-01`, endDate: `${day().slice(0, 4)}-10-07` }]),
    },
    { type: 'MEMBER_FIRST_REWARD', cmsRatio: 20, cmsRatioDetail: 100, floorsNight: 0, dateRange: null },
  ],
  VH2002: [{ type: 'QUOTA_RNS', cmsRatio: 30, cmsRatioDetail: 100, floorsNight: null, dateRange: '' }],
  VH2003: [],
}
const usualRules: CommissionRule[] = [{ type: 'ADVANCE_ALL', cmsRatio: 6, cmsRatioDetail: 100, dateRange: '待定' }]

export default [
  vendor.get<{ datas: GoodsRecord[]; totalRows: number }, Wish & { name: string; hotelCode: string }>(
    '/api/distribution/getGoodsListByOrderCondition.json',
    ({ params }) => {
      const { orderCondition = '', name, hotelCode } = params
      const found = shopGoods(hotelCode).filter((one) => one.name?.includes(name))
      return vendorPage(ordered(found, orderCondition), params)
    },
  ),
  /** The response has no total. */
  vendor.post<{ shopTicketList: TicketRecord[]; total: null }, Wish & { goodsName: string }>(
    '/api/hotel/pageTicketList.json',
    ({ params }) => {
      const found = ticketGoods().filter(({ goodsName }) => goodsName?.includes(params.goodsName))
      return { shopTicketList: vendorPage(ordered(found, params.orderBy ?? ''), params).datas, total: null }
    },
  ),
  vendor.get<PackageRecord[]>('/api/distribution/findCombinationProductCommissionsList.json', packageGoods),
  vendor.post<MiniProgram[]>('/api/distribution/queryWechatMiniBindOpenList', () => [
    { uuid: 'm1', appid: 'wx00000000000000a1', appidName: 'Velmora旅游' },
    { uuid: 'm2', appid: 'wx00000000000000a2', appidName: 'Velmora酒店' },
  ]),
  vendor.get<CommissionRule[], { hotelCode: string; hotelGroupCode: string; distributorId: string }>(
    '/api/distribution/findCmsRule',
    ({ params }) => {
      distributorOf(params)
      return params.hotelGroupCode ? (rules[params.hotelCode] ?? usualRules) : []
    },
  ),
]
