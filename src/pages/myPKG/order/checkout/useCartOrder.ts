import { computed, reactive, ref, toRef, watch } from 'vue'
import type { DeliveryAddress } from '@/components/contacts/deliveryAddresses'
import { couponStates } from '@/components/coupons/platformCoupons'
import type { PlatformCoupon } from '@/components/coupons/platformCoupons'
import { fetchCart, lineStates } from '@/components/shop/cart'
import type { CartLine, ChosenProduct } from '@/components/shop/cart'
import { onShow, useDialog } from '@/kit/page'
import { getStorage } from '@/kit/storage'
import { showToast } from '@/kit/ui'
import { useDraft } from '@/utils/forms/useDraft'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { reloadIfFailed } from '@/utils/requests/lostAnswers'
import { listOf } from '@/utils/requests/oddAnswers'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchCartCoupons, fetchCartPrices } from './api'
import type { CartOrder, CartPrices, PricedLine } from './api'
import { useCheckout } from './useCheckout'
import { useDeliveryAddress } from './useDeliveryAddress'

/** The query of the cart's checkout page. */
export interface CartQuery {
  /** The chosen lines as JSON. */
  productList?: string
  /** The visitor whose link the buyer has followed. */
  shareUserId?: string
  shareOpenId?: string
}

/** The visitor's input. */
interface Form {
  /** By product and specification. */
  remarks: Record<string, string>
  /** The coupon that the visitor has chosen themselves, or none. The choice only applies to these lines. */
  coupon: { id: string | null; lines: string } | null
  address: DeliveryAddress | null
}

/** Parses `productList`. Returns an empty list if it is malformed. */
export function readLines(text = ''): ChosenProduct[] {
  try {
    return listOf(JSON.parse(text) as ChosenProduct[])
      .filter(({ productId, quantity }) => productId && Number(quantity) > 0)
      .map(({ productId, skuId, quantity }) => ({ productId: `${productId}`, skuId, quantity: Number(quantity) }))
  } catch {
    return []
  }
}

export const keyOf = ({ productId, skuId }: Pick<ChosenProduct, 'productId' | 'skuId'>) => `${productId}/${skuId || ''}`

/** Whether a line can no longer be bought, or only with another specification. */
export const isGone = ({ status }: Pick<CartLine, 'status'>) =>
  status === lineStates.GONE || status === lineStates.CHANGED

const sumsOf = ({ totalPrice, totalRealPrice }: CartPrices) => {
  const toPay = Number(totalRealPrice) || 0
  return { toPay, reduction: Math.max(0, (Number(totalPrice) || 0) - toPay) }
}

