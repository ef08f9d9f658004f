import type {
  DailyTicket,
  SeatArea,
  SpecPrices,
  SpecRule,
  Switch,
  TicketCommonDetail,
  TicketDetail,
  TicketProduct,
  TicketSku,
  TimeSlot,
  TravelDay,
} from '@/pages/scenicPKG/marlixTicket/api'
import { cancelConditions } from '@/utils/marlix/codes'
import { picture } from '../server'
import { day, findScenicArea, priceOn, tickets, type ScenicArea, type Ticket } from '../world'
import { couponsFor } from './coupons'
import { findTicket, isClosed, ticketPrice, ticketsLeft } from './stock'

/** The tickets as records of the vendor. */

const yes = (value: unknown): Switch => (value ? 'T' : 'F')

const areaOf = (ticket: Ticket) => findScenicArea(ticket.scenicId) as ScenicArea

/** The last time to buy a ticket for the same day: an hour before the gate closes. */
function lastSale({ openEndTime }: ScenicArea): string {
  const [hour = 0, minute = 0] = openEndTime.split(':').map(Number)
  return `${`${hour - 1}`.padStart(2, '0')}:${`${minute}`.padStart(2, '0')}:00`
}

const [noMinimum, noMaximum] = [1, 999]

function purchaseRule({ perOrder }: Ticket) {
  const [resrvNumMin, resrvNumMax] = perOrder ?? [noMinimum, noMaximum]
  return { purchaseLimit: perOrder ? 1 : 0, resrvNumMin, resrvNumMax } as const
}

const cancelRule = ({ cancelCondition }: Ticket) => ({
  cancelCondition,
  cancelPrehour: cancelCondition === cancelConditions.IN_TIME ? 24 : null,
  cancelRules:
    cancelCondition === cancelConditions.BY_RULES
      ? [
          { preTime: 48, preTimeEnd: -1, refundRate: 0, refundMoney: 0 },
          { preTime: 24, preTimeEnd: 48, refundRate: 20, refundMoney: 0 },
          { preTime: 0, preTimeEnd: 24, refundRate: 50, refundMoney: 0 },
        ]
      : null,
})

const specRule = ({ specs, period }: Ticket): SpecRule => ({
  ticketType: specs ? 'SPEC' : (period ?? 'COMMON'),
  specChildType: specs ? (specs.bySession ? 'SESSION' : 'GENERAL') : null,
  isOpenSpecSingleDiff: yes(specs?.persons),
})

const pictures = (ticket: Ticket) => {
  const { coverUrl, imageList } = areaOf(ticket)
  const first = tickets.filter(({ scenicId }) => scenicId === ticket.scenicId).indexOf(ticket)
  const all = [coverUrl, ...imageList]
  return [...all.slice(first % all.length), ...all.slice(0, first % all.length)].slice(0, 4)
}

/** The number sold before the sandbox started: always the same for a ticket. */
export const soldBefore = ({ id, perDay }: Ticket) => ((Number(id) * 37) % 90) * Math.ceil(perDay / 20) + 26

const timeFrames = (ticket: Ticket, date: string) =>
  ticket.slots?.map(({ code, name, begins, ends }) => ({
    linkThirdCode: `${ticket.goodsCode}-${code}`,
    saleNum: ticketsLeft(ticket, date, { slot: code }),
    timeFrameCode: code,
    timeFrameName: name,
    beginTime: `${begins}:00`,
    endTime: `${ends}:00`,
  }))

export function productRecord(ticket: Ticket, date = day()): TicketProduct {
  const area = areaOf(ticket)
  const images = pictures(ticket)
  const [earliest, latest] = ticket.ahead ?? [0, 90]
  return {
    productCode: ticket.productCode,
    goodsCode: ticket.goodsCode,
    ticketCode: ticket.productCode,
    ticketGoodsCode: ticket.goodsCode,
    scenicCode: ticket.scenicCode,
    scenicSpotCode: ticket.scenicCode,
    unitCode: ticket.scenicCode,
    category: ticket.tour ? 'LINE' : 'TICKET',
    name: ticket.name,
    goodsName: ticket.name,
    goodsShortName: ticket.includes.join('＋'),
    picture: images[0],
    pictureUrl: images.join(';'),
    posterPicture: images[0],
    description: introduction(ticket),
    bookingNotice: notes(ticket),
    tags: ticket.tags.map((tagName, index) => ({ tagCode: `${index + 1}`, tagName })),
    supplierName: `霁川市${area.name}旅游服务有限公司`,
    realPrice: ticketPrice(ticket, date),
    originalPrice: ticketPrice(ticket, date, ticket.originalPrice),
    price: ticketPrice(ticket, date),
    saleNum: ticketsLeft(ticket, date),
    soldNum: soldBefore(ticket),
    isClosed: yes(isClosed(ticket, date)),
    beginDate: day(ticket.onSale?.[0] ?? -200),
    preTimeMin: earliest,
    preTimeMax: latest,
    todayBuyBeginTime: '00:00:01',
    todayBuyEndTime: lastSale(area),
    realName: ticket.realName,
    isNeedIdNo: yes(ticket.realName || ticket.needsIdNo),
    isOpenChooseArea: yes(ticket.seats),
    suitCoupon: couponsFor(ticket).join(','),
    isAllowCoupon: yes(couponsFor(ticket).length),
    timeFrameList: timeFrames(ticket, date),
    ...purchaseRule(ticket),
    ...cancelRule(ticket),
    ...specRule(ticket),
  }
}

