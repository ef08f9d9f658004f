import { computed, inject, provide, reactive } from 'vue'
import type { InjectionKey } from 'vue'
import { useTravellers } from '@/components/contacts/useTravellers'
import { open } from '@/kit/nav'
import { useDialog } from '@/kit/page'
import { getStorage } from '@/kit/storage'
import { showToast } from '@/kit/ui'
import { useStore } from '@/store'
import { useDraft } from '@/utils/forms/useDraft'
import { useSubmit } from '@/utils/forms/useSubmit'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { getTmplIds, requestMsg } from '@/utils/marlix/member'
import { vendorCashier, vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { useOrderForm } from '@/utils/orders/useOrderForm'
import { setVisitorStorage } from '@/utils/visitor/visitorStorage'
import { currentHolders } from '../documents'
import { findFault } from './check'
import type { OrderContact } from './check'
import { nothingChosen } from './choice'
import type { OrderLine, Selection, TicketChoice } from './choice'
import { currentContact, knownContact } from './contact'
import type { OrderOptions } from './options'
import { ticketOrders } from './placing'
import type { OrderPrice } from './price'
import type { TicketOnSale } from './product'
import { writeOrder } from './request'
import type { Promoter } from './request'
import { useOrderCoupon } from './useOrderCoupon'
import type { CouponChoice } from './useOrderCoupon'
import { useTicketChoice } from './useTicketChoice'

/** The visitor's choices, and the details that they have typed. */
interface Form extends Selection {
  /** `null` until the visitor changes the details that the app has filled in. */
  contact: OrderContact | null
  /** `null` until the visitor chooses a coupon, or none. */
  coupon: CouponChoice | null
  remark: string
}

export interface OrderQuery extends Promoter {
  productCode: string
  /** The day for which the visitor needs the ticket. The form suggests it if it is on sale. */
  date?: string
  /** The coupon of the link that the visitor has followed. */
  couponNo?: string
  /** "reservation": the visitor has bought `unit` tickets in the vendor's shop, and chooses their day here. */
  orderType?: string
  unit?: string
  shopOrderNo?: string
}

export const ticketOrderUrl = (orderNo: string) => vendorOrderUrl({ type: 'ticket', orderNo, hotelCode: '' })

const orderKey: InjectionKey<ReturnType<typeof makeOrder>> = Symbol('ticket order')

/** The order of the form that the component belongs to. */
export const useOrder = () => inject(orderKey)!

/**
 * An order, which the components of its form get from `useOrder`. What the visitor does changes only `form`; everything
 * else is derived from it:
 *
 * - `useTicketChoice`: which days, slots, seats and products are available (rules in `days.ts` and `choice.ts`),
 * - `useOrderCoupon`: what that costs (`price.ts`),
 * - `findFault` of `check.ts`: what is still missing,
 * - `writeOrder` of `request.ts`: what is sent,
 * - `useOrderForm`: makes sure that it is sent only once.
 */
export function useTicketOrder(...given: Parameters<typeof makeOrder>) {
  const order = makeOrder(...given)
  provide(orderKey, order)
  return order
}

function makeOrder(product: TicketOnSale, options: OrderOptions, query: OrderQuery) {
  const store = useStore()
  const form = reactive<Form>({
    days: [],
    date: '',
    slot: '',
    area: '',
    specs: {},
    ...nothingChosen(),
    contact: null,
    coupon: null,
    remark: '',
  })
  // A day that was chosen on an earlier visit mustn't replace the one that the visitor needs now.
  const draftName = ['ticketOrder', query.productCode, query.date].filter(Boolean).join('/')
  const draft = useDraft(draftName, form, { sessionOnly: true })
  const reserved = query.orderType === 'reservation' ? Number(query.unit) || 1 : undefined
  const choosing = useTicketChoice(product, form, reserved, query.date)
  const couponing = useOrderCoupon(product, options, form, choosing, query.couponNo)
  const { soldOut } = choosing
  const travellers = useTravellers()
  const choice = computed(() => {
    const chosen = choosing.choice.value
    const withHolders = (line: OrderLine) => ({
      ...line,
      contactList: currentHolders(line.contactList, travellers.all.value),
    })
    return chosen && { ...chosen, products: chosen.products.map(withHolders) }
  })

  /** The last known choice stays on the screen while a new one is loading. */
  const shown = computed<TicketChoice | undefined>((before) => choice.value ?? (soldOut.value ? undefined : before))
  const isReady = computed(() => Boolean(choice.value) && couponing.isKnown.value)
  const price = computed<OrderPrice>((before) =>
    isReady.value || soldOut.value || !before ? couponing.price.value : before,
  )

  /* ---------- who orders ---------- */

  const known = computed(() =>
    knownContact({
      last: currentContact(getStorage<OrderContact>('contacts'), travellers.all.value),
      traveller: travellers.all.value?.[0],
      member: store.mxUserInfo,
      mayBeNameless: options.isSubmitOrderNickname === 'T',
    }),
  )
  const contact = computed({
    get: () => currentContact(form.contact, travellers.all.value) ?? known.value,
    set: (typed) => (form.contact = typed),
  })

  /* ---------- placing the order ---------- */

  let templateIds: string[] = []
  void getTmplIds('ticketPayOrderMsg,ticketCancelOrderMsg').then((ids) => (templateIds = ids))

  const load = () => Promise.all([choosing.load(), couponing.load()])
  const { placeOrder, showEarlier, toOrder, toCashier } = useOrderForm(`ticket/${query.productCode}`, ticketOrders, {
    draft,
    url: ticketOrderUrl,
    reload: load,
  })
  const { sending, submit } = useSubmit()
  const ask = useDialog()

  /** Tickets belong to an account on the messaging platform. The visitor may have signed in without one. */
  async function changeSignIn(): Promise<void> {
    const content = '购买门票需要使用微信账号登录，请更换登录方式后重试'
    if (await ask({ title: '提示', content, confirmText: '更换登录方式' })) void open('/pages/login/main')
  }

  async function bookOrder(): Promise<void> {
    const reason = soldOut.value
    if (reason) return submit(async () => (await showEarlier()) || showToast(reason))
    if (!choice.value || !isReady.value) {
      if (choosing.error.value) void choosing.load()
      if (couponing.error.value) void couponing.load()
      return showToast(couponing.isKnown.value ? '正在查询价格，请稍候' : '正在查询优惠券，请稍候')
    }
    if (!store.userInfo.openId) return changeSignIn()
    const holders = choice.value.products.flatMap(({ contactList }) => contactList)
    // A contact without a document only gets messages: for that, nobody has to wait for the list of travellers.
    const peopleFault =
      (holders.length && travellers.findFault()) || (product.needsIdNo && travellers.findFault(contact.value))
    if (peopleFault) return jAlert3(peopleFault)
    const fault = findFault(product, choice.value, contact.value)
    if (fault) return jAlert3(fault)

    if (!choosing.confirmChoice()) return
    // The form has only the numbers that the visitor has changed.
    const { date, slot, area, remark, coupon } = form
    const { name, mobile, idNo } = contact.value
    const lines = choice.value.products.map(({ key, number, contactList }) => ({ key, number, contactList }))
    const choices = { date, slot, area, lines, name, mobile, idNo, remark, coupon }
    await submit(async () => {
      setVisitorStorage('contacts', contact.value)
      await requestMsg(templateIds)
      const request = writeOrder(
        {
          product,
          choice: choice.value!,
          contact: contact.value,
          remark: form.remark,
          ...(reserved ? { shopOrderNo: query.shopOrderNo } : { coupon: couponing.coupon.value }),
          promoter: query,
        },
        store.mxUserInfo,
        store.userInfo.openId,
      )
      const orderNo = await placeOrder(request, choices)
      if (!orderNo) return
      if (reserved) await toOrder(ticketOrderUrl(orderNo))
      else await toCashier(vendorCashier({ type: 'ticket', orderNo, hotelCode: '' }))
    })
  }

  return {
    product,
    options,
    productCode: query.productCode,
    reserved,
    form,
    draft,
    choosing,
    shown,
    couponing,
    isReady,
    price,
    travellers,
    contact,
    sending,
    bookOrder,
  }
}
