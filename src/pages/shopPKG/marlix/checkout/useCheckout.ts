import { computed, reactive, toRef } from 'vue'
import { toDeliveryAddress } from '@/components/contacts/deliveryAddresses'
import type { ShippingAddress } from '@/components/contacts/shippingAddresses'
import type { Traveller } from '@/components/contacts/travellers'
import { useShippingAddress } from '@/components/contacts/useShippingAddress'
import { useTravellers } from '@/components/contacts/useTravellers'
import { onShow, useClose } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { $toast } from '@/utils/globalMethods/messages'
import { deliveryTypes } from '@/utils/marlix/codes'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useRequest } from '@/utils/requests/useRequest'
import { useDraft } from '@/utils/forms/useDraft'
import { useOrderForm } from '@/utils/orders/useOrderForm'
import { useSubmit } from '@/utils/forms/useSubmit'
import { vendorCashier, vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { refreshSession } from '@/utils/visitor/session'
import type { GoodsOnSale } from '../goodsOnSale'
import type { Purchase } from '../purchase'
import { goodsTypes } from '../records'
import { amountsOf, isOutside } from './amounts'
import { fetchCoupons, fetchFreight } from './api'
import { vendorShopOrders } from './placing'
import type { Recipient, ShopCoupon } from './request'
import { writeOrder } from './writeOrder'

interface Form {
  remark: string
  /** Null until the visitor picks one in the address book. */
  address: ShippingAddress | null
  /** The person who collects or uses the goods. Empty until the visitor has chosen one. */
  people: Pick<Traveller, 'contactId' | 'name' | 'phone'>[]
  /** Null until the visitor chooses a coupon; false for none. */
  couponNo: string | false | null
}

const toRecipient = ({ id: addressId, mobile: contact, receiver, province, city, area, address }: ShippingAddress) => ({
  addressId,
  contact,
  receiver,
  province,
  city,
  area,
  address,
})

export const shopOrderUrl = (id: string) => vendorOrderUrl({ type: 'shop', id, orderNo: '', hotelCode: '' })

/**
 * The confirmation of an order in the vendor's shop. The visitor's input changes `form`. The recipient, the delivery
 * fee, the coupon and the amount are computed from that and from the purchase.
 */
export function useCheckout(goods: GoodsOnSale, purchase: Purchase) {
  const store = useStore()
  const name = `vendorShop/${purchase.productType ?? ''}/${purchase.goodsId}`
  const form = reactive<Form>({ remark: '', address: null, people: [], couponNo: null })
  const draft = useDraft(name, form, { sessionOnly: true })

  /* ---------- recipient ---------- */

  const isSent = purchase.delivery === deliveryTypes.POST
  const asksContact =
    !isSent && (`${goods.goodsType}` === goodsTypes.FOR_USE || purchase.delivery === deliveryTypes.PICKUP)
  const travellers = useTravellers(asksContact)
  const delivery = useShippingAddress(toRef(form, 'address'), () => isSent)
  const address = delivery.address
  const recipient = computed((): Recipient => {
    if (!asksContact) return address.value ? toRecipient(address.value) : { contact: '', receiver: '' }
    const [person] = form.people
    return { contact: person?.phone ?? '', receiver: person?.name ?? '' }
  })
  const freight = useAnswer(
    () => (isSent && address.value ? recipient.value : undefined),
    (to) => fetchFreight(purchase, to),
  )

  /* ---------- costs ---------- */

  const goodsPrice = amountsOf(purchase).goods
  const takesCoupons = !goods.box && `${goods.goodsType}` !== goodsTypes.WITHOUT_COUPONS
  const coupons = useAnswer(
    () => (takesCoupons && goodsPrice > 0 ? store.mxUserInfo.memberId || 'nobody' : undefined),
    () => fetchCoupons(goods, purchase, goodsPrice),
    { mayRetry: () => false },
  )
  const coupon = computed(() => {
    const all = coupons.data.value ?? []
    return form.couponNo === false ? undefined : (all.find(({ couponNo }) => couponNo === form.couponNo) ?? all[0])
  })
  const chooseCoupons = ([chosen]: ShopCoupon[]) => (form.couponNo = chosen?.couponNo ?? false)
  const amounts = computed(() => amountsOf(purchase, coupon.value, freight.data.value))
  const lacksPoints = computed(() => amounts.value.points > Number(store.mxUserInfo.pointBalance ?? 0))
  // The member may have spent points since their balance was loaded.
  const { load: loadPoints } = useRequest(refreshSession)
  const refreshPoints = () => void (amounts.value.points && loadPoints())
  refreshPoints()
  onShow(refreshPoints)

  /* ---------- placing the order ---------- */

  const { placeOrder, toCashier } = useOrderForm(`vendorShop/${purchase.goodsId}`, vendorShopOrders, {
    draft,
    url: shopOrderUrl,
    reload: () => Promise.all([coupons.load(), freight.load()]),
  })
  const { sending, submit } = useSubmit()
  const close = useClose()

  /** Returns a message if something is missing. Retries requests that have failed. */
  function findFault(): string | undefined {
    const peopleFault = travellers.findFault()
    if (peopleFault) return peopleFault
    if (asksContact && !recipient.value.contact) return '请选择联系人'
    const addressFault = isSent && delivery.findFault('请选择地址')
    if (addressFault) return addressFault
    if (isSent && freight.data.value === undefined) {
      if (!freight.loading.value) void freight.load()
      return '正在查询物流费，请稍候'
    }
    if (isSent && isOutside(freight.data.value)) return '该地区不在配送范围内'
    return coupons.loading.value ? '正在查询优惠券，请稍候' : undefined
  }

  const order = () =>
    submit(async () => {
      if (!store.token) return void $goLogin()
      const fault = findFault()
      if (fault) return showToast(fault)
      await whileLoading(submitOrder(), '提交中', { mask: true })
    })

  async function submitOrder() {
    const { total } = amounts.value
    const checkout = { goods, purchase, total, recipient: recipient.value, remark: form.remark }
    const request = writeOrder(
      { ...checkout, couponNo: coupon.value?.couponNo },
      { user: store.userInfo, member: store.mxUserInfo },
    )
    const choices = { purchase, recipient: recipient.value, remark: form.remark, couponNo: form.couponNo }
    const id = await placeOrder(request, choices)
    if (!id) return
    await $toast('下单成功', 'success')
    if (total) await toCashier(vendorCashier({ type: 'shop', id, orderNo: '', hotelCode: goods.hotelCode ?? '' }))
    else await close(shopOrderUrl(id))
  }

  return {
    form,
    draft,
    isSent,
    asksContact,
    travellers,
    delivery,
    freight,
    takesCoupons,
    coupons,
    coupon,
    chooseCoupons,
    amounts,
    lacksPoints,
    sending,
    order,
    shownAddress: computed(() => address.value && toDeliveryAddress(address.value)),
    choosePeople(chosen: Traveller[], isPreselected?: boolean) {
      const people = chosen.map(({ contactId, name, phone }) => ({ contactId, name, phone }))
      if (isPreselected) draft.fillIn({ people })
      else form.people = people
    },
  }
}
