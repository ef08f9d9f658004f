/*
 * Lets a visitor exchange a code, or a phone number that has a grant, for goods without paying.
 * The lookup finds a grant with uses left and turns its offer ids into goods with pictures. The
 * post then takes the grant's code and one offer, runs all its checks, spends one use, counts the
 * exchange and files a paid shop order at price zero. Both routes share `grants` and `offers`, and
 * the post changes their entries in place, so later lookups see the new counts.
 */
import type { ExchangeGoods, ExchangeRequest } from '@/pages/myPKG/exchangeGoods/api'
import { deliveryTypes, shopOrderStates } from '@/utils/marlix/codes'
import { picture, refuse, state, vendor } from './server'
import { addShopOrder, writeCodes } from './vendorShop/orders'
import { isSmsCode } from './verification'
import { looks, moment } from './world'

/** The vendor's goods for exchange codes, and for the phone numbers of people whose company has paid for them. */

type Offer = Omit<ExchangeGoods, 'id' | 'code' | 'goodsPic' | 'pictureUrl'> & { look: string }

/**
 * `exchange` counts what is already gone and `stock` is the total, so the defaults leave 500 - 128
 * = 372. `facts` is spread last and overrides any default.
 */
const offer = (name: string, look: string, facts: Partial<Offer>): Offer => ({
  name,
  look,
  exchange: 128,
  stock: 500,
  endTime: moment(60, '23:59:59'),
  goodsType: 'goods',
  deliveryType: '1,2',
  description: `<p>${name}，由霁川文旅集团提供。</p>`,
  ...facts,
})

/**
 * The keys are the ids that grants list. 8104 has 300 of 300 exchanged and 8105 ended two days
 * ago, so both are listed but refused. 8102 can have a null `deliveryType` because that check
 * applies to goods only.
 */
const offers = state<Record<string, Offer>>('exchangeOffers', () => ({
  8101: offer('云隐高山茶礼盒（明前绿茶两罐）', 'goods/tin', {
    description:
      '<p>清明前采自云隐山海拔一千米的茶园，一芽一叶，手工炒制。</p>' +
      `<p><img src="${picture('goods/8101-3-tin.jpg')}"></p><p>净含量100克×2罐，保质期18个月。</p>`,
  }),
  8102: offer('松间堂私汤90分钟体验券', 'hotel/courtyard', {
    goodsType: 'ticket',
    deliveryType: null,
    exchange: 86,
    stock: 200,
  }),
  8103: offer('篁坪竹纤维毛巾三条装', 'goods/cloth', { deliveryType: deliveryTypes.PICKUP }),
  8104: offer('望川手工月饼礼盒', 'goods/cakes', { deliveryType: deliveryTypes.POST, exchange: 300, stock: 300 }),
  8105: offer('禾岭新米五公斤装', 'goods/pot', { endTime: moment(-2, '18:00:00') }),
}))

/** A code or phone number that can be exchanged for one of its `offers`, `left` more times. */
interface Grant {
  code: string
  phone?: string
  offers: string[]
  /**
   * Falls by one with each exchange. At 0 neither the lookup nor the exchange finds the grant any
   * more.
   */
  left: number
}
const grants = state<Grant[]>('exchangeGrants', () => [
  { code: 'VEL2026TEA', offers: ['8101', '8102', '8103', '8104', '8105'], left: 1 },
  { code: 'VEL2026BATH', offers: ['8102'], left: 1 },
  { code: 'VEL2025USED', offers: ['8101'], left: 0 },
  { code: 'QY600101', phone: '13800001001', offers: ['8102', '8103'], left: 2 },
])

/**
 * A non-empty `code` decides alone. Otherwise `mobile` must match a grant's phone and pass the
 * text message check with the other two fields.
 */
interface Asked {
  code: string
  mobile: string
  verifyCode: string
  verifyId: string
}

/** The code of one text message is valid for all pages of the exchange. */
const findGrant = ({ code, mobile, verifyCode, verifyId }: Asked) =>
  grants.value.find(
    ({ left, ...grant }) =>
      left > 0 && (code ? grant.code === code : grant.phone === mobile && isSmsCode(mobile, verifyCode, verifyId)),
  )

export default [
  vendor.get<ExchangeGoods[], Asked>('/api/shop/selectShopExchageGoodsInfo.json', ({ params }) => {
    // Without a matching grant the answer is an empty list, not a refusal. A lookup by phone also
    // returns the grant's code, such as QY600101, because the exchange itself accepts only a code.
    const { code, offers: ids = [] } = findGrant(params) ?? {}
    return ids.map((id) => {
      const { look, ...facts } = offers.value[id]!
      // The first picture is the cover and also leads the comma-separated list of all of them.
      const [goodsPic, ...more] = looks(id, look, 3)
      return { ...facts, id: Number(id), code, goodsPic, pictureUrl: [goodsPic, ...more].join() }
    })
  }),

  vendor.post<{ id: string }, ExchangeRequest>('/api/shop/shopExchageGoods.json', ({ params, visitor }) => {
    const { exchangeId, code, deliveryType, receiver, contact, province, city, area, address } = params
    if (!visitor.member || params.memberId !== visitor.member.memberId) refuse('请先注册会员')
    const grant = grants.value.find((one) => one.code === code && one.left > 0) ?? refuse('兑换码已使用')
    // Grants hold ids as text, so the id is turned into text before the strict comparison. An id
    // outside the grant is refused even if the offer exists.
    const wanted = (grant.offers.includes(`${exchangeId}`) && offers.value[exchangeId]) || refuse('兑换商品不存在')
    const { name, look, goodsType, stock, endTime } = wanted
    if (Number(wanted.exchange) >= Number(stock)) refuse('该商品已兑完')
    // Times are compared as text, which gives the right order because they start with the year and
    // have a fixed width.
    if (endTime! < moment()) refuse('兑换活动已结束')
    const isGoods = goodsType === 'goods'
    // Splitting '1,2' gives '1' and '2', so the chosen type must equal one whole entry.
    if (isGoods && !`${wanted.deliveryType}`.split(',').includes(deliveryType)) refuse('该商品不支持此提货方式')
    if (deliveryType === deliveryTypes.POST && !address) refuse('请选择收货地址')

    // Every refusal comes before this line, so a refused request costs neither a use nor stock.
    grant.left--
    wanted.exchange = Number(wanted.exchange) + 1
    const line = { goodsId: `${exchangeId}`, goodsName: name, goodsLogo: looks(`${exchangeId}`, look, 1)[0]! }
    const order = addShopOrder(visitor, {
      orderStatus: shopOrderStates.PAID,
      original: '1',
      goodsType: isGoods ? 'entity' : 'coupon',
      deliveryType,
      refund: 'F',
      hotelCode: 'VH2002',
      payTime: moment(),
      goodsPrice: 0,
      actualPrice: 0,
      totalCredit: 0,
      receiver,
      contact,
      province,
      city,
      area,
      address,
      codeList: [],
      listShopOrderItem: [{ ...line, price: 0, actualNumber: 1 }],
    })
    // Needs the order that `addShopOrder` returns, whose `codeList` starts empty.
    writeCodes(order)
    return { id: order.id }
  }),
]
