import type { Topic } from '@/pages/indexPKG/components/TopicDetail.vue'
import type { CultureIntroduction, CultureLabel, CultureStory, Introductions } from '@/pages/indexPKG/culture/api'
import { countMarks, isMarked } from './collection'
import { html } from './reading/html'
import { app, page, picture, type PageQuery, type Visitor } from './server'
import { findArea, type Area } from './world'

/** The destination's culture. 霁城 has more stories than a page holds. Only 霁城, 云隐 and 禾岭 have an introduction. */

type Intro = CultureIntroduction & { areaCode: string; text: string }

const introduction = (id: string, name: Area['name'], tag: string[], briefing: string, text: string): Intro => {
  const { areaCode, fullName } = findArea(name)!
  const img = ['bridge', 'town', 'festival'].map((view, index) => picture(`culture/${id}-${index}-${view}.jpg`))
  return { id, areaCode, areaName: fullName, img, tag, briefing, text }
}

const introductions = [
  introduction(
    '6201',
    '霁城',
    ['傩戏', '蓝染', '社饭'],
    '六百年的府城，城墙里住着手艺人。',
    '霁城的文化在巷子里：染坊巷的蓝，书院巷的纸，府前街的社饭。每年二月初二，十二张傩面从望川楼上下来，绕城一圈。',
  ),
  introduction(
    '6202',
    '云隐',
    ['云隐茶', '采药人'],
    '山上的规矩是采三留七。',
    '云隐人敬山。采茶只采一芽一叶，采药采三留七。',
  ),
  introduction(
    '6203',
    '禾岭',
    ['木刻分水', '长桌饭'],
    '一条水渠分了六百年，没有吵过架。',
    '木刻分水：在横木上刻出宽窄不同的口子，水自己会分。',
  ),
]

const labels: (CultureLabel & { area: Area['name'] })[] = [
  { id: '6301', name: '非遗手艺', area: '霁城' },
  { id: '6302', name: '老城故事', area: '霁城' },
  { id: '6303', name: '云里的人', area: '云隐' },
]

/** The first three are also recommended elsewhere. */
const stories: [label: string, name: string, view: string, text: string][] = [
  ['6302', '一口井，一条盐茶古道', 'town', '盐从南来，茶从北去，马在井边喝水。井沿的绳痕有三指深。'],
  ['6301', '蓝染：把山里的颜色穿在身上', 'bridge', '板蓝根泡七天，加石灰，打出蓝靛。布下缸是绿的，见了风才变蓝。'],
  ['6303', '云隐茶，三百年的炒锅声', 'tea', '一口锅传了九代，锅底补过四次。'],
  ['6301', '傩面千相', 'festival', '十二张脸，开山的最凶，土地的最爱笑。'],
  ['6301', '竹编：一根篾的十二道工', 'bamboo', '破篾要顺着竹子的脾气，急不得。'],
  ...['城门什么时候关', '望川楼烧过两次', '书院里的一棵桂花', '打更人老唐', '码头上的号子', '半座城墙'].map(
    (name, index): [string, string, string, string] => [
      '6302',
      name,
      ['temple', 'town', 'lake', 'bridge', 'karst', 'ridges'][index]!,
      `${name}，老人们各有各的说法，我们记下了最长的一种。`,
    ],
  ),
  ...['府前街的石板', '三月三的歌', '风雨桥上的棋局', '南门外的窑', '最后一家纸坊'].map(
    (name): [string, string, string, string] => ['6302', name, 'town', '每块石头都有人踩过。'],
  ),
]

/** The code for this kind of content in likes and collections. */
const CULTURE = 5

interface Story extends CultureStory, Topic {
  id: string
  name: string
  label: string
  img: string[]
  collected: boolean
  collectionNum: number
}

export const allStories = (guest: Visitor | undefined) =>
  stories.map(([label, name, view, text], index): Story => {
    const id = `${6101 + index}`
    const cover = picture(`culture/${id}-${view}.jpg`)
    return {
      id,
      name,
      label,
      cover,
      img: [cover, picture(`culture/${id}-2.jpg`)],
      introduction: html(text, `culture/${id}-2.jpg`, '故事由霁川市文化馆整理。'),
      liked: isMarked('like', guest, CULTURE, id),
      thumbsUpNum: 40 + index * 3 + countMarks('like', CULTURE, id),
      collected: isMarked('collect', guest, CULTURE, id),
      collectionNum: index + countMarks('collect', CULTURE, id),
    }
  })

const chosen = (id: string, ids?: (string | number)[]) => !ids || ids.some((one) => `${one}` === id)

export default [
  app.post<Introductions, { areaCode: string }>('/culture-introduction/queryForList', ({ params }) => {
    const currentIndex = introductions.findIndex(({ areaCode }) => areaCode === params.areaCode)
    return { locateOn: currentIndex >= 0, cultureIntroductions: introductions, currentIndex }
  }),
  app.post<(CultureIntroduction & { introduction: string }) | null, { id: string }>(
    '/culture-introduction/queryForDetail',
    ({ params }) => {
      const found = introductions.find(({ id }) => id === `${params.id}`)
      return found ? { ...found, introduction: html(found.text, `culture/${found.id}-4-festival.jpg`) } : null
    },
  ),
  app.post<CultureLabel[], { areaCode: string }>('/culture-label/queryForList', ({ params }) =>
    labels.filter(({ area }) => findArea(area)!.areaCode === params.areaCode),
  ),
  app.post<{ records: Story[]; total: number }, PageQuery & { lableId: string }>(
    '/culture-content/queryForPage',
    ({ params, guest }) =>
      page(
        allStories(guest).filter(({ label }) => label === `${params.lableId}`),
        params,
      ),
  ),
  app.post<Story | null, { id: string }>(
    '/culture-content/queryForDetail',
    ({ params, guest }) => allStories(guest).find(({ id }) => id === `${params.id}`) ?? null,
  ),
  app.post<Story[], { ids?: string[] }>('/culture-content/queryForList', ({ params, guest }) =>
    allStories(guest).filter(({ id }) => chosen(id, params.ids)),
  ),
]
