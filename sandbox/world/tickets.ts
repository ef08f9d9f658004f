/*
 * Makes the tickets of each scenic area that is still operated. An area with an entry price gets
 * three standard tickets calculated from that price, followed by the special ones listed under its
 * name; a free area has only the latter. These short facts are then completed with defaults that
 * partly depend on the area's level, and with ids and codes made from the area and the ticket's
 * position or letter. Days are given relative to today, so a sale that is over or hasn't begun
 * stays that way whenever the program runs.
 */
import { cancelConditions } from '@/utils/marlix/codes'
import type { CancelCondition } from '@/utils/marlix/codes'
import { fixed } from './fixed'
import { scenicAreas, type ScenicArea } from './scenicAreas'

/** A time slot: a session, or a time of entry. */
export interface TicketSlot {
  /**
   * T1, T2 and so on by the position in the ticket. Different tickets reuse the same codes, so a
   * slot is identified only together with its ticket, and a slot inserted in front renumbers those
   * after it.
   */
  code: string
  name: string
  /** "HH:mm". */
  begins: string
  /**
   * "HH:mm" too, on the same day as `begins`.
   */
  ends: string
}

/** The specifications of a ticket. Each combination is sold by itself. */
export interface TicketSpecs {
  /**
   * A combination takes one value from each group. The hot spring has two sessions and two pool
   * areas, which makes 2 × 2 = 4 combinations before persons are considered; the ski ticket has
   * one group with three durations, so three.
   */
  groups: { key: string; name: string; values: { name: string; extra: number }[] }[]
  /** The kinds of persons who go together. Those who need company name the others in `with`. */
  persons?: { name: string; share: number; with?: string }[]
  /** The slots belong to the combinations instead of the ticket. */
  bySession?: boolean
}

/** A ticket that the vendor sells. Money in yuan. `tickets/stock.ts` has the price and the stock of each day. */
export interface Ticket {
  /** The id of the record in the operator's back end, which labels and recommendations use. */
  id: string
  /**
   * The area's vendor code and the ticket's letter, such as YYS-A. Letters repeat between areas
   * but have to be unique within one.
   */
  productCode: string
  /** Tickets with the same code share an order form, such as those for the adults and the children of one trip. */
  goodsCode: string
  scenicCode: string
  scenicId: string
  name: string
  forWhom: string
  price: number
  /**
   * In yuan like `price`, but not necessarily whole: half of a 45 yuan entry is 22.5.
   */
  originalPrice: number
  /** The number sold on a usual day. */
  perDay: number
  /** Each ticket needs a named holder. */
  realName: boolean
  /**
   * `IN_TIME` unless the facts name another condition.
   */
  cancelCondition: CancelCondition
  includes: string[]
  tags: string[]
  /** Valid for a period, so that there is no date to choose. */
  period?: 'ANNUAL'
  /** Guided days with an itinerary. */
  tour?: boolean
  /** The ticket is a points card. Its points are used up at these places. */
  points?: { total: number; stations: { name: string; cost: number; minutes: number; times: number }[] }
  /**
   * Undefined for a ticket without time slots, so check before reading it.
   */
  slots?: TicketSlot[]
  /** Nobody can join later, so the sale of a slot ends when it begins. */
  startsOnTime?: true
  /** Seat areas with the number of seats for each slot. */
  seats?: Record<string, number>
  specs?: TicketSpecs
  /** The minimum and the maximum in one order. */
  perOrder?: [number, number]
  /** How many days in advance it can be booked, from and to. If missing, from today for ninety days. */
  ahead?: [number, number]
  /** The first and the last day of its sale, in days from today. */
  onSale?: [number, number]
  /** The buyer has to give an identity number. */
  needsIdNo?: boolean
  /**
   * The lowest and the highest age in years, such as [12, 65] for the hike that is meant for
   * people from 12 to 65.
   */
  ages?: [number, number]
  /** A notice that the visitor has to read before ordering. */
  reminder?: string
}

/**
 * What is written by hand for a ticket. Nearly all fields of `Ticket` may be given to replace a
 * default. The id is left out because it comes from the position, and `slots` because they are
 * written here as short tuples without a code, a type that the field in `Ticket` wouldn't allow.
 */
