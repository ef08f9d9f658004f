import type { Strategy } from '@/components/cards/strategies'
import type { RelatedGroup, StrategyClass, StrategyDetail } from '@/pages/indexPKG/strategy/api'
import { countMarks, isMarked } from './collection'
import { html } from './reading/html'
import { app, page, picture, type PageQuery, type Visitor } from './server'
import { findArea, findScenicArea, visitors, type Area } from './world'

/** The travel guides that visitors have written. 9515 is no longer shown. */
const guides: [title: string, area: Area['name'], likes: number, opening: string][] = [
  ['两天一夜，把古城走成自己的', '霁城', 1286, '第一天不看地图，第二天再看。'],
  ['住在江边的第一个早晨', '霁城', 972, '六点半，船家在楼下洗菜，水声比闹钟管用。'],
  ['老城里的十二碗早饭', '霁城', 864, '从府前街走到染坊巷，十二家，一家一碗，走完正好中午。'],
  ['下雨天的博物馆', '霁城', 431, '雨天人少，三楼的傩面厅可以一个人待很久。'],
  ['带爸妈坐夜游船', '霁城', 388, '选二十点那班，坐左舷，上船前先去趟洗手间。'],
  ['染坊巷：一块蓝布的三天', '霁城', 256, '第一天扎，第二天染，第三天等太阳。'],
  ['古城拍照机位，一个不少', '霁城', 173, '风雨桥东头第三根柱子，日落前二十分钟。'],
  ['云海不等人：我的四次日出', '云隐', 2104, '前三次都是雾，第四次我哭了。'],
  ['雪见坪，孩子第一次滑雪', '云隐', 765, '六岁，摔了十一次，第二天还要来。'],
  ['鹿溪漂流，湿透也值得', '鹿溪', 912, '手机交给岸上的人，衣服多带一套。'],
  ['松泉七口井', '松泉', 640, '每口井的水味道不一样，老人喝一口就知道是哪条街。'],
  ['溶洞里的十六度', '青崖', 533, '外面三十五度的时候，洞口排队的人都在笑。'],
  ['禾岭的秋天是金色的', '禾岭', 1480, '十月第一周去，晚一周就只剩稻茬。'],
  ['竹海听风两日', '篁坪', 407, '第一晚睡不着，太安静。'],
  ['环月汀湖骑行二十八公里', '月汀', 699, '逆时针骑，风在背后。'],
]
/** The code for this kind of content in likes and collections. */
const GUIDE = 1

const all = (guest: Visitor | undefined) =>
  guides.map(([name, areaName, likes], index): Strategy & { areaCode: string } => {
    const id = `${9500 + index}`
    const author = visitors()[(index * 3) % 10]!
    const { areaCode, fullName } = findArea(areaName)!
    return {
      id,
      name,
      areaCode,
      placeName: fullName,
      indexImg: [picture(`note/${id}.jpg`)],
      applyUserAvatar: author.avatar,
      applyUserName: author.nick,
      liked: isMarked('like', guest, GUIDE, id),
      thumbsUpNum: likes + countMarks('like', GUIDE, id),
    }
  })

/** The travel guides for an area, or for all of them. The most liked come first. */
export const guidesFor = (guest: Visitor | undefined, area?: string | null): Strategy[] =>
  all(guest)
    .filter(({ areaCode }) => !area || areaCode === area)
    .sort((a, b) => (b.thumbsUpNum ?? 0) - (a.thumbsUpNum ?? 0))

