/*
 * Holds the games, their rewards and the won prizes, and builds the data they start with. Each
 * kind yields three games from `names` and `rules`, and the part of a game's code before the
 * hyphen leads back to the rewards of its kind. `prizeRecord` combines a game, a reward and a
 * winner into a record, both for the starting data and for new wins. The starting prizes pick
 * games and rewards by position, so the order of those lists matters.
 */
import type { Game } from '@/pages/luckyWheel/games'
import type { PrizeRecord, PrizeType, Reward } from '@/pages/luckyWheel/prizes'
import { html } from '../reading/html'
import { state } from '../server'
import { day, minutes, moment } from '../world'

/** The vendor's games, their rewards, and the prizes that members have won. */

export interface StoredGame extends Game {
  /** How often each member may play in a day. */
  chances: number
  /**
   * The results of a member's plays in sequence: the level of the reward, or 0 for none. After the last they repeat.
   */
  outcomes: number[]
}

/**
 * The keys are also the codes of the running games. Their order fixes the order of `games`, which
 * `prizes` takes apart by position.
 */
const names = { wheel: '幸运大转盘', rain: '端午红包雨', scratch: '刮刮乐', bag: '出游大礼包' }
export type Kind = keyof typeof names

const rule = html(
  '# 参与规则',
  '1. 活动期间，每位会员每天可参与规定次数，次数当日有效，不累计。',
  '2. 实物奖品请在中奖后填写收货信息，提交后不可更改；逾期未填写视为放弃。',
  '3. 优惠券和积分在中奖后自动发放到会员账户。',
)
const bagNotes = html(
  '1. 礼包内的电子券自领取之日起三十天内有效，过期作废。',
  '2. 每张券限用一次，不找零、不兑现，不与其他优惠同享。',
  '3. 到店使用时请向店员出示券码。',
)

type Rules = Pick<StoredGame, 'chances' | 'outcomes'>

/**
 * An empty `ending` gives the running game, such as code 'wheel' and uuid 'G-wheel'. `facts` comes
 * last, so the other states can replace the dates.
 */
const game = (kind: Kind, ending: string, facts: Rules & Partial<Game>): StoredGame => ({
  uuid: `G-${kind}${ending}`,
  code: `${kind}${ending}`,
  name: names[kind],
  startDate: moment(-3, '00:00:00'),
  endDate: moment(10, '23:59:59'),
  timeLength: 20,
  descript: html('春茶礼盒、手绘帆布袋、景区优惠券、会员积分，天天有惊喜。', 'goods/3001-tea.jpg'),
  ruleIntro: kind === 'bag' ? bagNotes : rule,
  ...facts,
})

/**
 * Each number of chances equals the length of its sequence, so a member who uses all of a day's
 * plays gets every result once.
 */
const rules: Record<Kind, Rules> = {
  // The third prize is a gift bag, which isn't on the wheel.
  wheel: { chances: 5, outcomes: [1, 0, 3, 2, 4] },
  rain: { chances: 3, outcomes: [2, 0, 1] },
  scratch: { chances: 2, outcomes: [1, 0] },
  bag: { chances: 2, outcomes: [1, 0] },
}

/** Each game in three states: running ("wheel"), not begun yet ("wheel-soon") and over ("wheel-over"). */
export const games = state<StoredGame[]>('games', () =>
  (Object.keys(names) as Kind[]).flatMap((kind) => [
    game(kind, '', rules[kind]),
    game(kind, '-soon', { ...rules[kind], startDate: moment(2, '10:00:00') }),
    game(kind, '-over', { ...rules[kind], startDate: moment(-40, '00:00:00'), endDate: moment(-10, '23:59:59') }),
  ]),
)

/**
 * Turns 'wheel-over' into 'wheel'. The cast checks nothing, so the code must belong to an existing
 * game; any other prefix has no entry in `rewards`.
 */
export const kindOf = (code: string) => code.split('-')[0] as Kind

/**
 * The level must be unique within a kind: it is part of the uuid, and a play takes the first
 * reward with the drawn level.
 */
const reward = (
  kind: Kind,
  level: number,
  prizeType: PrizeType,
  name: string,
  facts: Partial<Reward> = {},
): Reward => ({
  uuid: `P-${kind}-${level}`,
  name,
  prizeType,
  prizeLevelNo: level,
  ...facts,
})
/**
 * Valid from today for thirty days. The dates are worked out at each call, which is why `rewards`
 * holds functions and not finished lists.
 */
const coupon = (kind: Kind, level: number, name: string) =>
  reward(kind, level, 2, name, { expiredType: 'byDate', startedDate: day(), expiredDate: day(30) })

const goods = (kind: Kind) => reward(kind, 1, 1, '春茶礼盒')
const points = (kind: Kind, level: number) => reward(kind, level, 3, '100积分', { integratePrize: 100 })