/** The order for the products chosen in the cart. The back end calculates its prices. */
export function useCartOrder(chosen: readonly ChosenProduct[], query: CartQuery) {
  const name = chosen.map((line) => `${keyOf(line)}×${line.quantity}`).join()
  const form = reactive<Form>({ remarks: {}, coupon: null, address: null })
  const draft = useDraft('cartOrder', form, { sessionOnly: true })
  const delivery = useDeliveryAddress(toRef(form, 'address'))

  /* ---------- goods, coupons and prices: reloaded whenever the page comes to the front ---------- */

  const goods = useRequest(() => fetchCart(chosen), {
    mayRetry: (): boolean => !goods.data.value,
    afterRetry: () => price(),
  })
  const groups = computed(() => goods.data.value ?? [])
  const lines = computed(() => groups.value.flatMap(({ productList }) => productList))

  const coupons = useRequest(() => fetchCartCoupons(written.value), { mayRetry: () => false })
  const offered = computed(() =>
    (coupons.data.value ?? []).map((one): PlatformCoupon => ({ ...one, status: couponStates.RECEIVED })),
  )
  /** It isn't known yet whether there are coupons, also during a retry, which reloads the goods first. */
  const isFindingCoupons = computed(() => !coupons.data.value && (goods.loading.value || coupons.loading.value))
  const noCoupons = computed(() => Boolean(coupons.error.value && !coupons.data.value) && !isFindingCoupons.value)
  const coupon = computed<PlatformCoupon | undefined>({
    get: () => {
      const byHand = form.coupon?.lines === name ? form.coupon : undefined
      return byHand ? offered.value.find(({ id }) => id === byHand.id) : offered.value[0]
    },
    set: (one) => (form.coupon = { id: one?.id ?? null, lines: name }),
  })
  watch(offered, (now) => {
    const { id, lines: of } = form.coupon ?? {}
    if (!id || of !== name || now.some((one) => one.id === id)) return
    form.coupon = null
    showToast('所选优惠券已不可用，请重新选择')
  })

  const round = ref(0)
  async function refresh() {
    await goods.load()
    await price()
  }
  async function price() {
    if (!lines.value.length) return
    // If the coupons fail to load, the prices are calculated without one.
    await coupons.load()
    round.value++
  }
  void refresh()
  onShow(() => busy.value || goods.loading.value || coupons.loading.value || refresh())

  const prices = useAnswer(
    () => (round.value ? { couponId: coupon.value?.id ?? null, round: round.value } : undefined),
    ({ couponId }) => fetchCartPrices({ couponId, productItemList: written.value }),
  )
  const isPriced = computed(() => Boolean(prices.data.value) && !isFindingCoupons.value)
  /** Keeps the last prices on the screen while new ones load. */
  const shown = computed<CartPrices | undefined>((before) => prices.data.value ?? before)
  const sums = computed(() => shown.value && sumsOf(shown.value))

  /** The lines with the visitor's remarks, and their share of the prices. */
  const written = computed(() =>
    lines.value.map((line): PricedLine => {
      const price = listOf(shown.value?.productItemList).find((one) => keyOf(one) === keyOf(line))
      const { totalSharePrice = 0, totalRealPrice = 0 } = price ?? {}
      return { ...line, remark: form.remarks[keyOf(line)] ?? '', totalSharePrice, totalRealPrice }
    }),
  )

  /* ---------- ordering it ---------- */

  function findGoodsFault(): string | undefined {
    if (lines.value.some(isGone)) return '部分商品已失效，请返回购物车修改'
    const short = lines.value.find(({ quantity, remainStock }) => quantity > (Number(remainStock) || Infinity))
    return short && `${short.productName}仅剩${short.remainStock}件，请返回购物车修改`
  }

  function findFormFault(): string | undefined {
    const addressFault = delivery.findFault('请填写收货信息')
    if (addressFault) return addressFault
    if (isPriced.value) return undefined
    if (prices.error.value) void refresh()
    return '正在计算价格，请稍候'
  }

  /**
   * Goods that have run out don't stop a complete form: the visitor may have ordered them already, and only the
   * response was lost. `confirmPrice` reports such goods once that is ruled out.
   */
  function findFault(): string | undefined {
    const formFault = findFormFault()
    return formFault && (findGoodsFault() ?? formFault)
  }

  function write(): CartOrder {
    const address = delivery.address.value!
    return {
      purchaserOpenId: getStorage<string>('openid') ?? '',
      purchaserName: address.name,
      purchaserPhone: address.phone,
      receiptInfo: address,
      cartList: written.value.map((line) => ({ ...line, saleMerchantId: line.merchantId })),
      couponId: coupon.value?.id ?? null,
      couponType: 1,
      shareOpenId: query.shareOpenId ?? '',
      shareId: query.shareUserId ?? '',
    }
  }

  /** Checks again: since the page was opened, goods may have run short, prices changed, or the coupon been used up. */
  async function confirmPrice({ couponId, cartList }: CartOrder): Promise<void> {
    const goodsFault = findGoodsFault()
    if (goodsFault) {
      jAlert3(goodsFault)
      throw undefined
    }
    const toPay = sums.value?.toPay
    const prices = await reloadIfFailed(fetchCartPrices({ couponId, productItemList: cartList }), refresh)
    if (sumsOf(prices).toPay === toPay) return
    await refresh()
    showToast('价格有变动，请核对后再提交')
    throw undefined
  }

  const question = useDialog()
  /** Says which goods have been sold to others while the page was open: the refusal of the order doesn't. */
  async function explainRefusal() {
    await refresh()
    const content = findGoodsFault()
    if (content) await question({ title: '提示', content, showCancel: false })
  }

  const { busy, placeOrder } = useCheckout<CartOrder>('shop/cart', {
    choicesOf: ({ receiptInfo }) => ({ name, receiptInfo, remarks: form.remarks, coupon: form.coupon }),
    confirmPrice,
    done: draft.forget,
    failed: () => void explainRefusal(),
  })
  const onSubmit = () =>
    placeOrder(() => {
      const fault = findFault()
      if (!fault) return write()
      jAlert3(fault)
    })

  return {
    form,
    draft,
    delivery,
    goods,
    groups,
    lines,
    written,
    refresh,
    coupons: offered,
    isFindingCoupons,
    noCoupons,
    coupon,
    prices,
    isPriced,
    sums,
    busy,
    onSubmit,
  }
}
