/*
 * Tells whether a member may play a game, plays it and files what was won. `play` first goes
 * through `check`, then counts the play, takes the next result from the game's fixed sequence and
 * passes a prize on to `win`. That files a record in `prizes` and gives out coupons or points. The
 * address and winner routes work on the same records, and `plays` holds the counts that decide
 * both the daily limit and the next result.
 */
import type { Activity } from '@/pages/myPKG/invite/api'
import type { PlayResponse, PlayCheck } from '@/pages/luckyWheel/games'
import type { PrizeRecord, Reward } from '@/pages/luckyWheel/prizes'
import { games, kindOf, prizeRecord, prizes, rewards, type StoredGame, type StoredPrize } from './games/records'
import { activities } from './invitations'
import { giveCoupon } from './marlixCoupons'
import { changePoints } from './members/cardPoints'
import { features, refuse, state, vendor, vendorPage, visitors, web, type VendorPageQuery } from './server'
import { day, moment } from './world'

/** The vendor's games: wheel, red-packet rain, scratch card and gift bag. */

const find = (code: string) => games.value.find((one) => one.code === code) ?? refuse('活动不存在')

/** How often members have played, and how often today. */
const plays = state<Record<string, number>>('gamePlays', () => ({}))
/**
 * Has no date, so a member's place in the sequence carries over from day to day.
 */
const total = (code: string, memberId: string) => `${code}/${memberId}`
/**
 * The date in the key makes the daily count start at zero each day without any reset.
 */
const today = (code: string, memberId: string) => `${code}/${memberId}/${day()}`

interface Player {
  code: string
  memberId?: string
}

/**
 * The dates are tested before the membership, so a caller without a member id also learns that a
 * game is over. After two plays of a game with five chances, `dayAvaibleTimes` is 3.
 */
function check({ code, memberId }: Player): PlayCheck {
  const game = find(code)
  const no = (reason: string): PlayCheck => ({ ifCanPlay: 'F', reason, dayAvaibleTimes: 0 })
  if (game.startDate! > moment()) return no('活动尚未开始，敬请期待')
  if (game.endDate! < moment()) return no('活动已结束，感谢您的关注')
  if (!memberId) return no('请先登录并开通会员')
  const left = game.chances - (plays.value[today(code, memberId)] ?? 0)
  return left > 0 ? { ifCanPlay: 'T', dayAvaibleTimes: left } : no('今天的机会已用完，明天再来吧')
}

function play({ code, memberId = '', score }: Player & { score?: number }): PlayResponse {
  const { ifCanPlay, reason } = check({ code, memberId })
  if (ifCanPlay !== 'T') return { msg: reason }
  const game = find(code)
  // This is the number of earlier plays, read before it is raised, and serves as the index of the
  // result. With the five results 1, 0, 3, 2, 4, the sixth play has count 5, and 5 % 5 = 0 gives
  // level 1 again.
  const count = plays.value[total(code, memberId)] ?? 0
  plays.value[total(code, memberId)] = count + 1
  plays.value[today(code, memberId)] = (plays.value[today(code, memberId)] ?? 0) + 1

  // A player who has caught nothing wins nothing.
  const level = score === 0 ? 0 : game.outcomes[count % game.outcomes.length]
  // Level 0 belongs to no reward, so a blank result finds nothing and leads to the losing answer.
  // The play has been counted by then in either case.
  const prize = rewards[kindOf(code)]().find(({ prizeLevelNo }) => prizeLevelNo === level)
  const currentTime = moment()
  if (!prize) {
    return { code: 0, msg: '差一点点，再试一次', unprizeReason: '礼包已被抢空', currentTime, prize: { uuid: '' } }
  }
  return {
    code: 1,
    msg: `恭喜您获得${prize.name}一份`,
    currentTime,
    prize: { ...prize, ...win(game, prize, memberId) },
  }
}

function win(game: StoredGame, prize: Reward, memberId: string) {
  const winner = visitors.value.find(({ member }) => member?.memberId === memberId)?.member ?? refuse('会员不存在')
  const record = prizeRecord(game, prize, winner)
  prizes.value.unshift(record)
  // Coupons for types 2 and 6 are given at once, while goods of type 1 wait for an address. A
  // prize without `integratePrize` changes the points by 0.
  if (prize.prizeType === 2) giveCoupon(memberId, 'C5115')
  if (prize.prizeType === 6) giveCoupon(memberId, 'C5116')
  // Members without a card can play, too.
  if (winner.cardId) changePoints(winner, { by: prize.integratePrize ?? 0 })
  return { recordUuid: record.uuid, prizeState: record.prizeState }
}

interface Delivery {
  recordUuid: string
  name: string
  mobile: string
  address: string
}

export default [
  // For the vendor, invitation activities are games, too.
  vendor.get<StoredGame | Activity | null, { code: string }>(
    '/api/wechat/platform/game/gameinfo.json',
    ({ params }) => games.value.find(({ code }) => code === params.code) ?? activities[params.code] ?? null,
  ),
  vendor.get<Reward[], { code: string }>('/api/wechat/platform/game/rewardlist', ({ params }) =>
    rewards[kindOf(find(params.code).code)](),
  ),
  vendor.get<PlayCheck, Player>('/api/wechat/platform/game/ifcanplay.json', ({ params }) => check(params)),
  vendor.get<PlayResponse, Player & { score?: number }>('/api/wechat/platform/game/gamestart.json', ({ params }) =>
    play(params),
  ),
  vendor.get<null, Delivery>('/api/wechat/platform/game/savePrizeAddress', ({ params }) => {
    const { recordUuid, name, mobile, address } = params
    const record = prizes.value.find(({ uuid }) => uuid === recordUuid) ?? refuse('中奖记录不存在')
    // Must come before the test of the state: a record with an address has state 1 and would
    // otherwise be reported as expired.
    if (record.deliveryAddress) refuse('收货信息已提交，不可更改')
    if (record.prizeState !== 0) refuse('奖品已过期')
    if (!name || !mobile || !address) refuse('请填写完整的收货信息')
    // The state changes together with the address, so a second submission is refused.
    Object.assign(record, { deliveryReceiver: name, contact: mobile, deliveryAddress: address, prizeState: 1 })
    return null
  }),
  // Without a `memberId` it returns the prizes of all members, with their phone numbers and addresses.
  features.post<{ datas: PrizeRecord[]; totalRows: string }, VendorPageQuery & Partial<Player>>(
    '/marlix/game/prizeWinner',
    ({ params: { code, memberId, ...query } }) => {
      // An empty filter matches every record; if both are given, both must match.
      const isAsked = (one: StoredPrize) =>
        (!code || one.activityCode === code) && (!memberId || one.memberId === memberId)
      const { datas, totalRows } = vendorPage(prizes.value.filter(isAsked), query)
      return { datas, totalRows: `${totalRows}` }
    },
  ),

  /** For tests: changes a game, such as how long its rain lasts, or the results of the next plays. */
  web.post<null, Partial<StoredGame> & { code: string }>('sandbox/game', ({ params }) => {
    // The counts in `plays` stay as they are, so new outcomes don't start at their beginning for a
    // member who has played. After three plays, outcomes of 1, 0 continue at 3 % 2 = 1, which is
    // no prize.
    Object.assign(find(params.code), params)
    return null
  }),
]
