import type { CardKind, CardRight } from '@/pages/myPKG/memberRights/api'
import { address, picture, refuse, vendor } from './server'

/** The kinds of member cards, and their benefits. */

const right = (name: string, remark: string, icon: string, more: Partial<CardRight> = {}): CardRight => ({
  name,
  remark,
  iconUrl: picture(`icon/${icon}.png`),
  descript: `<p>${name}：${remark}。出示会员卡即可享受，不与其他优惠同享。</p>`,
  ...more,
})

const rights = {
  points: right('消费积分', '1元积1分', 'star-gold'),
  rooms: right('酒店会员价', '最高8.5折', 'bed-blue', {
    descriptUrl: address('vendor/member/rights?type=hotel&from=app'),
    category: '酒店会员价',
  }),
  late: right('延迟退房', '至14:00', 'clock-teal'),
  tickets: right('门票立减', '每张减10元', 'ticket-orange'),
  birthday: right('生日礼遇', '当月双倍积分', 'gift-pink'),
  parking: right('免费停车', '每次4小时', 'parking-blue'),
  guide: right('专属导游', '每年1次', 'flag-green'),
  meal: right('餐饮9折', '旗下餐厅通用', 'bowl-red'),
}

const kind = (
  [cardCode, faceName, listOrder]: [string, string, number],
  background: string,
  rowNum: number | null,
  list: CardRight[],
): CardKind => ({
  cardCode,
  faceName,
  listOrder,
  rowNum,
  fontColor: '#fff3d6',
  faceAttr: picture(`member/face/${cardCode}.png`),
  backGroundType: background.startsWith('#') ? 'colour' : 'pic',
  backGroundValue: background.startsWith('#') ? background : picture(background),
  icons: JSON.stringify([...list, { name: '全部权益', iconUrl: picture('icon/grid-blue.png') }]),
})

const { points, rooms, late, tickets, birthday, meal } = rights
const kinds = [
  kind(['V2', '云帆金卡', 2], '#7c5a2b', 3, [points, rooms, late, tickets, birthday, meal]),
  kind(['V1', '云帆银卡', 1], '#5d7590', null, [points, rooms, tickets, birthday]),
  kind(['V3', '云帆铂金卡', 3], 'scenic/1001-ridges.jpg', 5, Object.values(rights)),
]

export default [
  vendor.get<{ membercardInterestList: CardKind[] }[] | { interestDesc: string }, { cardCode?: string }>(
    '/api/member/membercardInterestDesc.json',
    ({ params: { cardCode } }) => {
      if (!cardCode) return [{ membercardInterestList: kinds.slice(0, 2) }, { membercardInterestList: kinds.slice(2) }]
      const { faceName, icons } = kinds.find((one) => one.cardCode === cardCode) ?? refuse('会员卡种不存在')
      const lines = (JSON.parse(icons!) as CardRight[])
        .slice(0, -1)
        .map(({ name, remark }) => `<li>${name}：${remark}</li>`)
      return {
        interestDesc: `<h3>${faceName}</h3><ul>${lines.join('')}</ul><p>权益以会员当前等级为准，升级后次日生效。</p>`,
      }
    },
  ),
]
