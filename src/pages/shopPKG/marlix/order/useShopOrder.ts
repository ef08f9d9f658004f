import { computed, ref, watch } from 'vue'
import { open } from '@/kit/nav'
import { useBlockBackBriefly, useDialog } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { showToast, whileLoading } from '@/kit/ui'
import { $toast } from '@/utils/globalMethods/messages'
import { whileHere } from '@/utils/globalMethods/pages'
import { shopOrderStates } from '@/utils/marlix/codes'
import { keptOrders } from '@/utils/orders/keptOrders'
import { isBeingBooked, mayBePaid } from '@/utils/orders/payment'
import { recoverIfLost, reloadIfFailed } from '@/utils/requests/lostAnswers'
import { fetchPayable } from '@/utils/marlix/orders'
import { listOf } from '@/utils/requests/oddAnswers'
import { appShare } from '@/utils/links/share'
import { useBookedPayments } from '@/utils/orders/useBookedPayments'
import { numberOf, useMxOrderActions } from '@/utils/marlix/useMxOrderActions'
import type { MxOrder } from '@/utils/marlix/useMxOrderActions'
import { vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { useRequest } from '@/utils/requests/useRequest'
import { useSubmit } from '@/utils/forms/useSubmit'
import { fetchShopOrder } from '../api'
import type { OrderWithGroup } from '../api'
import { useVendorClock } from '../clock'
import { confirmReceipt, openBlindBox } from './api'
import { isUnused, useCodesOf } from './codes'
import { groupOrderStatus, isPaid, isUsable, lackingText, payDeadline } from './status'
import type { ShopOrderAction } from './status'

/** Orders on the phone: a store in the mountains may have no network. */
const kept = keptOrders<OrderWithGroup>('keptVendorOrders', {
  numberOf: ({ order }) => order.id,
  linkOf: ({ order: { id, orderNo, listShopOrderItem } }) => ({
    name: listOf(listShopOrderItem)[0]?.goodsName,
    url: vendorOrderUrl({ type: 'shop', id, orderNo, hotelCode: '' }),
  }),
  isUsable: ({ order }) => isPaid(order) && (listOf(order.codeList).some(isUsable) || useCodesOf(order).some(isUnused)),
  withoutContacts: ({ order }) => ({
    order: { ...order, contact: '', receiver: '', province: '', city: '', area: '', address: '' },
    shopGroupList: [],
  }),
})

/** Loads an order of the vendor's shop with its group, and returns the buyer's actions. `load` reloads it. */
export function useShopOrder(orderId: string) {
  const { data, error, load } = useRequest(() => kept.keepResponse(fetchShopOrder(orderId)))
  const before = kept.find(orderId)
  data.value = before
  /**
   * The order shown was saved on an earlier visit: its codes work in the store, but the page offers no actions for it.
   */
  const isKept = computed(() => Boolean(before) && data.value === before)

  const order = computed(() => data.value?.order)
  const entries = computed(() => data.value?.shopGroupList ?? [])
  const now = useVendorClock(() => order.value?.serverTime)

  /** The order's status while its group is still open and friends can be invited, with the time left. */
  const openGroup = computed(() => {
    const status = order.value && groupOrderStatus(order.value, entries.value, now.value)
    return status?.groupStatus === '1' ? status : undefined
  })

  // The vendor closes orders that weren't paid in time.
  const isLate = computed(() => Boolean(order.value && payDeadline(order.value) <= now.value))
  watch(isLate, (late) => late && load())

  /* ---------- paying and cancelling ---------- */

  const { sending, $$toPay, $$cancelOrder } = useMxOrderActions()
  const asMxOrder = (): MxOrder => {
    const { id: orderId, orderNo, hotelCode, hotelGroupCode } = order.value!
    return { channel: 'shop', orderId, orderNo, hotelCode, hotelGroupCode }
  }

  const isUnpaid = () => order.value?.orderStatus === shopOrderStates.UNPAID
  useBookedPayments(
    () => (order.value ? [order.value] : []),
    () => isUnpaid() && mayBePaid(numberOf(asMxOrder())),
    load,
  )

  const { sending: busy, submit } = useSubmit()

  /** Checks the order before it is paid: it may have been paid or closed elsewhere, or its group may have failed. */
  async function pay() {
    let canPay = false
    await submit(async () => {
      const found = await whileHere(fetchPayable('shop', orderId))
      if (!found) return
      const { paid, over, groupFailed } = found
      canPay = !paid && !over && !groupFailed
      if (canPay) return
      if (paid || over) showToast('订单状态已更新')
      else showToast('拼团失败，订单无法支付', { duration: 3000 })
      await load()
    })
    if (canPay) await $$toPay(asMxOrder(), load)
  }

  /* ---------- after the delivery ---------- */

  const ask = useDialog()
  /** A visitor who leaves earlier would still find the order unchanged in their list. */
  const blockBack = useBlockBackBriefly()

  const receive = () =>
    submit(async () => {
      if (!(await ask({ title: '提示', content: '确认您已经收到货了吗?', confirmText: '确认' }))) return
      const hasArrived = async () =>
        `${(await fetchShopOrder(orderId)).order.orderStatus}` !== shopOrderStates.SENT || undefined
      const sending = blockBack(() => recoverIfLost(() => confirmReceipt(order.value!.orderNo), hasArrived))
      // The order may have changed on another phone.
      await reloadIfFailed(whileLoading(sending, '提交中', { mask: true }), load)
      await Promise.all([load(), $toast('确认收货成功', 'success')])
    })

  /** The blind box has just been opened. */
  const isOpened = ref(false)
  const openBox = () =>
    submit(async () => {
      const isOpen = async () => ((await fetchShopOrder(orderId)).order.notifyFlag === 'Y' ? { result: 1 } : undefined)
      const opening = recoverIfLost<{ result: number; msg?: string }>(() => openBlindBox(orderId), isOpen)
      // If the network has failed, the box may be open all the same.
      opening.catch(() => load())
      const { result, msg } = await whileLoading(opening)
      if (Number(result) !== 1) {
        showToast(msg || '开盒失败，请稍后再试', { duration: 3000 })
        return load()
      }
      data.value = { ...data.value!, order: { ...order.value!, notifyFlag: 'Y' } }
      isOpened.value = true
      await load()
    })

  function review() {
    const [line] = listOf(order.value!.listShopOrderItem)
    const { hotelCode, orderNo } = order.value!
    void open('/pages/myPKG/evaluate/add', {
      commentSrc: 'SHOP',
      orderType: 'SC',
      hotelCode,
      goodsName: line?.goodsName,
      goodsId: line?.goodsId,
      orderNo,
    })
  }

  /* ---------- the group ---------- */

  /** Invites friends to fill the group: the card that is shared opens the group itself. */
  async function invite() {
    const { order, groupGoods, shopGroupList } = data.value!
    if (!groupGoods) return showToast('暂时无法邀请好友，请稍后再试')
    const content = `还差${lackingText(order, groupGoods, shopGroupList)}，邀请好友吧~`
    if (!(await ask({ title: '提示', content }))) return
    const [first] = shopGroupList
    await appShare({
      title: groupGoods.goodsName ?? '',
      imageUrl: groupGoods.goodsLogo ?? '',
      path: withQuery('/pages/shopPKG/marlix/lumpDetail', {
        id: groupGoods.id,
        leaderOrderNo: first?.leaderOrderNo,
        groupLeaderOpenid: first?.leaderOpenid,
      }),
    })
  }

  const actions: Record<ShopOrderAction, () => unknown> = {
    records: () => open('/pages/shopPKG/marlix/refund-detail', { orderId }),
    // Once the order is paid, this page itself offers the refund.
    cancel: () => $$cancelOrder(asMxOrder(), load, { toRefund: load }),
    refund: () => open('/pages/shopPKG/marlix/refund', { orderId }),
    review,
    receive,
    pay,
    open: openBox,
  }

  return {
    order,
    entries,
    now,
    isKept,
    error,
    load,
    isBeingBooked: computed(() => isUnpaid() && isBeingBooked(numberOf(asMxOrder()))),
    openGroup,
    isOpened,
    actions,
    invite,
    sending: computed(() => sending.value || busy.value),
  }
}