/** The rewards of each kind of game. */
export const rewards: Record<Kind, () => Reward[]> = {
  // Level 5 isn't among the wheel's outcomes, so it is won only if these are changed. Keep the
  // order, since `prizes` reads the five by position.
  wheel: () => [
    goods('wheel'),
    coupon('wheel', 2, '观光车券'),
    reward('wheel', 3, 6, '出游大礼包'),
    points('wheel', 4),
    reward('wheel', 5, 1, '手绘帆布袋'),
  ],
  rain: () => [goods('rain'), coupon('rain', 2, '观光车券'), points('rain', 3)],
  scratch: () => [goods('scratch'), coupon('scratch', 2, '观光车券'), points('scratch', 3)],
  bag: () => [reward('bag', 1, 6, '出游大礼包')],
}

export interface StoredPrize extends PrizeRecord {
  memberId: string
}

/**
 * Added to the time in the uuid, so that records made within the same millisecond still differ.
 */
let lastRecord = 0
/**
 * Goods (type 1) start in state 0 and wait for an address; all other prizes start in state 1 and
 * need none. `facts` can override any field, such as the time or the state.
 */
export function prizeRecord(
  { code, name }: Game,
  prize: Reward,
  winner: { memberId: string; name: string; mobile: string },
  facts: Partial<PrizeRecord> = {},
): StoredPrize {
  return {
    uuid: `R${Date.now()}${lastRecord++}`,
    activityCode: code,
    activityName: name,
    zjTime: moment(),
    memberId: winner.memberId,
    zjrName: winner.name,
    memberPhone: winner.mobile,
    prize,
    prizeUuid: prize.uuid,
    prizeState: prize.prizeType === 1 ? 0 : 1,
    deliveryAddress: '',
    deliveryReceiver: '',
    contact: '',
    ...facts,
  }
}

const first = { memberId: '701001', name: '林疏桐', mobile: '13800001001' }
const others = ['周云起', '沈听澜', '田禾', '欧阳小满', '石青', '罗', '苏晚晴', '陈一诺', '白露', '江亭'].map(
  (name, index) => ({ memberId: `7090${index}`, name, mobile: `1390000${6300 + index * 7}` }),
)
const claimed = {
  prizeState: 1,
  deliveryReceiver: '林疏桐',
  contact: '13800001001',
  deliveryAddress: '贵州省贵阳市观山湖区林城东路18号云栖苑6栋1单元1203室',
}

/**
 * The prizes of all members, the newest first. The first visitor has some of each kind and in each state; one record
 * lacks its reward.
 */
export const prizes = state<StoredPrize[]>('prizes', () => {
  // Each kind takes three places, for running, not begun and over. The gaps therefore pick 0 and 2
  // for the wheel, 3 for rain, 6 for scratch and 9 for the bag.
  const [wheel, , wheelOver, rain, , , scratch, , , bag] = games.value as [StoredGame, ...StoredGame[]]
  const [tea, ride, pack, score, canvasBag] = rewards.wheel() as [Reward, Reward, Reward, Reward, Reward]
  const own: [Game | undefined, Reward, Partial<PrizeRecord>][] = [
    [wheel, canvasBag, {}],
    [wheel, tea, { deliveryAddress: null, deliveryReceiver: null, contact: null }],
    [wheel, tea, { prizeState: 2 }],
    [wheel, canvasBag, claimed],
    [wheel, ride, {}],
    [wheel, score, { remark: '双倍积分日，已发放200积分' }],
    [wheel, pack, {}],
    [wheel, null as unknown as Reward, {}],
    ...Array.from({ length: 15 }, (): [Game, Reward, object] => [wheel, score, {}]),
    [scratch, goods('scratch'), { prizeState: 2 }],
    [scratch, points('scratch', 3), {}],
    [rain, coupon('rain', 2, '观光车券'), {}],
    [bag, reward('bag', 1, 6, '出游大礼包'), {}],
    [wheelOver, tea, claimed],
  ]
  // Makes 17 records for each of three games, 197 minutes apart. The step of three goes through
  // all five wheel rewards (0, 3, 1, 4, 2), but with three rewards it stays in place: rain always
  // gives its second and scratch its third.
  const winners = [wheel, rain, scratch].flatMap((one, at) =>
    Array.from({ length: 17 }, (_, index) => {
      const all = rewards[kindOf(one!.code)]()
      return prizeRecord(one!, all[(index * 3 + at) % all.length]!, others[(index + at) % others.length]!, {
        zjTime: minutes(-13 - index * 197),
      })
    }),
  )
  // `prizeRecord` reads the reward's type and uuid, so `tea` fills in where there is none. The
  // original value is then put back, which keeps the null. Each record is a day older than the one
  // before.
  const mine = own.map(([one, prize, facts], index) => ({
    ...prizeRecord(one!, prize ?? tea, first, { zjTime: moment(-1 - index, '19:24:36'), ...facts }),
    prize,
  }))
  // The times sort correctly as text. New wins are put in front, which keeps this order.
  return [...winners, ...mine].sort((a, b) => b.zjTime!.localeCompare(a.zjTime!))
})
