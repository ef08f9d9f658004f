import { createHash } from 'node:crypto'
import type { CardFace, CardMovement, CardMovements, CardPoints } from '@/pages/myPKG/memberCard/api'
import { pointsOf } from './members/cardPoints'
import { picture, refuse, state, vendor, vendorPage, visitors, web, type VendorPageQuery } from './server'
import { isVerified } from './verification'
import { cardlessMember, day, minutes, moment } from './world'
import type { Member, MemberCard } from './world/people'

/** The vendor's member cards: their money and points, pay codes and passwords, and cards that can be bound. */

const members = () => visitors.value.flatMap(({ member }) => member ?? [])
const findMember = (memberId?: string): Member =>
  members().find((one) => one.memberId === memberId) ?? refuse('会员不存在')
const findHolder = (cardId?: string): Member =>
  members().find((one) => one.cardListDto.some((card) => card.cardId === cardId)) ?? refuse('会员卡不存在')
const findCard = (cardId?: string): MemberCard =>
  findHolder(cardId).cardListDto.find((card) => card.cardId === cardId) ?? refuse('会员卡不存在')

/* ---------- money ---------- */

const toFen = (yuan: number) => Math.round(yuan * 100)

/** An entry of a card's history: its kind, the place, and the amount in fen, which is negative for a payment. */
type Past = [type: string, place: string, fen: number]
const pasts: Record<string, Past[]> = {
  620001001001: [
    ['餐饮消费', '云隐山游客中心咖啡厅', -3800],
    ['商品消费', '古城文创商店', -5650],
    ['赠送', '会员充值活动', 6000],
    ['充值', '微信充值', 50_000],
    ...Array.from({ length: 12 }, (_, index): Past => ['餐饮消费', '鹿溪峡谷补给站', -(1200 + (index % 4) * 350)]),
    ['客房消费', '云隐山居', -26_800],
    ['退款', '鹿溪漂流码头', 9800],
  ],
  620001006001: [
    ['充值', '微信充值', 100_010],
    ['赠送', '会员充值活动', 30_020],
    ['客房消费', '云隐山居', -68_800],
  ],
  620001006002: [['餐饮消费', '古城小馆', -11_150]],
}

/** Moves the times of earlier days into the opening hours. */
function atDay(time: string): string {
  if (time.startsWith(day())) return time
  const [hour = 0, minute = 0] = time.slice(11, 16).split(':').map(Number)
  const shown = 540 + Math.floor((hour * 60 + minute) / 2)
  return `${time.slice(0, 10)} ${[shown / 60, shown % 60].map((part) => `${Math.floor(part)}`.padStart(2, '0')).join(':')}:00`
}

/** The card's history, the newest entry first. It begins this month, and results in the card's current balance. */
function pastMovements({ cardNo, accountAllBalance }: MemberCard): CardMovement[] {
  const past = pasts[cardNo] ?? []
  const passed = (Date.now() - Date.parse(`${day().slice(0, 7)}-01T00:00:00+08:00`)) / 60_000
  let rest = accountAllBalance
  return past.map(([accountType, hotelDescript, fen], index) => {
    const balanceUsable = rest / 100
    rest -= fen
    return {
      accountType,
      hotelDescript,
      balanceUsable,
      actFlag: fen > 0 ? 'PA' : 'CO',
      amount: Math.abs(fen) / 100,
      createDate: atDay(minutes(-(passed * (index + 0.5)) / past.length)),
    }
  })
}

const movements = state<Record<string, CardMovement[]>>('cardMovements', () =>
  Object.fromEntries(
    members()
      .flatMap(({ cardListDto }) => cardListDto)
      .map((card) => [card.cardId, pastMovements(card)]),
  ),
)

/** The member's record has the fields of the first card, and the sum of all cards' balances. */
function sumUp(member: Member): void {
  Object.assign(member, member.cardListDto[0])
  member.memberBalanceUsable = member.cardListDto.reduce((fen, one) => fen + one.accountAllBalance, 0) / 100
}

/** Takes money from a card: first the amount that was paid in, then the bonus. */
function charge(cardId: string, fen: number, place: string): void {
  const card = findCard(cardId)
  if (card.accountAllBalance < fen) refuse('余额不足')
  // Read before the balance changes, as the first reading derives the history from it.
  const history = (movements.value[cardId] ??= [])
  const own = Math.min(fen, toFen(card.accountBalance))
  card.accountBalance = (toFen(card.accountBalance) - own) / 100
  card.accountTreatBalance = (toFen(card.accountTreatBalance) - fen + own) / 100
  card.accountAllBalance -= fen
  history.unshift({
    accountType: '消费',
    actFlag: 'CO',
    amount: fen / 100,
    hotelDescript: place,
    balanceUsable: card.accountAllBalance / 100,
    createDate: moment(),
  })
  sumUp(findHolder(cardId))
}

const sumOf = (list: CardMovement[], isIn: boolean) =>
  list.reduce((fen, one) => fen + ((one.actFlag === 'PA') === isIn ? toFen(Number(one.amount)) : 0), 0) / 100

/** The newest pay code of each card. It can be used once. */
const payCodes = state<Record<string, string>>('payCodes', () => ({}))
/** The passwords that members have set, by card or member. */
const passwords = state<Record<string, string>>('cardPasswords', () => ({}))

function setPassword(of: string, member: Member, { mobile, newPassword }: { mobile: string; newPassword: string }) {
  if (mobile !== member.mobile || !isVerified(mobile)) refuse('请先验证手机号')
  passwords.value[of] = newPassword
}

/* ---------- cards to be bound ---------- */

/** Printed cards, with their passwords and balances in yuan. The first one is on the guide's picture. */
const printed = [
  { cardNo: '880020260001', password: '668899', money: 200 },
  { cardNo: '880020260002', password: '112233', money: 50 },
]

