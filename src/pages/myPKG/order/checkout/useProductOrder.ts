import { computed, reactive, shallowRef, toRef } from 'vue'
import type { DeliveryAddress } from '@/components/contacts/deliveryAddresses'
import type { Traveller } from '@/components/contacts/travellers'
import { useTravellers } from '@/components/contacts/useTravellers'
import { productKinds } from '@/components/shop/orderDictionary'
import { fetchProduct, hasSpecs } from '@/components/shop/products'
import type { Product } from '@/components/shop/products'
import { leftOf, quantityLimits } from '@/components/shop/skus'
import { getStorage } from '@/kit/storage'
import { showToast } from '@/kit/ui'
import { addDays } from '@/utils/dates'
import { useDraft } from '@/utils/forms/useDraft'
import { useSeenNumber } from '@/utils/forms/useSeenNumber'
import type { ProductOrder } from './api'
import { useBestCoupon } from './useBestCoupon'
import type { ChosenCoupon } from './useBestCoupon'
import { useCheckout } from './useCheckout'
import { useDeliveryAddress } from './useDeliveryAddress'
import { isTimeOver, useUseDays } from './useUseDays'
import type { ChosenDays } from './useUseDays'

/** The query of a product's checkout page. */
export interface ProductQuery {
  id?: string
  mchId?: string
  skuId?: string
  quantity?: string
  /** The day with which the form begins, if it is on offer. */
  date?: string
  /** The visitor whose link the buyer has followed. */
  shareUserId?: string
  shareOpenId?: string
}

/** The visitor's input. */
interface Form extends ChosenDays {
  /**
   * The visitor's quantity, by the quantity that the page was opened with. It no longer applies if the page is opened
   * with another quantity.
   */
  quantities: Record<number, number>
  remark: string
  /** The region from which the buyer comes. */
  from: { name: string; code: string }
  address: DeliveryAddress | null
  coupon: ChosenCoupon | null
}

const { TICKET, VOUCHER, GOODS } = productKinds
const atMidnight = (day: string) => `${day} 00:00:00`

/**
 * The order for one product. The visitor's input only changes `form`. Days, prices and the coupon are computed from it,
 * so that the order always matches the screen.
 */
