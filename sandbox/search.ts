import type { FoundContent, PopularSearch } from '@/pages/indexPKG/globalSearch/api'
import type { RecommendedArticle } from '@/components/cards/recommendedArticles'
import type { BizLabel } from '@/pages/indexPKG/productRecomment/api'
import { guidesFor } from './guides'
import { app, page, picture, type Visitor } from './server'
import {
  areas,
  destination,
  entertainments,
  goods,
  hotels,
  products,
  restaurants,
  scenicAreas,
  shoppingPlaces,
  stores,
  tickets,
  travelAgencies,
} from './world'

const cityOf = (code?: string) => areas.find(({ areaCode }) => areaCode === code)?.fullName ?? destination.fullName

type Findable = FoundContent & { words?: string }

const venues = (src_type: string, words: string, list: typeof shoppingPlaces) =>
  list.map(({ id, name, areaCode }): Findable => ({ src_type, srcId: id, name, city_name: cityOf(areaCode), words }))

/** All content that the search can find, by its name and by further words. Travel guides come last. */
const contents: Findable[] = [
  ...scenicAreas
    .filter(({ status }) => status === 1)
    .map(({ id, name, areaCode, areaTag }) => ({
      src_type: 'scenic',
      srcId: id,
      name,
      subType: name.endsWith('博物馆') ? '02' : '01',
      city_name: cityOf(areaCode),
      words: areaTag.join(),
    })),
  ...hotels.map(({ code, name, areaCode, themes }) => ({
    src_type: 'marlix_hotel',
    srcId: code,
    name,
    city_name: cityOf(areaCode),
    words: `酒店,${themes.join()}`,
  })),
  ...tickets.map(({ productCode, name }) => ({
    src_type: 'marlix_ticket',
    srcId: productCode,
    name,
    city_name: 'none',
    words: '门票',
  })),
  ...products.map(({ id, name, areaCode, labels }) => ({
    src_type: 'product',
    srcId: id,
    name,
    city_name: cityOf(areaCode),
    words: labels.map((label) => label.name).join(),
  })),
  ...stores.map(({ subMchId, name, areaCode }) => ({
    src_type: 'merchant',
    srcId: subMchId,
    name,
    city_name: cityOf(areaCode),
  })),
  ...goods.map(({ goodsId, name }) => ({ src_type: 'marlix_goods', srcId: goodsId, name, city_name: 'none' })),
  ...restaurants.map(({ storeId, storeName, areaCode, typeName }) => ({
    src_type: 'food',
    srcId: storeId,
    name: storeName,
    city_name: cityOf(areaCode),
    words: `美食,${typeName}`,
  })),
  ...venues('entertainment', '娱乐', entertainments),
  ...venues('shopping', '购物', shoppingPlaces),
  ...venues('travel_agency', '旅行社', travelAgencies),
]

const guides = (guest: Visitor | undefined) =>
  guidesFor(guest).map(({ id, name, placeName }): Findable => ({
    src_type: 'strategy',
    srcId: id,
    name: name!,
    city_name: placeName!,
    words: '攻略',
  }))

const popular: PopularSearch[] = [
  { name: '云隐山云海', type: 'scenic', srcId: '1001' },
  { name: '鹿溪漂流', type: 'product', srcId: '3008' },
  { name: '霁川博物馆', type: 'scenic', srcId: '1012', subType: '02' },
  { name: '松泉古镇', type: 'scenic', srcId: '1003' },
  { name: '揽云度假酒店', type: 'marlix_hotel', srcId: 'VH2001' },
  { name: '春茶季', type: 'plexa_wechat', srcId: '7101' },
  { name: '夜游船票', type: 'product', srcId: '3010' },
  { name: '高山绿茶', type: 'product', srcId: '3001' },
]

/** The headings of the operator's recommendations. The home tab shows some of them, too. */
export const labels: BizLabel[] = [
  { id: '8101', name: '当季推荐' },
  { id: '8102', name: '亲子' },
  { id: '8103', name: '带走霁川' },
]

const article = (id: string, name: string, intro: string, view: string): RecommendedArticle => ({
  id,
  name,
  intro,
  image: picture(view),
})

export const articles: Record<string, RecommendedArticle[]> = {
  8101: [
    article(
      '8201',
      '三月上山，喝一杯刚炒好的茶',
      '云隐茶农合作社的开山日，采茶、炒茶、试茶都在一个院子里。',
      'view/51-tea.jpg',
    ),
    article(
      '8202',
      '凌晨四点的揽云台',
      '哪天有云海、几点出发、带什么衣服，守山二十年的老周都告诉您。',
      'view/52-ridges.jpg',
    ),
    article('8203', '把温泉泡成一个下午', '暖水谷的七口汤池各有脾气，从最温和的一口开始。', 'view/53-waterfall.jpg'),
  ],
  8102: [
    article('8204', '梯田里的一粒米', '插秧、碾米、做社饭，两天一夜，孩子会记得米是怎么来的。', 'view/54-terraces.jpg'),
    article('8205', '和地质老师走进溶洞', '石笋一百年长一厘米，这里的最高一根有九米。', 'view/55-karst.jpg'),
  ],
  8103: [article('8206', '老染坊的一块蓝', '板蓝根、石灰和太阳，染一块方巾要等三天。', 'view/56-bridge.jpg')],
}

/** The search over all kinds of content, and the operator's recommendations. */
export default [
  app.post<FoundContent[], { key: string; srcTypeList: string[] }>('/search/searchAll', ({ params, guest }) =>
    [...contents, ...guides(guest)]
      .filter(({ src_type }) => params.srcTypeList.includes(src_type))
      .filter(({ name, words }) => `${name},${words}`.includes(params.key.trim()))
      .slice(0, 30),
  ),
  app.post<{ records: PopularSearch[]; total: number }, { pageSize: number }>(
    '/popular-search/queryForPage',
    ({ params }) => page(popular, params),
  ),

  app.post<BizLabel[]>('/bizLabel/queryForBizLabels', () => labels),
  app.post<RecommendedArticle[], { id: string }>(
    '/bizLabel/queryForArticles',
    ({ params }) => articles[params.id] ?? [],
  ),
]
