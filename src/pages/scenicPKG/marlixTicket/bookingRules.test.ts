import { expect, it } from 'vitest'
import { bookingRules } from './bookingRules'
import type { TicketCommonDetail } from './types'

const step = { preTime: 24, preTimeEnd: 48 }

it.each<[Partial<TicketCommonDetail>, string[]]>([
  [{}, []],
  [{ beginTime: '08:00', endTime: '17:30' }, ['游玩时段', '08:00-17:30']],
  [{ beginTime: '08:00' }, []],
  [{ preTimeMin: 0, todayBuyEndTime: '16:30:00' }, ['可订当日', '可订当日，最晚购票时间16:30:00']],
  [{ preTimeMin: 2, todayBuyEndTime: '16:30:00' }, ['提前预订', '最少提前2天可买']],
  [{ purchaseLimit: 0 }, ['产品限购', '不限购']],
  [{ purchaseLimit: 1, resrvNumMin: 2, resrvNumMax: 6 }, ['产品限购', '同一订单最少购买2张', '同一订单最多购买6张']],
  [{ purchaseLimit: 1, resrvNumMin: 0, resrvNumMax: 999999 }, ['产品限购']],
  [{ purchaseLimit: 2, resrvNumMin: 1, resrvNumMax: 5 }, ['产品限购', '同一手机号每天最多购买5份']],
  [{ sex: 1, minAge: 18, maxAge: 65 }, ['人群限制', '限男性', '最小18岁可购买', '最大65岁可购买']],
  [{ sex: 2 }, ['人群限制', '限女性']],
  [{ cancelCondition: 'UL' }, ['任意取消', '未检票前可随时退']],
  [{ cancelCondition: 'NC' }, ['取消规则', '不可取消']],
  [{ cancelCondition: 'DT', cancelPrehour: 24 }, []],
  [
    {
      cancelCondition: 'CC_RULE',
      cancelRules: [
        { preTime: 48, preTimeEnd: -1, refundRate: 0, refundMoney: 0 },
        { ...step, refundRate: 20 },
        { ...step, refundMoney: 5 },
        { ...step, refundRate: 20, refundMoney: 5 },
        { preTime: 72, preTimeEnd: -1, refundRate: 10 },
      ],
    },
    [
      '规则取消',
      '48小时以上不扣款',
      '24小时至48小时扣款20%',
      '24小时至48小时扣款5元',
      '24小时至48小时扣款20%5元',
      '72小时以上扣款10%',
    ],
  ],
  [{ makeInvoiceType: 'supplier' }, ['在线开票', '可在线开具电子发票']],
  [{ makeInvoiceType: 'custom', invoiceCustomContent: '到窗口开票' }, ['发票说明', '到窗口开票']],
  [{ makeInvoiceType: 'custom' }, []],
])('describes %j as %j', (detail, texts) => {
  expect(bookingRules(detail).flatMap(({ name, lines }) => [name, ...lines])).toEqual(texts)
})
