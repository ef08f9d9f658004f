import { expect, it } from 'vitest'
import type { Product } from '@/components/shop/products'
import { destinationTime } from '@/utils/dates'
import { purchaseLimits, refundRule, serviceFacts } from './rules'
import { saleOf } from './sale'

const record = (facts: object) =>
  ({ businessTypeId: '1', skuList: [], specList: [], labels: [], pictureUrl: [], ...facts }) as unknown as Product
const goods = (facts: object) => record({ businessTypeId: '5', ...facts })

it.each([
  [
    { returnSet: 1, returnDays: 1, autoCheckDays: 3, expireSetting: 0 },
    '可退款 · 无需审核 · 距离游玩日1天可退，游玩日当日不可退 · 过期3日自动退票',
  ],
  [{ returnSet: 1, returnDays: 0 }, '可退款 · 无需审核 · 游玩日当日可退'],
  [{ returnSet: 1, returnDays: -2, autoCheckDays: 0, expireSetting: 1 }, '可退款 · 无需审核 · 过期0日自动检票'],
  [{ returnSet: 2, returnDays: null, autoCheckDays: 3 }, '可退款 · 需审核后退款'],
  [{ businessTypeId: '3', returnSet: 2, returnDays: 7 }, '可退款 · 需审核后退款 · 7天内可退款'],
  [{ businessTypeId: '3', returnSet: 0, returnDays: 7 }, '不可退款'],
  [{ returnSet: null, returnDays: 1 }, ''],
])('describes when a product with %j can be refunded', (facts, text) => expect(refundRule(record(facts))).toBe(text))

it.each([
  ['orders per visitor', goods({ limitType: 1, purchaseQuantiyAtMost: 3 }), ['每人限购3单']],
  ['pieces per order', goods({ limitType: 2, purchaseQuantiyAtMost: 3 }), ['每单限购3份']],
  ['0 per day of visit', record({ idMaxNumber: 0, purchaseQuantiyAtMost: 0 }), ['每人每个游玩日限购0份']],
  [
    'for the person who books, even if no real name is needed',
    record({ purchaserSetting: { needRealName: 0, limitCardDays: 7, limitCardNum: 2, limitTripMaxNum: 1 } }),
    ['预订人下单日每7天限购2份\n预订人每个游玩日限购1份'],
  ],
  ['at least two pieces', goods({ purchaseQuantiyAtLeast: 2, canUseBalance: 1 }), ['2份起购', '可余额支付']],
  [
    'flags that are strings',
    record({ aheadDays: '0', canUseBalance: '0', purchaseQuantiyAtMost: '2' }),
    ['每单限购2份'],
  ],
  ['none if there are only minor facts', record({ aheadDays: 2, canUseBalance: 1, purchaseQuantiyAtLeast: 1 }), []],
])('describes limits: %s', (_, product, texts) => expect(serviceFacts(product).map(({ text }) => text)).toEqual(texts))

it('lists the limits of a ticket', () => {
  const holder = { needRealName: 1, limitSex: 1, limitCardDays: 1, limitCardNum: 2 } as const
  const product = record({
    saltBeginTime: '2024-05-01 08:00:00',
    payBeginTime: '08:00',
    payEndTime: '17:00',
    purchaseQuantiyAtLeast: 1,
    purchaseQuantiyAtMost: 0,
    areaSwitch: 1,
    areaCodes: [],
    purchaserSetting: {
      ...holder,
      ageCalculationType: 1,
      limitAgeRanges: [
        { min: 6, max: 18 },
        { min: 60, max: 99 },
      ],
    },
    visitorSetting: { ...holder, needRealName: '1', limitSex: '0', limitCardDays: null },
  })
  expect(purchaseLimits(product, destinationTime('2024-05-01 08:00:00'))).toEqual([
    ['售票时间', '08:00起售，17:00停止销售'],
    ['订单起购', '每单起购数量1份'],
    ['来源地限购', '受到购买限制，具体情况请联系当地景区'],
    ['预订人限购', '实名制购票，仅限女士进行购买，6~18岁、60~99岁可购买，预订人身份证每1天限购2份'],
    ['游客限购', '实名制购票'],
  ])
  const [[, before]] = purchaseLimits(product, destinationTime('2024-04-30 08:00:00')) as [[string, string]]
  expect(before).toBe('2024-05-01 08:00:00开始销售，17:00停止销售')
})

const begun = { saltBeginTime: '2024-05-01 08:00:00' }
const withdrawn = { authed: 1, procureVo: { status: 1, authStatus: 1 } }
it.each<[string, object, string, string, string]>([
  ['always on sale', {}, '2024-05-02 08:00', '', ''],
  ['two days before', begun, '2024-04-29 08:00', '暂未开售', '即将开售，2024年05月01日 08:00:00 开始销售'],
  ['an hour before', begun, '2024-05-01 07:00', '暂未开售', '即将开售，60分00秒后开始销售'],
  ['seconds before', begun, '2024-05-01 07:58:51', '暂未开售', '即将开售，1分09秒后开始销售'],
  ['at its beginning', begun, '2024-05-01 08:00', '', ''],
  ['withdrawn before it began', { ...begun, status: 0 }, '2024-05-01 08:00', '已下架', ''],
  ['sold out when it begins', { ...begun, surplusNum: '0' }, '2024-05-01 08:00', '已售罄', ''],
  ['withdrawn by its merchant', withdrawn, '2024-05-01 08:00', '已下架', ''],
  ['over', { saltEndTime: '2024-05-01 08:00:00' }, '2024-05-01 08:00:01', '暂停销售', '已过销售时间'],
  [
    'with an end that is announced',
    { saltEndTime: '2024-05-03 18:00:00', existEndTime: 1 },
    '2024-05-01 08:00',
    '',
    '2024年05月03日 18:00:00 停止销售',
  ],
  ['of a kind that the checkout doesn’t know', { businessTypeId: '6' }, '2024-05-01 08:00', '该商品暂不支持购买', ''],
])('describes the sale of a product: %s', (_, facts, now, obstacle, notice) => {
  expect(saleOf(goods(facts), destinationTime(now))).toEqual({ obstacle, notice })
})

const ticket = { ...begun, payBeginTime: '09:00', payEndTime: '17:30:00' }
it.each([
  ['07:59', ticket, '暂未开售', '每日09:00 开始销售'],
  ['08:30', ticket, '暂未开售', '即将开售，30分00秒后开始销售'],
  ['09:00', ticket, '', ''],
  ['17:30:01', ticket, '暂停销售', '每日17:30:00 停止销售'],
  // The sale as a whole begins at eight, the day’s an hour later.
  ['07:59:59', { ...ticket, saltBeginTime: '2024-05-09 08:00:00' }, '暂未开售', '即将开售，0分01秒后开始销售'],
  ['08:00', { ...ticket, saltBeginTime: '2024-05-09 08:00:00' }, '暂未开售', '即将开售，60分00秒后开始销售'],
  ['00:10', { ...ticket, payBeginTime: '00:30' }, '暂未开售', '每日00:30 开始销售'],
])('sells tickets only at their hours: %s', (time, facts, obstacle, notice) => {
  expect(saleOf(record(facts), destinationTime(`2024-05-09 ${time}`))).toEqual({ obstacle, notice })
})
