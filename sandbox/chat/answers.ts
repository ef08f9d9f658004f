import type { ChatHotel } from '@/components/cards/records'
import type { CustomPayload, SuggestedQuestion, UserMessage } from '@/pages/ai-customer/records'
import { allStories } from '../culture'
import { dishes } from '../dishes'
import { guidesFor } from '../guides'
import { happenings } from '../happenings'
import { picture, refuse } from '../server'
import { toText } from '../server/addresses'
import { carParks, day, hotels, hotline, products, restaurants, scenicAreas, type Hotel } from '../world'

/** The robot's replies. The first one whose words are in the question is sent, unless it is `undefined`. */

export interface Reply {
  /** Sent at once: plain text, or a payload. */
  answer?: string | CustomPayload
  suggestions?: SuggestedQuestion[]
  /** Sent piece by piece: Markdown. The text after "✂" never arrives. */
  streamed?: string
}

const chatHotel = (hotel: Hotel): ChatHotel => ({
  hotelId: hotel.id,
  code: hotel.code,
  hotelGroupCode: hotel.hotelGroupCode,
  dataSource: 3,
  hotelName: hotel.name,
  hotelPicUrl: hotel.coverUrl,
  hotelStar: hotel.star,
  areaName: hotel.areaName,
  address: hotel.address,
  price: hotel.price * 100,
})
const chatHotels = hotels.slice(0, 5).map(chatHotel)

const resources = (resourceType: number, items: readonly object[]) =>
  items.map((item) => ({ resourceType, resourceInfo: toText(item) }))

const rules = [
  '门票当日有效，请在购票时所选的日期入园，过期自动作废。',
  '购票后凭身份证或订单中的二维码检票，同行的每个人都需要自己的码。',
  '六周岁以下或身高一米二以下的儿童免票，由一名购票的成年人陪同。',
  '六十周岁以上的老人、现役军人和残疾人凭有效证件免票，陪同一名残疾人的家属享受半价。',
  '游玩日前一天二十四点前可以全额退票，当天零点之后收取票价的百分之二十。',
  '景区因天气停止开放时，当日的门票全额退回，款项在一至三个工作日内原路返回。',
]
const longRules = rules.map((rule, index) => `<p>${index + 1}. ${rule}请提前安排好时间，以免耽误行程。</p>`).join('')

const weather = [0, 1, 2].map((later) => ({
  fxDate: day(later),
  textDay: '晴',
  textNight: '多云',
  tempMin: 12 + later,
  tempMax: 25 - later,
  windDirDay: '东南风',
  windScaleDay: '1-3',
  windDirNight: '东风',
  windScaleNight: '1-3',
}))

const route = [
  '## 古城一日游',
  '上午从**南门**进城，沿府前街走到风雨桥，约四十分钟。',
  '1. 09:00 南门广场\n2. 10:00 傩面博物馆\n3. 12:00 染坊巷吃米豆腐',
  '> 返回的数据里写着 data: {"晴"}，带伞的人可以把伞放下。',
  '傍晚坐二十点的夜游船，**船票请提前预约**。祝您玩得开心！',
].join('\n\n')

/** The opening hours of the scenic area that the question names, or of the most popular ones. */
function openingHours(question: string): string {
  const named = scenicAreas.filter(({ name }) => question.includes(name))
  return (named.length ? named : scenicAreas.slice(0, 5))
    .map(({ name, openStartTime, openEndTime }) => `${name}的开放时间为 <b>${openStartTime} 至 ${openEndTime}</b>。`)
    .join('<br>')
}

/** The questions that the robot suggests to drivers, with its replies. */
const parking: Record<string, string> = {
  停车场在哪里: `${[...new Set(carParks.map(({ areaName }) => areaName))].join('、')}都有停车场。在“服务”页点击“停车场”，可以查看空车位和导航。`,
  停车怎么收费: carParks[0]!.pricingRules!,
  停车场几点关门: '停车场全天开放，夜间也可以离场。',
  停车要预约吗: '不用预约，有空车位就可以停。去松泉古镇可以提前免费预约东停车场的车位。',
  旅游大巴停哪里: '旅游大巴请停在景区的游客中心停车场，游客下车后再听从工作人员安排。',
  能过夜吗: '可以过夜，按停车时长计费。',
  有充电桩吗: '云隐山游客中心停车场有充电桩，其他停车场暂时没有。',
}

const asksForWay = /(怎么|如何)(去|走|到|坐车|开车)/

