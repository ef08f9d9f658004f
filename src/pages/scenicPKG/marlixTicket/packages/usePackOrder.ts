import { computed, reactive } from 'vue'
import { useTravellers } from '@/components/contacts/useTravellers'
import { onShow } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useStore } from '@/store'
import { useDraft } from '@/utils/forms/useDraft'
import { useSubmit } from '@/utils/forms/useSubmit'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { useOrderForm } from '@/utils/orders/useOrderForm'
import type { OrderContact } from '../booking/check'
import { currentContact, knownContact } from '../booking/contact'
import { useOrderCoupon } from '../booking/useOrderCoupon'
import type { CouponChoice } from '../booking/useOrderCoupon'
import { currentHolders } from '../documents'
import type { TicketHolder } from '../types'
import type { PackOptions } from './api'
import { findPackFault } from './choice'
import type { PackChoice } from './choice'
import { orderUrl } from './order/keptPackages'
import { packOrders } from './placing'
import type { PackOnSale } from './product'
import { writePackOrder } from './request'
import { usePackChoice } from './usePackChoice'
import type { PackSelection } from './usePackChoice'

interface Form extends PackSelection {
  number: number
  /** `null` until the visitor changes the details that the app has filled in. */
  contact: OrderContact | null
  /** The people who use the tickets, by the key in `named`. */
  holders: Record<string, TicketHolder[]>
  /** `null` until the visitor chooses a coupon, or none. */
  coupon: CouponChoice | null
}

/** An order for a package. The visitor changes only `form`; everything else is derived from it, as with tickets. */
export function usePackOrder(product: PackOnSale, options: PackOptions) {
  const { link, base, least, most, ticketsEach, realName } = product
  const store = useStore()
  const form = reactive<Form>({
    days: [],
    date: '',
    ticketDay: '',
    slot: '',
    number: link.unit,
    contact: null,
    holders: {},
    coupon: null,
  })
  // A day that was chosen on an earlier visit mustn't replace the one that the visitor needs now.
  const draftName = [`packOrder/${link.productCode}/${link.shopOrderNo}`, link.date].filter(Boolean).join('/')
  const draft = useDraft(draftName, form, { sessionOnly: true })

  /** Packages that were already bought in the shop have a fixed number, whatever was typed before. */
  const number = computed(() => (link.reserved ? link.unit : Number(form.number) || 0))
  const seats = () => number.value * (product.timed?.seatsEach ?? 1)
  const choosing = usePackChoice(product, form, seats)
  const { choice, isSoldOut, date } = choosing

  /** The last known choice stays on the screen while a new one is loading. */
  const shown = computed<PackChoice | undefined>((before) => choice.value ?? (isSoldOut.value ? undefined : before))
  const lines = computed(
    () =>
      shown.value && { products: [{ name: base.descript, realPrice: shown.value.realPrice, number: number.value }] },
  )
  const couponing = useOrderCoupon(
    product,
    {
      // A link's coupon applies even if the operator doesn't let visitors choose one.
      isOpenTicketCoupon: link.couponNo ? 'T' : options.isOpenTicketCoupon,
      // Packages take the coupons that are valid today.
      isOpenTicketCouponUserToday: 'T',
      isOpenUseAnyCard: 'F',
    },
    form,
    { date, choice: lines },
    link.couponNo,
  )
  const isReady = computed(() => Boolean(choice.value) && !choosing.loading.value && couponing.isKnown.value)

  const load = () => Promise.all([choosing.load(), couponing.load()])
  // The choice may have sold out in the meantime.
  onShow(() => sending.value || load())

  /* ---------- how many, and who ---------- */

  function add() {
    if (number.value >= most) showToast(`限购${most}张`)
    else form.number = number.value + 1
  }
  function remove() {
    if (number.value <= least) showToast(`最少购买${least}张`)
    else form.number = number.value - 1
  }

  const travellers = useTravellers()
  const known = computed(() =>
    knownContact({ member: store.mxUserInfo, mayBeNameless: options.isSubmitOrderNickname === 'T' }),
  )
  const contact = computed({
    get: () => currentContact(form.contact, travellers.all.value) ?? known.value,
    set: (typed) => (form.contact = typed),
  })
  /** The people who use the tickets, if their names are needed. */
  const named = computed(() => {
    const contactList = currentHolders(form.holders.pack ?? [], travellers.all.value)
    return realName ? [{ key: 'pack', name: base.descript, number: number.value * ticketsEach, contactList }] : []
  })

  /* ---------- placing the order ---------- */

  const { placeOrder, showEarlier, pay } = useOrderForm(`pack/${link.productCode}`, packOrders, {
    draft,
    url: orderUrl,
    reload: load,
  })
  const { sending, submit } = useSubmit()

  async function submitBuy(): Promise<void> {
    const advice = product.hasHotel ? '请选择入住日期' : '请选择游玩日期'
    if (isSoldOut.value) return submit(async () => (await showEarlier()) || showToast(advice))
    if (!choice.value || !isReady.value || choosing.error.value) {
      if (choosing.error.value) void choosing.load()
      if (couponing.error.value) void couponing.load()
      return showToast(couponing.isKnown.value ? '正在查询可订日期和时间，请稍候' : '正在查询优惠券，请稍候')
    }
    const people = { number: number.value, contact: contact.value, holders: named.value[0]?.contactList ?? [] }
    const peopleFault = (people.holders.length && travellers.findFault()) || travellers.findFault(people.contact)
    if (peopleFault) return jAlert3(peopleFault)
    const fault = findPackFault(product, choice.value, people)
    if (fault) return jAlert3(fault)

    if (!choosing.confirmChoice()) return
    await submit(async () => {
      const request = { product, choice: choice.value!, ...people, coupon: couponing.coupon.value }
      const { useCouponPrice: due } = couponing.price.value
      const orderNo = await placeOrder(writePackOrder(request, store.mxUserInfo, store.userInfo.openId), {
        ...form,
        ...people,
      })
      if (orderNo) await pay('pack', { orderNo, due })
    })
  }

  return {
    form,
    draft,
    number,
    choosing,
    shown,
    lines,
    couponing,
    isReady,
    load,
    add,
    remove,
    travellers,
    contact,
    named,
    sending,
    submitBuy,
  }
}
