import type { Fact } from '@/components/layout/facts'
import { listOf } from '@/utils/requests/oddAnswers'
import type { BuyTicketDescription, TicketRule } from './tickets'

/** The notes for buyers of an area's tickets, and the refund rules, in words for the visitor. */

const names = (areas: TicketRule['limitAreaCodes']) =>
  listOf(areas)
    .map(({ areaName }) => areaName)
    .join('、')

/** The restrictions for the person who books, or for each visitor. `''` if the tickets are sold without names. */
function holderRules(who: string, rule: TicketRule | null | undefined): string {
  if (!rule || Number(rule.needRealName) !== 1) return ''
  const { limitSex, limitAgeRanges, canAreaCodes, limitAreaCodes, limitCardDays, limitCardNum, limitTripMaxNum } = rule
  const ages = listOf(limitAgeRanges).map(({ min, max }) => `${min}岁-${max}岁`)
  const allowed = names(canAreaCodes)
  const restricted = names(limitAreaCodes)
  return [
    '实名制购票;',
    Number(limitSex) && `仅限${Number(limitSex) === 1 ? '女士' : '男士'}进行购买;`,
    ages.length && `仅${ages.join('、')}可购买；`,
    allowed && `仅${allowed}可购买；`,
    restricted && `${restricted}受到地区购买限制。具体情况请联系当地景区;`,
    Number(limitCardDays) > 0 && `${who}身份证每 ${limitCardDays} 天内限购 ${limitCardNum} 份;`,
    Number(limitTripMaxNum) > 0 && `${who}每个游玩日限购 ${limitTripMaxNum} 份;`,
  ]
    .filter(Boolean)
    .join('')
}

export function buyingNotes(ticket: BuyTicketDescription): Fact[] {
  const { purchaseQuantityAtLeast: least, purchaserSetting, visitorSetting } = ticket
  return [
    { name: '费用说明', value: ticket.packageContent },
    { name: '使用说明', value: ticket.useRule },
    { name: '入园方式', value: ticket.enterWay || '扫描识别二维码入园。' },
    { name: '交通信息', value: ticket.trafficInfo },
    { name: '优待政策', value: ticket.preferlInfo },
    { name: '订单起购', value: Number(least) > 0 && `每个订单起购数量 ${least} 份` },
    { name: '预订人限购', value: holderRules('预订人', purchaserSetting) },
    { name: '游客限购', value: holderRules('游客', visitorSetting) },
  ]
}

const refundModes: Record<string, string> = { 0: '不可退款', 1: '可退款', 2: '可退款，需要审核' }

function refundDays(days: number): string {
  if (days > 1) return `距离游玩日${days}天可退`
  return days === 1 ? '距离游玩日1天可退，游玩日当日不可退' : '游玩日当日可退'
}

export function refundNotes(ticket: BuyTicketDescription): Fact[] {
  const { returnSet, returnDays, expireSetting, autoCheckDays } = ticket
  const expired = (setting: string) => `${expireSetting}` === setting
  return [
    { name: '退款模式', value: refundModes[`${returnSet}`] },
    { name: '可退天数', value: Number(returnSet) > 0 && refundDays(Number(returnDays)) },
    { name: '过期可退', value: expired('0') && `过期${autoCheckDays}日自动退票` },
    { name: '自动检票', value: expired('1') && `过期${autoCheckDays}日自动检票` },
  ]
}