interface Facts extends Partial<Omit<Ticket, 'id' | 'slots'>> {
  /**
   * Ends the product code and the default goods code. A, C and S belong to the standard tickets
   * and F to the family ticket, so a special ticket of the same area needs another one.
   */
  letter: string
  name: string
  forWhom: string
  price: number
  slots?: [name: string, begins: string, ends: string][]
}

const adult = '18周岁以上成人'
const child = '6至18周岁，或身高1.2至1.5米'
const everybody = '不限年龄，1.2米以下儿童免费'

/**
 * The three tickets of an area with an entry price. Adults pay 95 percent, children and seniors
 * half of that, rounded to whole yuan: an entry of 98 gives 93.1, so 93, and 46.55, so 47. The
 * original prices are the full 98 and its half, 49, without rounding. Only the senior ticket
 * changes the default cancel condition.
 */
const standard = ({ name, price }: ScenicArea): Facts[] => [
  {
    letter: 'A',
    name: `${name}成人票`,
    forWhom: adult,
    price: Math.round(price * 0.95),
    originalPrice: price,
    includes: ['景区大门票1张'],
    tags: ['扫码入园', '无需取票'],
  },
  {
    letter: 'C',
    name: `${name}儿童票`,
    forWhom: child,
    price: Math.round(price * 0.475),
    originalPrice: price * 0.5,
    includes: ['景区大门票1张'],
    tags: ['扫码入园', '无需取票'],
  },
  {
    letter: 'S',
    name: `${name}长者票`,
    forWhom: '60周岁以上，入园请带身份证',
    price: Math.round(price * 0.475),
    originalPrice: price * 0.5,
    cancelCondition: cancelConditions.ANYTIME,
    includes: ['景区大门票1张'],
    tags: ['扫码入园', '随时退'],
  },
]

/**
 * One ticket for three persons, with prices given for the whole family. `realName` is set to false
 * explicitly because a 5A area such as 云隐山 would otherwise make it true by default; the buyer
 * gives an identity number instead. The limit of 3 in `perOrder` counts family tickets, so one
 * order can cover nine persons.
 */
const family = (name: string, price: number, originalPrice: number): Facts => ({
  letter: 'F',
  name: `${name}家庭票（2大1小）`,
  forWhom: '2位成人和1位1.5米以下儿童',
  price,
  originalPrice,
  cancelCondition: cancelConditions.BY_RULES,
  realName: false,
  needsIdNo: true,
  perOrder: [1, 3],
  includes: ['成人大门票2张', '儿童大门票1张', '家庭专用通道'],
  tags: ['家庭出游', '快速入园'],
})

