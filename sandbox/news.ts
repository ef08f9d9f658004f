import type { NewsItem } from '@/components/news'
import type { NewsType } from '@/pages/indexPKG/news/api'
import { app, picture } from './server'
import { notices } from './world'

/** The news by their types. The app knows two of the types by their names. */

/** By the place where they stand: 2 above all news, 3 above those of the brand. */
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

/** Each look that a news item can have is there. */
const newsOf = (type: number) =>
  notices()
    .filter((_, index) => index % 2 === type % 2)
    .map(({ id, title, publisher, publishTime }, index): NewsItem => ({
      ...{ id, title, publishTime, source: publisher, template: ((index + type * 2) % 6) + 1 },
      imgUrl: [0, 1, 2].map((number) => picture(`news/${id}-${number}.jpg`)),
    }))

export default [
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
