import type { Banner, ContentLink, HomePopup, MustHotel, Notice, ProductLabel, Shortcut } from '@/pages/home/api'
import type { HotelRow } from '@/pages/indexPKG/hotel/api'
import { newsTexts } from './news'
import { look, type PlaceQuery } from './places'
import { articles, labels } from './search'
import { app, page, picture, type PageQuery } from './server'
import { areas, distance, findArea, hotels, notices, pageLink, type Area } from './world'

/** The home tab's content for each area, besides the places that all features share. */

interface AreaQuery {
  areaCode?: string
}

interface Scene {
  /** The wide pictures at the top: subject, name, link. */
  backgrounds: [subject: string, name: string, link: Omit<ContentLink, 'name'>][]
  info: string
}

const scenic = (sourceId: string) => ({ type: 'scenic', sourceId })

const scenes: Record<Area['name'], Scene> = {
  霁城: {
    backgrounds: [
      ['bridge', '霁川古城', scenic('1008')],
      ['town', '古城夜游', { type: 'product', sourceId: '3010' }],
      ['temple', '霁川博物馆', scenic('1012')],
    ],
    info: '霁城是霁川市的府城，明代的城墙还围着半座老城。白天沿染坊巷慢慢走，看蓝布晾满天井；傍晚到江岸，灯一盏一盏亮起来，夜游船从风雨桥下穿过。老城不大，一天刚好：早上一碗社饭，下午博物馆，晚上坐船。城里的公交都到古城南门，停车建议放在府前停车场。',
  },
  云隐: {
    backgrounds: [
      ['ridges', '云隐山', scenic('1001')],
      ['snowfield', '雪见坪滑雪场', scenic('1010')],
      ['ropeway', '云隐山索道', { type: 'marlix_ticket', sourceId: 'YYS-A' }],
    ],
    info: '云隐一年有两百多天看得到云海，秋冬最多。想看日出，请坐七点半的首班索道，或者前一晚住在雾屏镇。山上比山下低八到十度，风也大，带一件防风的外套。',
  },
  鹿溪: {
    backgrounds: [['waterfall', '鹿溪峡谷', scenic('1002')]],
    info: '鹿溪的水从九叠瀑布一路下来，到峡谷口已经温顺。四月到十月可以漂流，其余时候沿栈道走，两个小时正好到茶亭。',
  },
  松泉: {
    backgrounds: [
      ['town', '松泉古镇', scenic('1003')],
      ['tea', '暖水谷温泉', scenic('1009')],
    ],
    info: '松泉有七口老井和一条盐道。古镇东街晚上只许步行，泡完温泉走回客栈，石板路还是暖的。',
  },
  青崖: {
    backgrounds: [['karst', '青崖洞天', scenic('1005')]],
    info: '青崖的地下比地上大。洞里常年十六度，地下河船票分时预约，请按时间到码头。',
  },
  禾岭: {
    backgrounds: [['terraces', '禾岭梯田', scenic('1004')]],
    info: '禾岭的梯田春天是镜子，夏天是绿毯，十月一片金黄。开镰节那天全寨一起吃长桌饭，请提前报名。',
  },
  篁坪: {
    backgrounds: [['bamboo', '篁坪竹海', scenic('1006')]],
    info: '篁坪的竹子有三十多种，听竹镇的茶山就在竹海边上。春天来，可以自己采一篓明前茶。',
  },
  月汀: {
    backgrounds: [
      ['lake', '月汀湖', scenic('1007')],
      ['flowers', '环湖花海', scenic('1007')],
    ],
    info: '月汀湖的绿道一圈二十八公里，全程平路，租车点有五处。北岸看日落最好。',
  },
}

const areaOf = ({ areaCode }: AreaQuery) => findArea(areaCode ?? '') ?? areas[0]!
const sceneOf = (query: AreaQuery) => scenes[areaOf(query).name]!

