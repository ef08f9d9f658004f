import type { Draw, DrawPrize, JoinedDraw, PrizeDetail, WonPrize } from '@/pages/luckyWheel/draws/api'
import { giveCoupon } from './marlixCoupons'
import { luckyDraws, picture, refuse, state, web, type Visitor } from './server'
import { moment } from './world'

/**
 * The operator's own lucky draws. 3701 gives three chances, 3702 any number; the first play wins, the second doesn't.
 */

interface Prize {
  name: string
  img: string
  levelStr: string
  /** 1: an exchange code, 2: a coupon, 3: a prize that the visitor has to apply for. */
  type: 1 | 2 | 3
  coupon?: string
  introduce: string
}

interface Lottery {
  id: string
  title: string
  beginTime: string
  endTime: string
  chances?: number
  prizes: Prize[]
  /** The prizes of a visitor's plays in sequence; -1 is none. */
  outcomes: number[]
  others: number
  left: number
}

interface Play {
  draw: string
  time: string
  prize?: number
  recordId?: string
  received?: boolean
  /** From before the sandbox started. */
  past?: true
}

const coupon: Prize = {
  name: '10元观光车券',
  img: 'icon/coupon-red.png',
  levelStr: '三等奖',
  type: 2,
  coupon: 'C5115',
  introduce: '<p>兑换后放入会员优惠券，三十天内乘坐夜游观光车可用。</p>',
}
const ticket: Prize = {
  name: '云隐山索道双人票',
  img: 'scenic/37-ropeway.jpg',
  levelStr: '一等奖',
  type: 1,
  introduce: '<p>凭兑换码在<b>索道售票窗口</b>换取当日双人往返票。</p>',
}
const gift = (name: string, ware: string, levelStr: string): Prize => ({
  name,
  img: `goods/37-${ware}.jpg`,
  levelStr,
  type: 3,
  introduce: '<p>中奖后请联系客服登记，可到游客中心领取，也可以邮寄。</p>',
})

const lotteries: Lottery[] = [
  {
    id: '3701',
    title: '金秋登高 幸运转盘',
    chances: 3,
    outcomes: [1, -1, 0],
    others: 1286,
    left: 208,
    beginTime: moment(-5, '09:00:00'),
    endTime: moment(20, '23:59:59'),
    prizes: [ticket, coupon, gift('霁川高山云雾茶礼盒', 'tin', '二等奖'), gift('油纸伞', 'umbrella', '四等奖')],
  },
  {
    id: '3702',
    title: '天天好运转一转',
    outcomes: [2, -1, 1, -1, -1, 0, -1],
    others: 5210,
    left: 96,
    beginTime: moment(-30, '00:00:00'),
    endTime: moment(60, '23:59:59'),
    prizes: [
      ...[ticket, coupon, gift('山野蜂蜜', 'honey', '二等奖'), gift('布老虎', 'tiger', '三等奖')],
      ...[gift('苗绣香囊', 'embroidery', '四等奖'), gift('桂花糕', 'cakes', '五等奖'), gift('竹扇', 'fan', '纪念奖')],
    ],
  },
  {
    id: '3703',
    title: '冰雪季开板抽奖',
    chances: 1,
    outcomes: [-1],
    others: 0,
    left: 50,
    beginTime: moment(3, '09:00:00'),
    endTime: moment(40, '23:59:59'),
    prizes: [ticket, coupon],
  },
  {
    id: '3704',
    title: '中秋游园抽奖',
    chances: 1,
    outcomes: [-1],
    others: 3320,
    left: 0,
    beginTime: moment(-40, '09:00:00'),
    endTime: moment(-10, '23:59:59'),
    prizes: [ticket, coupon],
  },
  // All prizes have been won.
  {
    id: '3705',
    title: '夜游打卡抽奖',
    chances: 2,
    outcomes: [-1],
    others: 980,
    left: 0,
    beginTime: moment(-2, '09:00:00'),
    endTime: moment(5, '23:59:59'),
    prizes: [gift('银饰', 'silver', '一等奖')],
  },
]

const plays = state<Record<string, Play[]>>('luckyDraws', () => ({
  1001: [
    { draw: '3702', time: moment(-3, '19:20:11'), prize: 0, recordId: '37900', received: true, past: true },
    { draw: '3702', time: moment(-2, '20:02:45'), past: true },
    { draw: '3704', time: moment(-12, '08:15:30'), past: true },
  ],
}))

const lotteryOf = (id: string) => lotteries.find((one) => one.id === id) ?? refuse('该活动链接无效', '20063')
const playsOf = ({ id }: Visitor, draw?: string) =>
  (plays.value[id] ??= []).filter((play) => !draw || play.draw === draw)

const prizeId = (draw: string, index: number) => `${draw}0${index + 1}`
const drawPrize = ({ id, prizes }: Lottery, index: number): DrawPrize => {
  const { name, img, levelStr } = prizes[index]!
  return { luckyDrawPrizeId: prizeId(id, index), name, levelStr, img: picture(img) }
}

const stateOf = ({ beginTime, endTime }: Lottery) =>
  beginTime > moment() ? '未开始' : endTime < moment() ? '已结束' : '进行中'