/** 9500 has more pictures than the carousel has dots, and 9503 was put together from widgets. */
function detailOf(guest: Visitor | undefined, id: string): StrategyDetail | null {
  const guide = all(guest).find((one) => one.id === id)
  if (!guide) return id === '9515' ? { id, name: '去年的雪季攻略', status: 0 } : null
  const count = id === '9500' ? 12 : id === '9501' ? 1 : 4
  const views = Array.from({ length: count }, (_, index) => `note/${id}${index ? `-${index}` : ''}.jpg`)
  return {
    ...guide,
    status: 1,
    plexa: id === '9503',
    plexaId: id === '9503' ? '7301' : null,
    places: [{ placeCode: guide.areaCode }],
    img: views.map(picture),
    detailProfile: html(
      guides[Number(id) - 9500]![3],
      '# 怎么走',
      '早到半小时，比任何攻略都有用。停车场九点以后就满了，坐公交到南门最省心。',
      views[1] ?? views[0]!,
      '# 花了多少',
      '两个人两天，住宿三百二，吃饭二百六，门票一百四，没有买纪念品。',
      '# 下次会改的',
      '少去一个地方，多坐一会儿。',
    ),
    collected: isMarked('collect', guest, GUIDE, id),
    collectionNum: Math.round(guide.thumbsUpNum! / 7) + countMarks('collect', GUIDE, id),
  }
}

const related: Record<string, RelatedGroup[]> = {
  // Includes kinds that the app doesn't know.
  9500: [
    { resourceType: 3, resourceIds: ['7001', '7002', '7003'] },
    { resourceType: 0, resourceIds: ['1008', '1012'] },
    { resourceType: 1, resourceIds: ['2002'] },
    { resourceType: 8, resourceIds: ['4001', '4002'] },
    { resourceType: 7, resourceIds: ['4003'] },
    { resourceType: 5, resourceIds: ['6001', '6002'] },
    { resourceType: 6, resourceIds: ['6102', '6101'] },
    { resourceType: 99, resourceIds: ['1'] },
  ],
  9502: [{ resourceType: 3, resourceIds: ['7002'] }],
}

const classes: (StrategyClass & { guides: string[] })[] = [
  { id: '9601', name: '带娃出门', img: picture('icon/flag-green.png'), guides: ['9504', '9508', '9509'] },
  { id: '9602', name: '吃在霁川', img: picture('icon/food-red.png'), guides: ['9502'] },
  { id: '9603', name: '摄影机位', img: picture('icon/camera-teal.png'), guides: ['9506', '9507', '9512'] },
]

interface Listed {
  records: Strategy[]
  total: number
}
interface GuideQuery extends PageQuery {
  placeId?: string
  areaCode?: string | null
  scenicId?: string
  excludeIds?: string[]
}

export default [
  app.post<Listed, GuideQuery>('/strategy/queryForPage', ({ params, guest }) => {
    const { placeId, areaCode, scenicId, excludeIds } = params
    const area = scenicId ? findScenicArea(scenicId)?.areaCode : placeId || areaCode
    return page(
      guidesFor(guest, area).filter(({ id }) => !excludeIds?.includes(id)),
      params,
    )
  }),
  app.post<Strategy[], { name?: string }>('/strategy/queryForList', ({ params, guest }) =>
    guidesFor(guest).filter(({ name }) => name!.includes(params.name?.trim() ?? '')),
  ),
  app.post<StrategyDetail | null, { id: string }>('/strategy/queryForDetail', ({ params, guest }) =>
    detailOf(guest, `${params.id}`),
  ),
  app.post<StrategyClass[], { pageSize?: number }>('/strategy-classify/queryForList', ({ params }) =>
    classes.slice(0, params.pageSize).map(({ id, name, img }) => ({ id, name, img })),
  ),
  app.post<Listed, PageQuery & { classId: string }>('/strategy-classify/queryForPage', ({ params, guest }) => {
    const ids = classes.find(({ id }) => id === `${params.classId}`)?.guides ?? []
    return page(
      guidesFor(guest).filter(({ id }) => ids.includes(id)),
      params,
    )
  }),
  app.post<RelatedGroup[], { recommendId: string }>(
    '/recommend-content/queryRecommend',
    ({ params }) => related[params.recommendId] ?? [],
  ),
]