const digest = (text: string) => createHash('md5').update(text).digest('hex')

function bind(member: Member, cardNo: string, authCode: string): { result: number; msg: string } {
  const card = printed.find((one) => one.cardNo === cardNo && digest(one.password) === authCode)
  if (!card) return { result: 2, msg: '卡号或密码错误' }
  if (members().some(({ cardListDto }) => cardListDto.some((one) => one.cardNo === cardNo)))
    return { result: 3, msg: '该卡已被绑定' }
  const bound: MemberCard = {
    cardId: cardNo.slice(-6),
    cardNo,
    cardType: 'GIFTCARD',
    cardFlag: 'CONSUMER',
    dateEnd: day(730),
    cardLevel: 'XF',
    cardLevelDescript: '文旅消费卡',
    cardLevelListOrder: 9,
    pointBalance: 0,
    accountBalance: card.money,
    accountTreatBalance: 0,
    accountAllBalance: toFen(card.money),
  }
  member.cardListDto.push(bound)
  movements.value[bound.cardId] = [
    {
      accountType: '绑定充值',
      actFlag: 'PA',
      amount: card.money,
      hotelDescript: '消费卡绑定',
      balanceUsable: card.money,
      createDate: moment(),
    },
  ]
  sumUp(member)
  return { result: 0, msg: '' }
}

const levelName = { V1: '银卡', V2: '金卡', V3: '铂金卡' } as Record<string, string>

export default [
  vendor.get<{ result: string }, { memberId: string; cardId: string }>(
    '/api/member/generatePayCodeForCard.json',
    ({ params: { memberId, cardId } }) => {
      if (findHolder(cardId).memberId !== memberId) refuse('会员卡不存在')
      const digits = Array.from({ length: 14 }, () => Math.floor(Math.random() * 10)).join('')
      return { result: (payCodes.value[cardId] = `6288${digits}`) }
    },
  ),
  vendor.get<CardMovements, VendorPageQuery & { cardId: string; beginDate: string; endDate: string }>(
    '/api/member/getAccountIncludeTreatList.json',
    ({ params }) => {
      findCard(params.cardId)
      const list = (movements.value[params.cardId] ?? []).filter(
        ({ createDate }) => createDate! >= params.beginDate && createDate! <= `${params.endDate} 23:59:59`,
      )
      const { datas, totalRows } = vendorPage(list, params)
      return {
        sumRecharge: sumOf(list, true),
        sumPay: sumOf(list, false),
        totalRows,
        accountList: datas,
      }
    },
  ),
  vendor.get<{ cardRule: string }, { cardType?: string; cardLevel?: string }>(
    '/api/membercard/rechargeRule.json',
    ({ params }) => ({
      cardRule: `<h3>${levelName[params.cardLevel ?? ''] ?? '会员'}储值说明</h3>
<p>1. 储值金额可在霁川文旅旗下酒店、餐厅、景区和商店使用，不找零、不提现。</p>
<p>2. 赠送金额在充值金额用完后自动抵扣，退款按原路退回卡内。</p>
<p>3. 付款码仅供本人当面出示，每个付款码只能使用一次。</p>
<p>4. 储值卡有效期内余额可累积，到期后可到游客中心办理延期。</p>`,
    }),
  ),
  vendor.get<CardPoints, VendorPageQuery & { cardId: string }>('/api/member/listPoint.json', ({ params }) => {
    const card = findCard(params.cardId)
    const { cardNo, pointBalance } = card
    const { datas, totalRows } = vendorPage(pointsOf(card), params)
    return { cardNo, pointBalance, totalRows, cardPointList: datas }
  }),
  vendor.post<CardFace[], { cardInfos: { cardCode: string; planCode: string }[] }>(
    '/api/member/listFaceConfigByCardCodes',
    ({ params }) =>
      [...new Set(params.cardInfos.map(({ cardCode }) => cardCode))]
        .filter((cardCode) => levelName[cardCode])
        .map((cardCode) => ({ cardCode, faceAttr: picture(`member/face/${cardCode}.png`) })),
  ),
  vendor.post<{ result: number; msg: string }, { memberId?: string; cardNo: string; authCode: string }>(
    '/api/member/bindCardToMember',
    ({ params, visitor }) => {
      const member = params.memberId ? findMember(params.memberId) : cardlessMember(visitor)
      const response = bind(member, params.cardNo, params.authCode)
      // The app tells visitors who aren't members yet to bind a card.
      if (!response.result) Object.assign(visitor, { member, status: 1 })
      return response
    },
  ),
  vendor.get<null, { cardId: string; mobile: string; newPassword: string }>(
    '/api/member/changeCardPass.json',
    ({ params }) => {
      setPassword(params.cardId, findHolder(params.cardId), params)
      return null
    },
  ),
  vendor.post<string, { mobile: string; newPassword: string }>('/api/member/changeMemberPass.json', ({ params }) => {
    const member = members().find(({ mobile }) => mobile === params.mobile) ?? refuse('会员不存在')
    setPassword(member.memberId, member, params)
    return member.memberId
  }),

  /** For tests: simulates a till that scans a pay code. A card with its own password requires it. */
  web.post<{ cardNo: string }, { code: string; yuan: number; password?: string }>(
    'sandbox/till',
    ({ params: { code, yuan, password } }) => {
      const [cardId] = Object.entries(payCodes.value).find(([, one]) => one === code) ?? refuse('付款码无效或已过期')
      if (passwords.value[cardId!] && passwords.value[cardId!] !== password) refuse('支付密码错误')
      charge(cardId!, toFen(yuan), '游客中心收银台')
      delete payCodes.value[cardId!]
      return { cardNo: findCard(cardId).cardNo }
    },
  ),
]
