import type { NewsItem } from '@/components/cards/news'
import type { NewsType } from '@/pages/indexPKG/news/api'
import type { News } from '@/pages/playToolsPKG/news'
import { html } from './reading/html'
import { app, page, picture, type PageQuery } from './server'
import { findArea, moment, notices, type Area } from './world'

/** The news by areas and by their types. The app recognises two of the types by their names. */

/** By the place where they are shown: 2 above all news, 3 above those of the brand. */
export const newsTexts: Partial<Record<number, string>> = {
  2: '<p>霁川市在群山之间，八个区县，两百多天云海。这里有每天的新鲜事，也有出门前该知道的事。</p>',
  3: '<p>“Velmora旅游”是霁川市文旅服务中心的一扇窗：票在这里买，路在这里问，出了问题也找得到人。我们有四十七位同事，一半在山上。索道几点开、哪条路在修、今天有没有云海，都由当天值班的人亲手写。</p><p>如果您在路上看到写错的地方，请告诉我们，第二天就会改过来。</p>',
}

const image = (name: string) => picture(`indexPKG/news/type-${name}.png`)
const types: NewsType[] = [
  { id: '6501', name: 'Velmora旅游', image: image('brand') },
  { id: '6502', name: '文旅动态', image: image('latest') },
  { id: '6503', name: '出行提示', image: image('service') },
  { id: '6504', name: 'Velmora有礼', image: image('gifts') },
]

type AreaNews = News & { areaCode?: string }

/** The news items use every template in turn. */
const lookOf = (id: string, index: number) => ({
  template: (index % 6) + 1,
  imgUrl: [0, 1, 2].map((number) => picture(`news/${id}-${number}.jpg`)),
})

const newsOf = (type: number) =>
  notices()
    .filter((_, index) => index % 2 === type % 2)
    .map(({ id, title, publisher, publishTime }, index): NewsItem => ({
      id,
      title,
      publishTime,
      source: publisher,
      ...lookOf(id, index + type * 2),
    }))

const stories: [area: Area['name'], title: string, text: string, view: string][] = [
  ['霁城', '望川楼今晚亮灯，七点半准时', '灯要亮三个小时。最好的位置在对岸的水阶上，早点去坐得下。', 'town'],
  ['霁城', '府前街新添三十张长椅', '木料是去年修桥换下来的老杉木，坐久了也不凉。', 'bridge'],
  ['霁城', '早市搬到河滨，六点开始', '豆腐、社饭、刚摘的菜。八点以后就只剩豆腐了。', 'lake'],
  ['霁城', '古城免费寄存行李，共五处', '东、南、西、北四门和码头都有，早八点到晚九点。', 'town'],
  ['霁城', '蓝染工坊周末开缸', '带一件白棉布衣服来，染好当天可以穿走。', 'festival'],
  ['霁城', '城墙步道延长到西门', '多了八百米，也多了两处可以看日落的垛口。', 'temple'],
  ['霁城', '雨天也能玩：六个有屋顶的去处', '博物馆、戏台、书院、染坊、茶馆和一家修伞铺。', 'bamboo'],
  ['霁城', '公交旅游专线改走新桥', '下车的站名没有变，路上快了十分钟。', 'karst'],
  ['云隐', '云隐山索道加开晚班', '末班改为十九点，看完日落再下山也来得及。', 'ropeway'],
  ['月汀', '湖心的荷花开了', '从北岸码头坐船，二十分钟，船夫会告诉您哪一片最好。', 'lotus'],
]

/** Some publishers have a portrait, one item has widgets instead of a text, and the last one lacks most fields. */
const news = (): AreaNews[] => [
  ...notices().map(({ id, title, text, publisher, publishTime, areaCode }, index) => ({
    id,
    title,
    publishTime,
    areaCode,
    source: publisher,
    content: text,
    ...lookOf(id, index),
  })),
  ...stories.map(([area, title, text, view], index) => {
    const id = `${6100 + index}`
    return {
      id,
      title,
      source: '霁川日报',
      publishTime: moment(-15 - index, '08:00:00'),
      ...lookOf(id, index + 2),
      areaCode: findArea(area)!.areaCode,
      content: html(text, `news/${id}-${view}.jpg`),
      ...(index % 2 && { logo: picture(`avatar/${id}.png`) }),
      ...(index === 2 && { plexa: true, plexaId: '7301' }),
    }
  }),
  { id: '6199', title: '古城南门公厕改造完成', areaCode: findArea('霁城')!.areaCode, template: 1, imgUrl: null },
]

/** The brand's news: a selection of `news`, the same for all areas. */
const brandNews = () => news().filter(({ id }) => Number(id) % 3 === 0)

const calls = (kind: string, list: () => AreaNews[]) => [
  app.post<{ records: NewsItem[]; total: number }, PageQuery & { areaCode?: string }>(
    `/${kind}/queryForPage`,
    ({ params }) =>
      page(
        list()
          .filter(({ areaCode }) => !params.areaCode || !areaCode || areaCode === params.areaCode)
          .map((item) => ({ ...item, content: undefined })),
        params,
      ),
  ),
  app.post<News | null, { id: string }>(
    `/${kind}/queryForDetail`,
    ({ params }) => list().find(({ id }) => id === `${params.id}`) ?? null,
  ),
]

export default [
  ...calls('dynamics', news),
  ...calls('VelmoraNews', () => brandNews().map((item) => ({ ...item, areaCode: undefined }))),
  app.post<NewsType[]>('/VelmoraNews/type/queryForList', () => types),
  app.post<NewsItem[], { id: string }>('/VelmoraNews/type/queryForDynamics', ({ params }) =>
    newsOf(types.findIndex(({ id }) => id === `${params.id}`)),
  ),
  app.post<{ id: string; name: string; text: string } | null, { id: string }>(
    '/news-info/queryForDetail',
    ({ params }) => {
      const found = notices().find(({ id }) => id === `${params.id}`)
      return found ? { ...found, name: found.title } : null
    },
  ),
]