export function useProductOrder(given: Product, query: ProductQuery) {
  /** Reloaded before the order is placed. */
  const product = shallowRef(given)
  const { id, businessTypeId: type } = given
  const isGoods = type === GOODS

  const form = reactive<Form>({
    quantities: {},
    date: '',
    stay: [],
    slot: null,
    remark: '',
    from: { name: '', code: '' },
    address: null,
    coupon: null,
  })
  // A day that was chosen on an earlier visit mustn't replace the one that the visitor has reserved since.
  const draftName = ['shopOrder', id, query.skuId, query.date].join('/')
  const draft = useDraft(draftName, form, { sessionOnly: true })

  /* ---------- specification and quantity ---------- */

  const sku = computed(() => product.value.skuList.find(({ skuId }) => skuId === query.skuId))
  const limits = computed(() => quantityLimits(product.value, sku.value && leftOf(sku.value)))
  const initialQuantity = Math.floor(Number(query.quantity)) || 1
  const usualQuantity = computed(() => Math.max(initialQuantity, limits.value.least))
  const typedQuantity = computed({
    get: () => form.quantities[initialQuantity] ?? usualQuantity.value,
    set: (typed) => (form.quantities = typed === usualQuantity.value ? {} : { [initialQuantity]: typed }),
  })
  /** The quantity within its limits: a number that is still being typed may be outside them. */
  const quantity = computed(() => {
    const { least, most } = limits.value
    return Math.max(least, Math.min(most, Math.floor(Number(typedQuantity.value)) || 0))
  })
  const seenQuantity = useSeenNumber(() => quantity.value)

  /* ---------- days and prices ---------- */

  const days = useUseDays(given, form, query.date)
  const isPricedByDay = computed(() => Number(product.value.calendarStockFirst) === 1)
  /** The price of each night, or of the one day. NaN if it is missing: the cashier will show it. */
  const prices = computed(() => {
    const usual = Number(sku.value?.currentPrice ?? product.value.currentPrice ?? NaN)
    const used = days.isHotel ? days.nights.value : [days.date.value]
    return used.map((day) => (isPricedByDay.value ? days.prices.value.get(day) : undefined) ?? usual)
  })
  const unitPrice = computed(() => prices.value[0] ?? 0)
  const total = computed(() => prices.value.reduce((sum, price) => sum + price, 0) * quantity.value)

  const isAuthed = Number(given.authed ?? 0) !== 0
  const mchId = query.mchId ?? given.saleMerchantId
  const couponing = useBestCoupon(isAuthed ? undefined : { productId: id, mchId }, form, total, unitPrice)
  const toPay = computed(() => Math.max(0, total.value - couponing.reduction.value))
  const isPriced = computed(() => days.isKnown.value && couponing.isKnown.value)

  const soldOut = computed(() => {
    const { specType, repertoryType, productTotal, purchasedNumber } = product.value
    if (isGoods && hasSpecs(product.value)) return !sku.value || leftOf(sku.value) <= 0
    const hasStock = type === TICKET || type === VOUCHER || isGoods
    const isCounted = Number(specType) === 1 && hasStock && [1, 3].includes(Number(repertoryType))
    const isGone = productTotal != null && purchasedNumber != null && Number(productTotal) <= Number(purchasedNumber)
    return days.hasNoSlots.value || (isCounted && isGone && !isPricedByDay.value)
  })

  /* ---------- people ---------- */

  const travellers = useTravellers(!isGoods)
  const purchaser = shallowRef<Traveller>()
  /** The visitors, or the hotel guests. */
  const people = shallowRef<Traveller[]>([])
  const delivery = useDeliveryAddress(toRef(form, 'address'), isGoods)

  /* ---------- ordering it ---------- */

  function findFault(): string | undefined {
    if (days.hasSlots && days.isKnown.value && !days.slot.value) return '请先选择场次时间'
    // It may have ended while the form was open.
    if (days.slot.value && isTimeOver(days.date.value, days.slot.value)) {
      void days.slots.load()
      return '所选场次已过期，请重新选择'
    }
    const peopleFault = travellers.findFault()
    if (peopleFault) return peopleFault
    if (!isGoods && !purchaser.value?.name) return '请填写预订人信息'
    const addressFault = isGoods && delivery.findFault('请添加收货地址')
    if (addressFault) return addressFault
    if (!isPriced.value) {
      if (days.error.value) void days.load()
      return '正在查询价格，请稍候'
    }
    return seenQuantity.isSeen() ? undefined : `当前购买数量为${quantity.value}，请核对后再提交`
  }

  function write(): ProductOrder {
    const { address } = delivery
    const { areaName = '', areaCode = '', address: street = '' } = address.value ?? {}
    const { name = '', phone = '' } = (isGoods ? address.value : purchaser.value) ?? {}
    const { date, stay, slot } = days
    // Only stays have an end of their own. Otherwise the back end expects the day after the first one on offer.
    const [from, to] = days.isHotel ? stay.value : [date.value, addDays(days.days.value[0] ?? date.value, 1)]
    const { coupon } = couponing
    return {
      shareOpenId: query.shareOpenId ?? '',
      purchaserOpenId: getStorage<string>('openid') ?? '',
      productId: id,
      saleMerchantId: mchId,
      quantity: quantity.value,
      businessTypeId: type,
      shareId: query.shareUserId ?? '',
      subAppId: null,
      purchaserName: name,
      purchaserPhone: phone,
      useStartTime: atMidnight(from!),
      useEndTime: atMidnight(to!),
      orderPersonList: people.value.map((one) => ({ ...one, personId: one.contactId, cardNo: one.cardId })),
      remark: form.remark,
      periodId: slot.value?.sessionId ?? '',
      periodStartTime: slot.value?.beginTime ?? '',
      periodEndTime: slot.value?.endTime ?? '',
      receiptInfo: { areaName, areaCode, address: street },
      couponId: coupon.value?.id ?? '',
      fromArea: form.from.code,
      fromAreaName: form.from.name,
      purchaserCardNo: (!isGoods && purchaser.value?.cardId) || '',
      skuId: query.skuId ?? null,
      couponType: coupon.value?.couponType ?? null,
    }
  }

  /** Rejects if prices, days or coupons have changed since the page was opened, so that the visitor sees that first. */
  async function confirmPrice(order: ProductOrder): Promise<void> {
    const shown = toPay.value
    const isForDays = days.choosesDay || days.isHotel
    const [now] = await Promise.all([
      fetchProduct(id, query.mchId),
      isForDays && days.load(),
      couponing.isOffered && couponing.load(),
    ])
    if (isForDays && days.error.value) throw days.error.value
    product.value = now
    if (Object.is(toPay.value, shown) && JSON.stringify(write()) === JSON.stringify(order)) return
    showToast('价格或库存有变动，请核对后再提交')
    throw undefined
  }

  const { busy, placeOrder } = useCheckout<ProductOrder>(`shop/${id}`, {
    choicesOf: (order) => ({ ...order, couponId: form.coupon, couponType: null }),
    confirmPrice,
    done: draft.forget,
    // Other visitors may have taken the last places. Everything else is reloaded before every order.
    failed: () => void days.slots.load(),
  })

  const onSubmit = () =>
    placeOrder(() => {
      const fault = findFault()
      if (!fault) return write()
      showToast(fault)
    })

  return {
    product,
    type,
    isGoods,
    form,
    draft,
    sku,
    limits,
    typedQuantity,
    quantity,
    showQuantity: seenQuantity.show,
    days,
    prices,
    unitPrice,
    total,
    couponing,
    toPay,
    isPriced,
    soldOut,
    travellers,
    purchaser,
    people,
    delivery,
    busy,
    onSubmit,
  }
}
