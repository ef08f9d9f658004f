import type { GuideProfile } from '@/pages/servicePKG/guides'
import { countMarks, isMarked } from './collection'
import { app, page, picture, refuse, state, type PageQuery, type Visitor } from './server'
import { areas, guides } from './world'

/** The tour guides that the destination recommends, by area. `tourGuides.ts` has those that can be booked. */

/** The code for this kind of content in likes and collections. */
const GUIDE = 2

const people: [name: string, sex: 0 | 1, area: number, tags: string[], brief: string][] = [
  [
    '石清和',
    0,
    2,
    ['登山达人', '会拍照', '急救证'],
    '在云隐山走了十二年，知道哪块石头上等云海最好，也知道什么时候该劝客人下山。',
  ],
  ['杨晚亭', 1, 1, ['讲故事', '亲子'], '把古城的砖瓦讲成故事，孩子们叫她亭亭姐。'],
  ['吴鹿鸣', 0, 3, ['户外', '急救证'], '溪谷边长大，漂流和溯溪都跟着他走。'],
  ['龙阿朵', 1, 6, ['民族歌舞', '长桌饭', '苗语'], '禾岭寨子里的姑娘，会唱迎客歌，也会插秧。'],
  ['田守竹', 0, 7, ['植物', '慢游'], '竹农出身的老导游，一路能认出八十种草木。'],
  ['沈月汀', 1, 8, ['骑行', '摄影'], '环湖一圈四十二公里，她知道每一处能停下来看水的地方。'],
  ['罗望川', 0, 1, ['历史', '老街'], '在城墙根下住了三代人，家里还留着老码头的船票。'],
  ['欧阳晓溪', 1, 3, ['溯溪', '亲子'], '带过三百多个孩子下水，一个也没有哭着回来。'],
  ['周青崖', 0, 5, ['溶洞', '地质'], '地质队退休后做了导游，讲石头能讲一整天。'],
  ['黎小满', 1, 6, ['农耕', '美食'], '种田、做饭、讲节气，样样都行。'],
  ['秦暖水', 1, 4, ['温泉', '养生'], '松泉人，知道哪一口泉眼最适合冬天的早晨。'],
  ['唐听竹', 0, 7, ['茶艺'], '泡得一手好茶，走得一路好山。'],
  ['何远山', 0, 2, ['观鸟', '摄影'], '背着长焦镜头带路，看见鸟就走不动。'],
]

/** Some of them can be booked too, and look the same there. */
const bookable = (name: string) => guides.find((guide) => guide.name === name)

const directory = people.map(([name, sex, area, tags, briefIntroduction], index) => ({
  id: `${5201 + index}`,
  areaCode: areas[area - 1]!.areaCode,
  record: {
    name,
    sex,
    briefIntroduction,
    age: (index % 4) + 2,
    guideTag: tags.map((tag) => ({ name: tag })),
    image: bookable(name)?.avatar ?? picture(`avatar/directory-${index}-${sex ? 'woman' : 'man'}.png`),
    introduce: `<p>${briefIntroduction}</p><p>持有国家导游资格证，可带领十人以内的小团。</p>`,
    phone: bookable(name)?.phone ?? `1390000${5201 + index}`,
    // This guide has only a name.
    ...(name === '何远山' && {
      image: null,
      guideTag: null,
      briefIntroduction: '',
      introduce: null,
      phone: '',
      age: 9,
    }),
  },
}))

const views = state<Record<string, number>>('guideViews', () => ({}))

function profileOf({ id, record }: (typeof directory)[number], guest?: Visitor): GuideProfile {
  const before = 980 - Number(id.slice(2)) * 47
  return {
    id,
    ...record,
    browseTimes: before * 3 + (views.value[id] ?? 0),
    popularityValue: before + countMarks('like', GUIDE, id),
    currentUserLike: isMarked('like', guest, GUIDE, id),
    collectionNum: Math.round(before / 9) + countMarks('collect', GUIDE, id),
    currentUserCollection: isMarked('collect', guest, GUIDE, id),
  }
}

export default [
  app.post<{ records: GuideProfile[]; total: number }, PageQuery & { cityCode?: string }>(
    '/guide/queryForPage',
    ({ params, guest }) => {
      const found = directory.filter(({ areaCode }) => !params.cityCode || areaCode === params.cityCode)
      return page(
        found.map((guide) => profileOf(guide, guest)),
        params,
      )
    },
  ),
  app.post<GuideProfile, { id: string }>('/guide/queryForDetail', ({ params, guest }) => {
    const guide = directory.find(({ id }) => id === `${params.id}`) ?? refuse('导游不存在或已下线')
    views.value[guide.id] = (views.value[guide.id] ?? 0) + 1
    return profileOf(guide, guest)
  }),
]