/** The tickets of an area besides those for adults, children and seniors. */
const special: Record<string, Facts[]> = {
  云隐山: [
    family('云隐山', 239, 275),
    {
      letter: 'R',
      name: '云隐山门票＋索道往返联票',
      forWhom: everybody,
      price: 218,
      originalPrice: 250,
      perDay: 1200,
      slots: [
        ['上午场', '08:00', '12:00'],
        ['下午场', '12:00', '16:30'],
      ],
      includes: ['景区大门票1张', '雾屏索道上行、下行各1次', '景区环保车'],
      tags: ['含索道', '分时上山'],
      reminder: '<p>索道遇大风、雷雨会暂停，恢复时间以现场公告为准。</p><p>因天气停运时，索道部分自动退款。</p>',
    },
    {
      letter: 'N',
      name: '云隐山年卡',
      forWhom: everybody,
      price: 260,
      originalPrice: 320,
      period: 'ANNUAL',
      cancelCondition: cancelConditions.NEVER,
      perOrder: [1, 5],
      includes: ['一年内不限次入园', '索道单程八折', '生日当天可带1位亲友'],
      tags: ['不限次数', '凭人脸入园'],
    },
    {
      letter: 'L',
      name: '云隐山日出徒步两日游',
      forWhom: '12至65周岁，能连续步行3小时',
      price: 298,
      originalPrice: 358,
      perDay: 40,
      tour: true,
      ahead: [1, 20],
      ages: [12, 65],
      includes: ['城区往返巴士', '大门票与索道上行', '山脚民宿1晚', '持证领队', '山顶早餐', '户外保险'],
      tags: ['小团出行', '领队陪同'],
    },
  ],
  鹿溪峡谷: [
    {
      letter: 'PA',
      goodsCode: 'G1002P',
      name: '鹿溪漂流成人票',
      forWhom: '18至60周岁，身体健康',
      price: 158,
      originalPrice: 198,
      perDay: 400,
      ages: [18, 60],
      slots: [
        ['第一漂', '10:00', '12:00'],
        ['第二漂', '13:00', '15:00'],
        ['第三漂', '15:00', '17:00'],
      ],
      startsOnTime: true,
      cancelCondition: cancelConditions.BY_RULES,
      includes: ['峡谷大门票1张', '全程漂流1次', '救生衣与头盔', '更衣柜'],
      tags: ['含大门票', '分场下水'],
    },
    {
      letter: 'PC',
      goodsCode: 'G1002P',
      name: '鹿溪漂流儿童票',
      forWhom: '身高1.2至1.5米，须成人同船',
      price: 98,
      originalPrice: 128,
      perDay: 400,
      slots: [
        ['第一漂', '10:00', '12:00'],
        ['第二漂', '13:00', '15:00'],
        ['第三漂', '15:00', '17:00'],
      ],
      startsOnTime: true,
      cancelCondition: cancelConditions.BY_RULES,
      includes: ['峡谷大门票1张', '全程漂流1次', '救生衣与头盔', '更衣柜'],
      tags: ['含大门票', '分场下水'],
    },
  ],
  松泉古镇: [
    {
      letter: 'M',
      name: '老宅展馆联票',
      forWhom: everybody,
      price: 45,
      originalPrice: 60,
      cancelCondition: cancelConditions.ANYTIME,
      includes: ['盐茶商会馆', '沈家老宅', '蓝染坊参观'],
      tags: ['三馆通票', '随时退'],
    },
    {
      letter: 'Y',
      name: '松泉河夜游船票',
      forWhom: everybody,
      price: 68,
      originalPrice: 88,
      perDay: 240,
      slots: [
        ['首班', '19:00', '19:40'],
        ['次班', '20:00', '20:40'],
        ['末班', '21:00', '21:40'],
      ],
      startsOnTime: true,
      includes: ['夜游船票1张', '船上热茶1杯'],
      tags: ['夜游', '准点开船'],
    },
    {
      letter: 'X',
      name: '傩戏夜场《灯下有山》',
      forWhom: '1.2米以上，凭票对号入座',
      price: 128,
      originalPrice: 168,
      perDay: 360,
      slots: [
        ['第一场', '19:30', '20:30'],
        ['第二场', '21:00', '22:00'],
      ],
      startsOnTime: true,
      seats: { 堂前区: 60, 天井区: 80, 楼上雅座: 40 },
      ahead: [0, 15],
      perOrder: [1, 6],
      includes: ['演出票1张', '节目单1份'],
      tags: ['选座', '60分钟'],
    },
    {
      letter: 'W',
      name: '古镇东停车场免费预约',
      forWhom: '自驾游客，每车一单',
      price: 0,
      originalPrice: 0,
      perDay: 200,
      cancelCondition: cancelConditions.ANYTIME,
      perOrder: [1, 1],
      ahead: [0, 7],
      includes: ['车位预留4小时'],
      tags: ['免费'],
    },
    {
      letter: 'P',
      name: '古镇手艺畅玩卡（10点）',
      forWhom: everybody,
      price: 98,
      originalPrice: 150,
      perDay: 100,
      cancelCondition: cancelConditions.ANYTIME,
      points: {
        total: 10,
        stations: [
          { name: '蓝染坊', cost: 4, minutes: 60, times: 2 },
          { name: '傩面彩绘', cost: 3, minutes: 30, times: 2 },
          { name: '古法榨油坊', cost: 2, minutes: 30, times: 3 },
        ],
      },
      includes: ['10点手艺体验', '三处作坊任选'],
      tags: ['一卡多玩', '随时退'],
    },
  ],
  禾岭梯田: [
    family('禾岭梯田', 129, 150),
    {
      letter: 'D',
      name: '禾岭梯田门票＋观光车',
      forWhom: everybody,
      price: 85,
      originalPrice: 100,
      includes: ['景区大门票1张', '观光车往返', '一号观景台'],
      tags: ['含观光车', '看日出'],
    },
  ],
  青崖洞天: [
    family('青崖洞天', 209, 245),
    {
      letter: 'B',
      name: '青崖洞天门票＋地下河游船',
      forWhom: everybody,
      price: 138,
      originalPrice: 158,
      perDay: 600,
      slots: [
        ['上午场', '09:00', '12:00'],
        ['下午场', '12:00', '16:30'],
      ],
      includes: ['景区大门票1张', '地下河游船1次', '语音导览'],
      tags: ['含游船', '冬暖夏凉'],
    },
  ],
  篁坪竹海: [
    family('篁坪竹海', 149, 175),
    {
      letter: 'Q',
      name: '篁坪竹海门票＋骑行',
      forWhom: '12周岁以上',
      price: 99,
      originalPrice: 118,
      ages: [12, 70],
      includes: ['景区大门票1张', '山地车2小时', '头盔'],
      tags: ['含骑行', '12公里绿道'],
    },
  ],
  月汀湖: [
    {
      letter: 'B',
      name: '月汀湖日落游船票',
      forWhom: everybody,
      price: 78,
      originalPrice: 98,
      perDay: 320,
      slots: [
        ['日落前班', '16:30', '17:30'],
        ['日落班', '17:30', '18:30'],
      ],
      startsOnTime: true,
      includes: ['环湖大门票1张', '游船60分钟', '月牙洲停靠'],
      tags: ['含大门票', '看日落'],
    },
    {
      letter: 'E',
      name: '月汀湖荷灯节门票',
      forWhom: everybody,
      price: 58,
      originalPrice: 88,
      onSale: [-40, -3],
      includes: ['夜场大门票1张', '荷灯1盏'],
      tags: ['限时活动'],
    },
  ],
  霁川古城: [
    {
      letter: 'Y',
      name: '望川楼夜游票',
      forWhom: everybody,
      price: 48,
      originalPrice: 60,
      perDay: 500,
      slots: [
        ['灯前场', '18:00', '19:30'],
        ['灯光秀场', '19:30', '21:00'],
      ],
      includes: ['登楼票1张', '灯光秀观景台', '盖碗茶1杯'],
      tags: ['夜游', '看灯光秀'],
    },
  ],
  暖水谷温泉: [
    {
      letter: 'T',
      name: '暖水谷温泉任选票',
      forWhom: '儿童须由成人陪同',
      price: 158,
      originalPrice: 198,
      perDay: 300,
      specs: {
        groups: [
          {
            key: 'SESSION',
            name: '场次',
            values: [
              { name: '日场', extra: 0 },
              { name: '夜场', extra: 30 },
            ],
          },
          {
            key: 'POOLS',
            name: '汤区',
            values: [
              { name: '林间汤区', extra: 0 },
              { name: '望松汤区', extra: 80 },
            ],
          },
        ],
        persons: [
          { name: '成人', share: 1 },
          { name: '儿童', share: 0.5, with: '成人' },
        ],
      },
      cancelCondition: cancelConditions.BY_RULES,
      includes: ['温泉票1张', '浴巾与储物柜', '姜茶'],
      tags: ['任选场次', '亲子'],
    },
  ],
  雪见坪滑雪场: [
    {
      letter: 'T',
      name: '雪见坪滑雪票（含雪具）',
      forWhom: '6周岁以上，初学者请走魔毯区',
      price: 128,
      originalPrice: 168,
      perDay: 500,
      specs: {
        groups: [
          {
            key: 'HOURS',
            name: '时长',
            values: [
              { name: '2小时', extra: 0 },
              { name: '4小时', extra: 60 },
              { name: '全天', extra: 130 },
            ],
          },
        ],
      },
      includes: ['滑雪票1张', '雪板、雪鞋、雪杖', '魔毯与缆车'],
      tags: ['含雪具', '免押金'],
    },
    {
      letter: 'J',
      name: '雪见坪教练课',
      forWhom: '6至60周岁',
      price: 320,
      originalPrice: 380,
      perDay: 24,
      slots: [
        ['上午课', '09:30', '11:30'],
        ['下午课', '13:30', '15:30'],
      ],
      specs: {
        groups: [
          {
            key: 'BOARD',
            name: '板型',
            values: [
              { name: '单板', extra: 0 },
              { name: '双板', extra: 0 },
            ],
          },
        ],
        bySession: true,
      },
      ahead: [1, 14],
      ages: [6, 60],
      includes: ['教练授课2小时', '初级道使用'],
      tags: ['一对一', '持证教练'],
    },
    {
      letter: 'Z',
      name: '雪见坪雪季早鸟票',
      forWhom: everybody,
      price: 99,
      originalPrice: 180,
      onSale: [20, 60],
      includes: ['滑雪票1张（不含雪具）'],
      tags: ['早鸟价'],
    },
  ],
  霁川博物馆: [
    {
      letter: 'Y',
      name: '霁川博物馆免费预约',
      forWhom: '每位观众都要预约，凭身份证入馆',
      price: 0,
      originalPrice: 0,
      perDay: 1500,
      realName: true,
      cancelCondition: cancelConditions.ANYTIME,
      perOrder: [1, 5],
      ahead: [0, 7],
      slots: [
        ['上午', '09:00', '12:00'],
        ['下午', '12:00', '16:00'],
      ],
      includes: ['常设展厅参观'],
      tags: ['免费', '分时入馆'],
    },
    {
      letter: 'K',
      name: '博物馆研学课《一盏鹿灯》',
      forWhom: '7至14周岁',
      price: 88,
      originalPrice: 108,
      perDay: 30,
      ages: [7, 14],
      ahead: [1, 30],
      includes: ['讲师带看镇馆之宝', '材料包1份'],
      tags: ['亲子研学', '90分钟'],
    },
  ],
}

