/*
 * Supplies a hotel's generated reviews and its scores, both looked up by hotel code. The two are
 * independent: `roomReviews` draws on the opinions below, while `roomScore` starts from the
 * hotel's own score and shifts it for each item.
 */
import type { ReviewScore, VendorReview } from '@/components/vendorReviews/api'
import { hotels } from '../world'
import { writeReviews, type Opinion } from './writing'

/** Guests' reviews of the hotels. */

const opinions: Opinion[] = [
  {
    text: '房间正对着山谷，早上拉开窗帘全是云。前台办入住很快，还主动帮我们把行李送到房间。早餐的擂茶一定要试试。',
    score: 5,
    pictures: 3,
    reply: '谢谢您的喜欢！云海最好的时候在雨后的清晨，期待再次为您留一间山景房。',
    later: { text: '补充一下：停车场免费，但位置不多，晚到要停在坡下。', reply: '已在坡下加了接驳车，随叫随到。' },
  },
  { text: '隔音一般，走廊有人说话听得见，其他都满意。', score: 4, reply: '抱歉打扰您休息，房门密封条正在逐层更换。' },
  { text: '床很舒服，一觉睡到天亮。', score: 5, pictures: 1, later: { pictures: 2, reply: '照片真美，谢谢分享！' } },
  { text: '位置有点难找，导航到了还要走一段石阶，带老人要注意。', score: 3.5 },
  { text: '服务很周到，知道我们带孩子，特意准备了儿童牙刷和小拖鞋。', score: 5, pictures: 2 },
  {
    text: '热水要放两分钟才热。',
    score: 4,
    later: { text: '前台后来送了水果，态度不错。', hidden: true },
  },
  { text: '', score: 5 },
]

/**
 * Half a day between reviews puts two on each date: the first two are from 2 days ago, the next
 * two from 3. With seven opinions, the steps of five in `writeReviews` reach all of them.
 */
export function roomReviews(hotelCode?: string): VendorReview[] {
  const hotel = hotels.find(({ code }) => code === hotelCode)
  if (!hotel) return []
  return writeReviews(opinions, {
    seed: Number(hotel.id),
    count: hotel.reviews,
    pictures: hotel.pictures,
    everyDays: 0.5,
  })
}

/** The items for which guests give scores. */
export const scoringItems = [
  { code: 'CLEAN', name: '卫生', isHalt: 'F', beside: 0.1 },
  { code: 'SERVICE', name: '服务', isHalt: 'F', beside: 0 },
  { code: 'PLACE', name: '位置', isHalt: 'F', beside: -0.4 },
  { code: 'ROOM', name: '设施', isHalt: 'F', beside: -0.2 },
  { code: 'PRICE', name: '性价比', isHalt: 'F', beside: -0.3 },
  // An item from earlier years, which guests are no longer asked for.
  { code: 'NET', name: '上网', isHalt: 'T', beside: 0 },
] as const

/**
 * Each item gets the hotel's score plus its `beside`, rounded to one decimal and capped at 5. A
 * score of 4.8 gives 4.9 for `CLEAN` and 4.4 for `PLACE`; a score of 5 would give 5.1 for `CLEAN`
 * and is cut to 5. Halted items are left out.
 */
export function roomScore(hotelCode?: string): ReviewScore | undefined {
  const hotel = hotels.find(({ code }) => code === hotelCode)
  return (
    hotel && {
      commentScore: hotel.score,
      itemScoreList: scoringItems
        .filter(({ isHalt }) => isHalt === 'F')
        .map(({ name, beside }) => ({
          itemName: name,
          commentItemScore: Math.min(5, Math.round((hotel.score + beside) * 10) / 10),
        })),
    }
  )
}