const shortcuts: Shortcut[] = [
  { name: '门票', icon: picture('icon/ticket-blue.png'), ...pageLink('/pages/scenicPKG/marlixTicket/ticketList') },
  { name: '酒店', icon: picture('icon/hotel-orange.png'), ...pageLink('/pages/hotelPKG/home/main') },
  { name: '美食', icon: picture('icon/food-red.png'), ...pageLink('/pages/indexPKG/foods/main') },
  { name: '路线', icon: picture('icon/route-green.png'), ...pageLink('/pages/playToolsPKG/jpxl/main') },
  { name: '导游', icon: picture('icon/guide-violet.png'), ...pageLink('/pages/guide/main') },
  { name: '慢直播', icon: picture('icon/live-pink.png'), ...pageLink('/pages/scenicPKG/live/main') },
  { name: '交通', icon: picture('icon/bus-teal.png'), ...pageLink('/pages/playToolsPKG/traffic/main') },
  { name: '停车', icon: picture('icon/parking-blue.png'), ...pageLink('/pages/scenicPKG/park/recommend') },
]

/** The six hotels that are nearest to the area. */
const mustHotels = (query: AreaQuery): MustHotel[] =>
  [...hotels]
    .sort((a, b) => distance(a, areaOf(query)) - distance(b, areaOf(query)))
    .slice(0, 6)
    .map((hotel) => ({
      hotelCode: hotel.code,
      hotelGroupCode: hotel.hotelGroupCode,
      descript: hotel.name,
      extraLogo: hotel.coverUrl,
    }))

export default [
  app.post<{ records: Notice[]; total: number }, AreaQuery & PageQuery>('/news-info/queryForPage', ({ params }) =>
    page(
      notices()
        .filter(({ areaCode }) => !params.areaCode || areaCode === params.areaCode)
        .map((notice) => ({ ...notice, name: notice.title, createTime: notice.publishTime })),
      params,
    ),
  ),
  app.post<Banner[], { districtCode: string }>('/districtbackground/queryForList', ({ params }) => {
    const { id, name } = areaOf({ areaCode: params.districtCode })
    return scenes[name]!.backgrounds.map(([subject, title, link], index) => ({
      name: title,
      filePath: picture(`area/${id}-${index + 1}-${subject}.jpg`),
      ...link,
    }))
  }),
  app.post<Shortcut[]>('/home-shortcut/queryForList', () => shortcuts),
  app.post<MustHotel[], AreaQuery>('/mustHotel/queryForAppList', ({ params }) => mustHotels(params)),
  // Returns the same hotels with the fields that the list of an area's hotels shows.
  app.post<{ records: HotelRow[]; total: number }, PlaceQuery & { hotelName?: string }>(
    '/mustHotel/queryForAppPage',
    ({ params: { areaCode, hotelName = '', ...query } }) => {
      const codes = mustHotels({ areaCode }).map(({ hotelCode }) => hotelCode)
      const found = look(hotels, query).filter(({ code, name }) => codes.includes(code) && name.includes(hotelName))
      return page(
        found.map((hotel): HotelRow => ({
          hotelCode: hotel.code,
          hotelGroupCode: hotel.hotelGroupCode,
          descript: hotel.name,
          photo: hotel.coverUrl,
          distance: hotel.distance,
          address: hotel.address,
        })),
        query,
      )
    },
  ),
  // The home tab has a text for each area. The news pages have texts of their own.
  app.post<{ text: string }, AreaQuery & { display: number }>('/VelmoraNews/text/queryForText', ({ params }) => ({
    text: newsTexts[params.display] ?? sceneOf(params).info,
  })),
  app.post<ProductLabel[]>('/bizLabel/queryForAppList', () =>
    labels.map((label) => ({ ...label, relationArticleList: articles[label.id]?.slice(0, 2) })),
  ),
  // Only one area has a popup.
  app.post<HomePopup | null, AreaQuery>('/home-popup/selectOne', ({ params }) =>
    areaOf(params).name === '云隐' ? { popupImg: picture('popup/1-ridges.png'), type: 'scenic', srcId: '1001' } : null,
  ),
]
