import { expect, it } from 'vitest'
import type { Fact } from '@/components/layout/facts'
import { crowdLevel, isOpen, reservationStatus } from './states'
import { buyingNotes, refundNotes } from './ticketNotes'

it.each([
  [8, 10, '拥挤'],
  [9, 10, '爆满'],
  [5, 10, '空闲'],
  [0, 0, '空闲'],
  [1, 0, '爆满'],
])('describes a time slot with %i taken places of %i as %s', (useNum, limitNum, text) => {
  expect(crowdLevel({ useNum, limitNum }).text).toBe(text)
})

it.each([
  [-1, '未到入园时间', true],
  ['0', '等待进入景区', true],
  [1, '已入园', false],
  // A reservation in an unknown state can't be cancelled.
  [9, undefined, false],
  [null, undefined, false],
])('describes a reservation in state %s as %s', (recordStatus, text, open) => {
  const record = { recordStatus: recordStatus as number }
  expect([reservationStatus(record)?.text, isOpen(record)]).toEqual([text, open])
})

const told = (facts: Fact[]) => Object.fromEntries(facts.flatMap(({ name, value }) => (value ? [[name, value]] : [])))

it('says who may buy a ticket, in one sentence for each rule', () => {
  const rule = {
    needRealName: 1,
    limitSex: 2,
    limitAgeRanges: [{ min: 6, max: 18 }],
    limitCardDays: 7,
    limitCardNum: 4,
    limitAreaCodes: [{ areaName: '云隐县' }],
    limitTripMaxNum: 2,
    canAreaCodes: [{ areaName: '霁城区' }],
  }
  const notes = buyingNotes({
    purchaseQuantityAtLeast: 2,
    purchaserSetting: { ...rule, needRealName: 0 } as never,
    visitorSetting: rule as never,
  })
  expect(told(notes)).toEqual({
    入园方式: '扫描识别二维码入园。',
    订单起购: '每个订单起购数量 2 份',
    游客限购:
      '实名制购票;仅限男士进行购买;仅6岁-18岁可购买；仅霁城区可购买；云隐县受到地区购买限制。具体情况请联系当地景区;' +
      '游客身份证每 7 天内限购 4 份;游客每个游玩日限购 2 份;',
  })
})

it.each([
  [{ returnSet: 0, returnDays: 3 }, { 退款模式: '不可退款' }],
  [
    { returnSet: 1, returnDays: 1 },
    { 退款模式: '可退款', 可退天数: '距离游玩日1天可退，游玩日当日不可退' },
  ],
  [
    { returnSet: 2, returnDays: 0, expireSetting: 0, autoCheckDays: 3 },
    { 退款模式: '可退款，需要审核', 可退天数: '游玩日当日可退', 过期可退: '过期3日自动退票' },
  ],
  [{ expireSetting: 1, autoCheckDays: 5 }, { 自动检票: '过期5日自动检票' }],
  [{ expireSetting: null }, {}],
])('says whether and when a ticket can be refunded: %o', (ticket, facts) => {
  expect(told(refundNotes(ticket))).toEqual(facts)
})