/** The record of a product on a day. `code` may also stand for a combination of specifications. */
export function findProduct(code: string, date: string): TicketProduct {
  const ticket = findTicket(code)
  const combined = ticket.specs && specRecords(ticket, date).skuList?.find(({ productCode }) => productCode === code)
  return combined || productRecord(ticket, date)
}

/** The detail of a product, with today's price. `saleNum` says whether anything is left in the next days. */
export function detailRecord(ticket: Ticket): TicketDetail {
  const product = productRecord(ticket)
  const soon = [0, 1, 2, 3].map((later) => ticketsLeft(ticket, day(later)))
  return {
    ...product,
    picture: pictures(ticket).join(';'),
    saleNum: Math.max(...soon),
    queryTickets: {
      ticketGoodsCode: ticket.goodsCode,
      ticketGenre: ticket.tour ? 'LINE' : 'TICKET',
      onlyBuyToday: 'F',
      beginDate: product.beginDate,
      todayBuyBeginTime: product.todayBuyBeginTime,
      todayBuyEndTime: product.todayBuyEndTime,
      popupReminder: ticket.reminder ?? '',
      bookingNotice: notes(ticket),
      introduction: notes(ticket),
      ...purchaseRule(ticket),
      ...specRule(ticket),
    },
  }
}

export function commonRecord(ticket: Ticket): TicketCommonDetail {
  const area = areaOf(ticket)
  const [firstDay, lastDay] = ticket.onSale ?? [-200, 300]
  return {
    ticketGoodsCode: ticket.goodsCode,
    beginResrvDate: `${day(firstDay)} 00:00:00`,
    endResrvDate: `${day(lastDay)} 23:59:59`,
    todayBuyBeginTime: '00:00:01',
    todayBuyEndTime: lastSale(area),
    beginTime: area.openStartTime,
    endTime: area.openEndTime,
    preTimeMin: ticket.ahead?.[0] ?? 0,
    minAge: ticket.ages?.[0] ?? null,
    maxAge: ticket.ages?.[1] ?? null,
    makeInvoiceType: ticket.price ? 'all' : '',
    policy: introduction(ticket),
    introduction: notes(ticket),
    extraInfo: {
      fieldGroupList: [
        {
          fieldGroupName: '入园须知',
          fieldList: [
            {
              attributeName: '入园方式',
              attributeDesc: ticket.realName ? '凭本人身份证或二维码入园' : '凭订单二维码入园',
            },
            { attributeName: '取票地点', attributeDesc: '无需取票' },
          ],
        },
      ],
      travelList: ticket.tour ? itinerary(area) : null,
    },
    ...purchaseRule(ticket),
    ...cancelRule(ticket),
  }
}

const introduction = (ticket: Ticket) => {
  const { description, imageList } = areaOf(ticket)
  const included = ticket.includes.map((item) => `<li>${item}</li>`).join('')
  return `<h3>票里有什么</h3><ul>${included}</ul><h3>适用人群</h3><p>${ticket.forWhom}</p><h3>在这里</h3><p>${description}</p>${imageList
    .slice(0, 2)
    .map((url) => `<p><img src="${url}" alt=""></p>`)
    .join('')}`
}

const notes = (ticket: Ticket) => {
  const { touristInformation, blongPlace, detailArea } = areaOf(ticket)
  const items = touristInformation.split('\n').map((line) => `<p>${line}</p>`)
  return `<h3>温馨提示</h3>${items.join('')}<h3>地址</h3><p>${blongPlace}${detailArea}</p>`
}