function wonPrizes(lottery: Lottery, visitor: Visitor): WonPrize[] {
  return playsOf(visitor, lottery.id)
    .filter(({ recordId }) => recordId)
    .map(({ prize, recordId, received }) => ({
      ...drawPrize(lottery, prize!),
      recordId: recordId!,
      type: lottery.prizes[prize!]!.type,
      isReceiveCoupon: received ? 1 : 0,
    }))
    .reverse()
}

/** Finds a play of the visitor by its record. Visitors can't request the prizes of others. */
function recordOf(visitor: Visitor, recordId: string): Play {
  return playsOf(visitor).find((play) => play.recordId === `${recordId}`) ?? refuse('中奖记录不存在')
}

export default [
  /** The web version of the wheel page is the app itself. Browsers refuse a frame with the URL of its parent page. */
  web.get('h5-mp', ({ request }) => Response.redirect(new URL('/?h5-mp', request.url).href)),

  luckyDraws.post<{ records: JoinedDraw[]; total: number }>('/luckyDraw/queryForPageByUserId', ({ visitor }) => {
    const records = lotteries
      .filter(({ id }) => playsOf(visitor, id).length || visitor.id === '1001')
      .map((lottery): JoinedDraw => {
        const { id, title, beginTime, endTime } = lottery
        const won = wonPrizes(lottery, visitor)
        return {
          id,
          title,
          beginTime,
          endTime,
          state: stateOf(lottery),
          number: playsOf(visitor, id).length,
          winningNumber: won.length,
          redemptionNumber: won.filter((prize) => prize.isReceiveCoupon).length,
        }
      })
    return { records, total: records.length }
  }),

  luckyDraws.post<Draw, { id: string }>('/luckyDraw/queryActivityDetail', ({ params, visitor }) => {
    const lottery = lotteryOf(params.id)
    const { id, title, beginTime, endTime, chances, prizes, others, left } = lottery
    const played = playsOf(visitor, id).length
    return {
      id,
      title,
      beginTime,
      endTime,
      isLimitTimes: chances !== undefined,
      ...(chances !== undefined && { timesLimit: Math.max(0, chances - played) }),
      personNumber: others + (played ? 1 : 0),
      surplusPrizeNum: left,
      prizeDataItems: prizes.map((_, index) => drawPrize(lottery, index)),
      winningPrizeDataItems: wonPrizes(lottery, visitor),
      organizer: '霁川市文化旅游局',
      introduce: '<p>活动期间登录即可参与，奖品数量有限，先到先得。</p><p>同一账号、同一手机号视为同一人。</p>',
    }
  }),

  luckyDraws.post<DrawPrize | null, { id: string }>('/luckyDraw/doExecDraw', ({ params, visitor }) => {
    const lottery = lotteryOf(params.id)
    const { id, chances, outcomes } = lottery
    if (stateOf(lottery) !== '进行中') refuse(`活动${stateOf(lottery)}`)
    const played = playsOf(visitor, id)
    if (chances !== undefined && played.length >= chances) refuse('抽奖次数已用完')
    const prize = outcomes[played.filter(({ past }) => !past).length % outcomes.length]!
    const recordId = `${Date.now()}`
    plays.value[visitor.id]!.push({ draw: id, time: moment(), ...(prize >= 0 && { prize, recordId }) })
    // The prize's id is a number here, and a string in other responses.
    return prize < 0 ? null : { ...drawPrize(lottery, prize), luckyDrawPrizeId: Number(prizeId(id, prize)) }
  }),

  luckyDraws.post<PrizeDetail, { id: string; recordId?: string }>('/luckyDraw/queryPrizeDetail', (ask) => {
    const { id, recordId } = ask.params
    const lottery = lotteryOf(`${id}`.slice(0, 4))
    const index = Number(`${id}`.slice(4)) - 1
    const { type, introduce } = lottery.prizes[index] ?? refuse('奖品不存在')
    const record = recordId ? recordOf(ask.visitor, recordId) : undefined
    const { name, img, levelStr } = drawPrize(lottery, index)
    return {
      name,
      img,
      levelStr,
      prizeType: type,
      introduce,
      beginTime: moment(-5, '00:00:00'),
      endTime: moment(60, '23:59:59'),
      ...(record && { winningTime: record.time, isReceiveCoupon: record.received ? 1 : 0 }),
      ...(record && type === 1 && { code: `JC${record.recordId!.slice(-8).padStart(8, '6')}` }),
      mobile: '0850-5550011',
      wechat: 'jichuan-lvyou',
    }
  }),

  luckyDraws.post<null, { recordId: string }>('/luckyDraw/receiveCoupon', ({ params, visitor }) => {
    const record = recordOf(visitor, params.recordId)
    const { coupon } = lotteryOf(record.draw).prizes[record.prize!]!
    if (!coupon || record.received) refuse(coupon ? '该优惠券已兑换' : '该奖品不是优惠券')
    if (!visitor.member) refuse('请先注册会员，再兑换优惠券')
    giveCoupon(visitor.member!.memberId, coupon!)
    record.received = true
    return null
  }),
]
