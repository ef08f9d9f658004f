import type { Subject } from './pictures/scenery'
import { app, page, picture, type PageQuery } from './server'
import { day, pageLink, stores } from './world'

/** A picture with a link. If no area, scenic area or store is named, it shows in all of them. */
interface Banner {
  id: string
  /** The place on a page. Queries send some of these codes as numbers, some as strings. */
  positionType: string
  name: string
  label?: string
  filePath: string
  /** A link record for the content router. */
  type: string
  sourceId: string
  areaCode?: string
  scenicId?: string
  merchantId?: string
  /** When a flash sale begins. */
  dateProp1?: string
}

type Link = { type: string; sourceId: string }
const scenic = (sourceId: string): Link => ({ type: 'scenic', sourceId })
const ticket = (sourceId: string): Link => ({ type: 'marlix_ticket', sourceId })
const hotel = (sourceId: string): Link => ({ type: 'marlix_hotel', sourceId })
const product = (sourceId: string): Link => ({ type: 'product', sourceId })
const flashSale = (id: string): Link => pageLink(`/pages/shopPKG/marlix/flash?id=${id}`)

/** The pages with these positions write the banner's name on the picture themselves. */
const named = ['19', '20', '21']
/** The cards of the self-drive guide have the name in the picture. */
const wordsOn = (positionType: string, name: string) => (/^(3[6-9]|40)$/.test(positionType) ? `-${name}` : '')
/** The positions that need pictures of another shape: flat, half as wide, or tall. */
const shapes: Partial<Record<string, string>> = {
  '01': 'strip-',
  30: 'strip-',
  16: 'half-',
  33: 'half-',
  34: 'half-',
  '04': 'tall-',
  '041': 'tall-',
}

/** A new feature adds the positions of its pages here: position, name, what the picture shows, link. */
export const banners = (): Banner[] =>
  (
    [
      // Home tab: wide ones in the middle, and the pair above them.
      ['01', '云隐山云海季', 'ridges', scenic('1001')],
      ['01', '禾岭梯田开镰节', 'terraces', scenic('1004')],
      ['01', '古城夜游船票', 'town', product('3010')],
      ['33', '预约入园', 'flowers', pageLink('/pages/appointment/main')],
      ['34', '精品路线', 'bamboo', pageLink('/pages/playToolsPKG/jpxl/main')],
      // Hotel home: two at the top, three in the middle, and the strip between them.
      ['29', '住在云边', 'pillars', hotel('VH2001')],
      ['29', '江岸灯火里的一晚', 'town', hotel('VH2002')],
      ['19', '温泉民宿', 'ridges', hotel('VH2004'), { label: '私汤' }],
      ['20', '溪谷木屋', 'bridge', hotel('VH2006'), { label: '亲子' }],
      ['21', '湖畔骑行', 'lake', hotel('VH2009')],
      ['30', '连住两晚送早餐', 'bamboo', hotel('VH2008')],
      // Shop home: big ones, and activities below them. 041 and 051 are for the scenic areas' own shops.
      ['04', '春茶上新', 'tea', product('3001')],
      ['04', '非遗伴手礼', 'bridge', product('3006')],
      ['05', '限时抢购', 'flowers', flashSale('7001'), { dateProp1: `${day()} 00:00:00` }],
      ['05', '研学营地', 'terraces', product('3011')],
      ['16', '山货节', 'bamboo', product('3005')],
      ['16', '头采明前茶', 'tea', product('3019'), { dateProp1: `${day(1)} 10:00:00` }],
      ['041', '把云隐山带回家', 'tea', product('3002')],
      ['041', '竹编手艺人的一天', 'bamboo', product('3006')],
      ['051', '山货到家', 'terraces', product('3001')],
      ['051', '漂流体验券', 'karst', product('3008')],
      // Scenic detail page.
      ['31', '揽云度假酒店', 'pillars', hotel('VH2001'), { scenicId: '1001' }],
      ['31', '入园即享漂流优惠', 'karst', product('3008'), { scenicId: '1002' }],
      ['31', '温泉晚场票', 'snowfield', ticket('NSWQ-A')],
      // Food map, guides, activities, regional style.
      ['02', '一碗社饭', 'town', scenic('1008')],
      ['27', '三天两夜，从云海到灯火', 'ridges', scenic('1001')],
      ['32', '长桌饭报名中', 'terraces', scenic('1004')],
      ['28', '松泉老街的手艺人', 'bridge', scenic('1003')],
      // Self-drive guide: one card each.
      ['36', '附近玩乐', 'ridges', pageLink('/pages/playToolsPKG/around/main')],
      ['37', '停车缴费', 'temple', pageLink('/pages/scenicPKG/park/recommend')],
      ['38', '交通服务', 'ropeway', pageLink('/pages/playToolsPKG/trip/main')],
      ['39', '旅游巴士', 'lake', pageLink('/pages/shopPKG/tourBus/main')],
      ['40', '自驾路线', 'flowers', pageLink('/pages/playToolsPKG/jpxl/main')],
      // Stores and study-tour institutions.
      ...stores.map(({ subMchId, name }) => ['06', name, 'tea', product('3001'), { merchantId: subMchId }] as const),
      // News of the brand on the home tab, too.
      ['01', 'Velmora新鲜事', 'lake', pageLink('/pages/playToolsPKG/vmInfoDetail/main?id=6102')],
    ] as [string, string, Subject, Link, Partial<Banner>?][]
  ).map(([positionType, name, view, link, more], index) => ({
    id: `${8001 + index}`,
    positionType,
    name,
    filePath: picture(
      named.includes(positionType)
        ? `view/${8001 + index}-${view}.jpg`
        : `banner/${shapes[positionType] ?? ''}${positionType}-${8001 + index}-${view}${wordsOn(positionType, name)}.jpg`,
    ),
    ...link,
    ...more,
  }))

interface BannerQuery extends PageQuery {
  positionType?: string | number
  positionTypeList?: (string | number)[]
  areaCode?: string
  scenicId?: string
  merchantId?: string
}

export default [
  app.post<{ records: Banner[]; total: number }, BannerQuery>('/banner/queryForPage', ({ params }) => {
    const positions = params.positionType ? [params.positionType] : (params.positionTypeList ?? [])
    const found = banners().filter(
      (one) =>
        positions.some((position) => `${position}` === one.positionType) &&
        (['areaCode', 'scenicId', 'merchantId'] as const).every((key) => !one[key] || one[key] === `${params[key]}`),
    )
    return page(found, params)
  }),
]