const itinerary = ({ name }: ScenicArea): TravelDay[] => [
  {
    day: 1,
    travel: [
      {
        attributeName: '进山',
        pointList: [
          { attributeName: '14:00', attributeDesc: '<p>霁川高铁站南广场集合，乘巴士到山脚</p>' },
          { attributeName: '16:00', attributeDesc: '<p>入住民宿，领队讲解装备</p>' },
        ],
      },
      {
        attributeName: '茶村傍晚',
        pointList: [{ attributeName: '17:30', attributeDesc: '<p>走一段茶马古道，晚餐自理</p>' }],
        spotList: [
          {
            imgUrl: picture('view/63-tea.jpg'),
            spotName: '雾脚茶村',
            intro: '石板路两旁是百年老茶树，日落时分炊烟四起',
          },
        ],
      },
    ],
  },
  {
    day: 2,
    travel: [
      {
        attributeName: '凌晨出发',
        pointList: [{ attributeName: '05:00', attributeDesc: '<p>从雾屏索道下站出发，头灯由领队发放</p>' }],
      },
      {
        attributeName: '揽云台看日出',
        pointList: [{ attributeName: '06:10', attributeDesc: '<p>山顶早餐：热粥、烤红薯、姜茶</p>' }],
        spotList: [
          {
            imgUrl: picture('view/61-pillars.jpg'),
            spotName: '揽云台',
            intro: `${name}看云海最开阔的地方，海拔2380米`,
          },
          { imgUrl: picture('view/62-ropeway.jpg'), spotName: '雾屏索道', intro: '全程2.6公里，上行18分钟' },
        ],
      },
      {
        attributeName: '下山返程',
        pointList: [{ attributeName: '12:30', attributeDesc: '<p>山门午餐自理，14:00返回市区</p>' }],
      },
    ],
  },
]

export const dailyRecord = (ticket: Ticket, date: string): DailyTicket => ({
  rsvDate: date,
  saleNum: ticketsLeft(ticket, date),
  isClosed: yes(isClosed(ticket, date)),
  realPrice: ticketPrice(ticket, date),
})

export const slotRecords = (ticket: Ticket, date: string): TimeSlot[] =>
  (ticket.slots ?? []).map(({ code, name, begins, ends }) => ({
    code,
    name,
    beginTime: `${begins}:00`,
    endTime: `${ends}:00`,
    saleAmount: ticketsLeft(ticket, date, { slot: code }),
    isOpen: 'T',
    latestRsvTime: `${ticket.startsOnTime ? begins : ends}:00`,
    linkThirdCode: `${ticket.goodsCode}-${code}`,
  }))

export const seatRecords = (ticket: Ticket, date: string, slot?: string): SeatArea[] =>
  Object.keys(ticket.seats ?? {}).map((name, index) => ({
    subAreaCode: `S${index + 1}`,
    subAreaName: name,
    saleNum: ticketsLeft(ticket, date, { slot, seats: name }),
  }))

/** All combinations of a ticket's specifications, with their prices. */
export function specRecords(ticket: Ticket, date: string): SpecPrices {
  const { groups, persons } = ticket.specs ?? { groups: [] }
  let combinations = [{ values: [] as string[], price: ticket.price, originalPrice: ticket.originalPrice }]
  for (const { values } of groups) {
    combinations = combinations.flatMap((one) =>
      values.map(({ name, extra }) => ({
        values: [...one.values, name],
        price: one.price + extra,
        originalPrice: one.originalPrice + extra,
      })),
    )
  }
  if (persons) {
    combinations = combinations.flatMap((one) =>
      persons.map(({ name, share }) => ({
        values: [...one.values, name],
        price: Math.round(one.price * share),
        originalPrice: Math.round(one.originalPrice * share),
      })),
    )
  }
  const product = productRecord(ticket, date)
  return {
    skuList: combinations.map(({ values, price, originalPrice }, index): TicketSku => ({
      ...product,
      productCode: `${ticket.productCode}-${index + 1}`,
      skuGroup: values.join(','),
      realPrice: priceOn(date, price),
      price: priceOn(date, price),
      originalPrice: priceOn(date, originalPrice),
    })),
    specList: [
      ...groups.map(({ key, name, values }) => ({
        key,
        name,
        isOpenSingularDiff: 'F' as const,
        specArgs: values.map((value) => ({ specValue: value.name, joinSpecValue: '', openDiff: 'F' as const })),
      })),
      ...(persons
        ? [
            {
              key: 'PERSON',
              name: '人群',
              isOpenSingularDiff: 'T' as const,
              specArgs: persons.map((person) => ({
                specValue: person.name,
                joinSpecValue: person.with ?? '',
                openDiff: yes(person.with),
              })),
            },
          ]
        : []),
    ],
  }
}