/** Says how to get to the place that the question names, if only by a part of its name. */
function wayTo(question: string): Reply | undefined {
  const wanted = question.replace(
    /请问|我们?|想|要|怎么|如何|去|走|到|坐车|开车|酒店|景区|餐厅|[的呢啊吗，。？?！\s]/g,
    '',
  )
  const isWanted = (name: string) => question.includes(name) || (wanted.length > 1 && name.includes(wanted))
  const tip = (name: string, address: string) => `${name}在${address}，点击可以查看位置和导航：`

  const area = scenicAreas.find(({ name, status }) => status && isWanted(name))
  if (area) return { answer: { type: 'scenic', tip: `去${area.name}可以这样走：\n${area.way}`, data: [area] } }
  const hotel = hotels.find(({ name }) => isWanted(name))
  if (hotel) return { answer: { type: 'hotelList', tip: tip(hotel.name, hotel.address), data: [chatHotel(hotel)] } }
  const place = restaurants.find(({ storeName }) => isWanted(storeName))
  return place && { answer: { type: 'foodmap', tip: tip(place.storeName, place.address), data: [place] } }
}

const replies: [words: RegExp, reply: (question: string) => Reply | undefined][] = [
  [/违禁/, () => refuse('您输入的内容含有敏感信息', '00005')],
  [/信号/, () => ({ streamed: '山上的信号不太稳定，**建议您提前下载**✂离线地图' })],
  [/路线|一日游/, () => ({ streamed: route })],
  [asksForWay, wayTo],
  [/关门|开放/, (question) => ({ answer: openingHours(question) })],
  [/酒店|住/, () => ({ answer: { type: 'hotelList', tip: '为您找到这些酒店，点击可以预订：', data: chatHotels } })],
  [
    /预约/,
    () => ({
      answer: {
        type: 'intentApp',
        tip: '点击即可预约景区：',
        data: {
          applicationIcon: picture('icon/calendar-blue.png'),
          applicationName: '景区详情',
          srcType: 'scenic',
          srcId: '1001',
        },
      },
    }),
  ],
  [/景区|景点/, () => ({ answer: { type: 'scenic', tip: '这些景区最受欢迎：', data: scenicAreas.slice(0, 3) } })],
  [/攻略/, () => ({ answer: { type: 'strategy', tip: '看看别人怎么玩：', data: guidesFor(undefined).slice(0, 5) } })],
  [/美食|小吃/, () => ({ answer: { type: 'deliciousFood', tip: '来了一定要尝尝：', data: dishes.slice(0, 4) } })],
  [/餐厅|吃饭/, () => ({ answer: { type: 'foodmap', tip: '附近的餐厅：', data: restaurants.slice(0, 3) } })],
  [/特产|商品/, () => ({ answer: { type: 'productList', tip: '可以带回家的：', data: products.slice(3, 6) } })],
  [/活动/, () => ({ answer: { type: 'activity', tip: '近期的活动：', data: happenings().slice(0, 3) } })],
  [/文化|故事/, () => ({ answer: { type: 'culture', tip: '霁川的故事：', data: allStories(undefined).slice(0, 3) } })],
  [/天气/, () => ({ answer: { type: 'weather', data: { daily: weather } } })],
  [/投诉/, () => ({ answer: { type: 'complaint', tip: '很抱歉给您带来不便，您可以在这里反馈：' } })],
  [/电话|人工/, () => ({ answer: { type: 'phone', tip: '请拨打客服电话：', data: [hotline, '0850-5550110'] } })],
  [
    /门票|退票/,
    () => ({
      answer: {
        type: 'faq',
        data: {
          stAnswer: longRules,
          recommendContentMap: {
            a: resources(1, chatHotels.slice(0, 2)),
            b: [...resources(0, scenicAreas.slice(0, 4)), ...resources(9, [{ id: '1' }])],
          },
        },
      },
      suggestions: [
        { type: 1, customQuestion: '明天天气怎么样' },
        { type: 2, knowledgeId: '812', knowledgeQuestion: '景区几点关门' },
      ],
    }),
  ],
  [
    /停车/,
    () => ({
      answer: {
        type: 'similar_question',
        tip: '您想问的是不是：',
        moreTip: '也可以换个说法再问我。',
        data: Object.keys(parking).map((content, index) => ({ content, dataId: `${831 + index}` })),
      },
    }),
  ],
  [asksForWay, () => ({ answer: '我可以告诉您怎么去景区、酒店和餐厅，例如“青崖洞天怎么去”。' })],
  [/你好|您好/, () => ({ answer: '您好，我是小霁，很高兴为您服务。' })],
]

export function replyTo({ type, content, data: order }: UserMessage): Reply {
  if (type === 3 && order) {
    return {
      answer: {
        type: 'orderSelect',
        tip: '已为您找到这笔订单，您可以：',
        data:
          order.orderType === 0
            ? {
                orderId: order.orderId,
                orderType: 0,
                productName: order.productName ?? '',
                paidPrice: order.paidPrice,
                businessTypeId: order.businessTypeId,
              }
            : { orderId: order.orderId, orderType: 1, hotelName: order.hotelName, paidAmount: order.paidAmount },
      },
    }
  }
  const known = parking[content.replace(/[？?]$/, '')]
  if (known) return { answer: known }
  for (const [words, reply] of replies) {
    const found = words.test(content) && reply(content)
    if (found) return found
  }
  return { streamed: `关于“${content}”，我还在学习。\n\n您可以换个说法，或者**拨打客服电话** ${hotline}。` }
}
