import type { Article } from '@/pages/article/api'
import type { Course } from '@/pages/indexPKG/education/api'
import { book } from './reading/book'
import { film, html, voice } from './reading/html'
import { articles as recommended } from './search'
import { app, page, picture, pictures, refuse, type PageQuery } from './server'
import reader from './web/reader.html?raw'

/** The texts for the app's reader. 8301 is a book, 8302 was withdrawn, 8303 was put together from widgets. */

const { VITE_MEMBER_POLICY_ID } = import.meta.env

const texts: Record<string, string> = {
  8201: html(
    '三月初九，云隐茶农合作社开山。天没亮，院子里已经支起四口铁锅。',
    'view/51-tea.jpg',
    '# 采',
    '只采一芽一叶。老吴说，手指要往上提，不能掐，掐过的断口会发红。一个熟手一上午能采两斤，您采到二两就算不错。',
    '# 炒',
    '锅温两百度，叶子下锅先听声音：噼啪响是热了，不响是凉了。杀青、揉捻、再炒，前后四十分钟，四斤鲜叶出一斤干茶。',
    'view/61-terraces.jpg',
    '# 试',
    '玻璃杯，八十五度的井水，先闻再喝。第一泡是豆香，第二泡才甜。',
    '<p><a href="product?id=3001">带一罐刚炒好的茶回家</a></p>',
  ),
  8202: html(
    '守山二十年的老周只看三样东西：昨天傍晚有没有下雨，夜里有没有风，凌晨四点星星亮不亮。',
    voice('老周讲云海', 'zhou.wav'),
    'view/52-ridges.jpg',
    '# 几点出发',
    '坐首班索道的，六点半到下站排队；走上去的，四点出发，头灯要带两块电池。',
    film('5301.webm', 'view/62-pillars.jpg'),
    '# 带什么',
    '风衣、手套、一壶热水。山上比山下低八到十度，日出前最冷。',
    '<p><a href="scenic?id=1001">云隐山今天的开放时间</a></p>',
  ),
  8203: html(
    '七口汤池从三十六度排到四十四度。先泡最温和的一口，十分钟，起来喝水；再往上走。',
    'view/53-waterfall.jpg',
    '四十四度那一口，三分钟就够了。',
  ),
  8204: html(
    '第一天插秧，第二天碾米、做社饭。孩子会记得米是怎么来的。',
    'view/54-terraces.jpg',
    '含一晚寨里住宿和三顿饭。',
  ),
  8205: html('石笋一百年长一厘米。请不要摸：手上的油会让它停下来。', 'view/55-karst.jpg', '每周六上午十点，洞口集合。'),
  8206: html('板蓝根、石灰和太阳。染一块方巾要等三天，所以染坊巷的人都不急。', 'view/56-bridge.jpg'),
  3: html(
    '# 一、我们提供什么',
    '“Velmora旅游”帮您预订门票、酒店和商品，查询景区与路线。',
    '# 二、账号',
    '您用手机号登录。请保管好验证码，不要告诉任何人。',
    '# 三、订单与退款',
    '每件商品的退改规则写在它的页面上，以下单时显示的为准。',
    '# 四、您发布的内容',
    '游记和视频归您所有；您允许我们在应用内展示它们。',
  ),
  4: html(
    '# 我们收集什么',
    '手机号、订单里的出行人信息，以及您允许时的位置。',
    '# 用来做什么',
    '只用于完成您的订单、告诉您附近有什么。位置不会离开查询本身。',
    '# 您可以怎么做',
    '拨打“设置”里的平台客服电话可以随时注销账号，我们会在十五天内删除您的资料。',
  ),
  [VITE_MEMBER_POLICY_ID]: html(
    '# 会员等级',
    '消费一元积一分，满五百分升一级。',
    '# 积分有效期',
    '次年十二月三十一日清零。',
  ),
}

const names: Record<string, string> = {
  ...Object.fromEntries(Object.values(recommended).flatMap((list) => list.map(({ id, name }) => [id, name]))),
  3: '用户服务协议',
  4: '用户隐私政策',
  [VITE_MEMBER_POLICY_ID]: '会员政策',
}

const articles: Article[] = [
  ...Object.entries(texts).map(([id, richText]) => ({ id, name: names[id], richText, status: 1 })),
  { id: '8301', name: '霁川徒步手册', articleType: 11, richText: picture('book/hiking.pdf'), status: 1 },
  { id: '8302', name: '去年的雪季票价', richText: html('已经过期。'), status: 0 },
  { id: '8303', name: '出发前看一眼', plexa: true, plexaId: '7301', richText: '<p>7301</p>', status: 1 },
  // The record of a generated page is an article.
  {
    id: '1',
    name: '跟着二十四节气游霁川',
    introduction: html('立春看梅，雨水采茶，一年有二十四个理由出门。'),
    status: 1,
  },
]

const chapters = [
  '霁川徒步手册\n六条线，从半日到三日',
  '出发之前\n看天气，告诉一个人您去哪里\n水每人一升半，鞋底要有齿',
  '云隐山环线\n十一公里，六小时\n揽云台之后没有补给',
  '迷路了\n停下来，不要抄近路\n拨打0850-5550000，报最近的木牌编号',
]

const suggestions: Record<string, Article> = {
  1: { name: '一碗社饭该怎么吃', richText: html('先喝米汤，再拌酸菜。', 'food/71-rice.jpg') },
}

export default [
  app.post<Article | null, { id: string }>(
    '/article/queryForDetail',
    ({ params }) => articles.find(({ id }) => id === `${params.id}`) ?? null,
  ),
  // Returns the articles in the order of their ids, with the picture and the line of text that lists show.
  app.post<{ records: Course[]; total: number }, PageQuery & { ids: string[] }>(
    '/article/queryForPage',
    ({ params }) => {
      const known = Object.values(recommended).flat()
      const found = params.ids.flatMap((id) => articles.find((one) => one.id === id && one.status) ?? [])
      return page(
        found.map((one) => ({ ...one, ...known.find(({ id }) => id === one.id) }) as Course),
        params,
      )
    },
  ),
  // Finds an article by a link of the operator's old pages.
  app.post<Article | null, { linkId: string }>(
    '/article/queryForDetailByLink',
    ({ params }) => articles.find(({ id }) => `link-${id}` === params.linkId) ?? null,
  ),
  app.post<Article, { id: string }>(
    '/foodSuggestion/queryForDetail',
    ({ params }) => suggestions[params.id] ?? refuse('没有找到这篇推荐'),
  ),
  app.post<{ name: string; richText: string }>('/culturalFestival/queryForDetail', () => ({
    name: '开秧门',
    richText: html('谷雨后第一个晴天，最年长的人先下田，插第一行。', 'view/72-terraces.jpg'),
  })),
  app.post<{ name: string; detail: string }>('/dress/queryForDetail', () => ({
    name: '百褶裙上的路',
    detail: html('一条裙子三百道褶，每一道是祖先走过的一条河。', 'view/73-festival.jpg'),
  })),

  pictures.get(
    'book/hiking.pdf',
    () => new Response(book(chapters), { headers: { 'Content-Type': 'application/pdf' } }),
  ),
  pictures.get(
    'indexPKG/e-book/pdfReader/index.html',
    () => new Response(reader, { headers: { 'Content-Type': 'text/html; charset=utf-8' } }),
  ),
]