/**
 * Completes the facts of one ticket. `letter` and `slots` are taken out of `facts` first: the
 * letter isn't part of a ticket, and the raw slot tuples would otherwise overwrite the converted
 * slots when the rest is spread. `index` is the position among all tickets of the area, the
 * standard ones included.
 */
function ticket(area: ScenicArea, { letter, slots, ...facts }: Facts, index: number): Ticket {
  // The defaults have to come before the spread, which replaces those that the facts give. This is
  // how both rafting tickets get the common goods code G1002P instead of G1002PA and G1002PC, and
  // the museum's free booking gets named holders without being 5A. The id leaves one digit for the
  // index: 1001 × 10 + 6 = 10016 is the last ticket of 云隐山. An eleventh ticket would get 10020,
  // the first id of the next area.
  return {
    id: `${Number(area.id) * 10 + index}`,
    productCode: `${area.marlixScenicCode}-${letter}`,
    goodsCode: `G${area.id}${letter}`,
    scenicCode: area.marlixScenicCode,
    scenicId: area.id,
    originalPrice: facts.price,
    perDay: area.levelDesc === '5A' ? 3000 : 800,
    realName: area.levelDesc === '5A',
    cancelCondition: cancelConditions.IN_TIME,
    includes: [],
    tags: [],
    slots: slots?.map(([name, begins, ends], number) => ({ code: `T${number + 1}`, name, begins, ends })),
    ...facts,
  }
}

/**
 * Areas with status 0 are left out, but one that is merely closed stays, so 九叠瀑布 has the tickets
 * 10110 to 10112. The standard tickets come first and the special ones follow, with one index
 * running through both. A ticket inserted in the middle therefore shifts the ids after it, and a
 * price that changes to or from 0 shifts all special tickets of the area by three. Labels and
 * recommendations refer to these ids, so append new tickets at the end. An area without an entry
 * in `special` simply has no more than the standard ones.
 */
export const tickets: Ticket[] = fixed(
  scenicAreas
    .filter(({ status }) => status)
    .flatMap((area) =>
      [...(area.price ? standard(area) : []), ...(special[area.name] ?? [])].map((facts, index) =>
        ticket(area, facts, index),
      ),
    ),
)
