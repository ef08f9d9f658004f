import { doneStates } from '@/components/shop/orderDictionary'
import { openOrder } from '@/components/shop/orders'
import { settings } from '@/settings'
import { destinationMoment, monthsLater, serverNow } from '@/utils/dates'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { addOnce, assertCorrectionsSaved, matches, saveCorrection } from '@/utils/requests/lostAnswers'
import { listOf } from '@/utils/requests/oddAnswers'

const path = (name: string) => `${settings.TQV_API}${name}`

/* ---------- titles: whom an invoice is made out to ---------- */

/** Whom an invoice is made out to: the title's `reimbursedType`. An organisation isn't a company. */
export const titleTypes = { COMPANY: 1, PERSON: 2, ORGANISATION: 3 } as const
export type TitleType = (typeof titleTypes)[keyof typeof titleTypes]

export interface InvoiceTitle {
  id: string | number
  reimbursedType: TitleType
  /** The name of a private person; all others have a `companyName`. */
  userName?: string
  companyName?: string
  taxNumber?: string
  companyAddress?: string
  companyPhone?: string
  bankInfo?: string
  bankAccount?: string
  /** 1 marks the default title. */
  flag?: 0 | 1
}

export type NewInvoiceTitle = Omit<InvoiceTitle, 'id'>

/** The type and the flag may arrive as strings, and "0" would be truthy. */
const readTitle = <Title extends NewInvoiceTitle>(title: Title): Title => ({
  ...title,
  reimbursedType: Number(title.reimbursedType) as TitleType,
  flag: Number(title.flag) === 1 ? 1 : 0,
})

export const fetchTitles = async (): Promise<InvoiceTitle[]> =>
  listOf(await $http.ask<InvoiceTitle[]>(path('/receiptTitle/queryForList'))).map(readTitle)

export const fetchTitle = async (id: InvoiceTitle['id']): Promise<InvoiceTitle> =>
  readTitle(await $http.load<InvoiceTitle>(path('/receiptTitle/queryForDetail'), { id }))

/** Whether the visitor already has a title with the same values. */
export async function hasTitle({ flag, ...facts }: NewInvoiceTitle): Promise<boolean> {
  const wanted = flag ? { ...facts, flag } : facts
  return (await fetchTitles()).some((one) => matches(one, wanted))
}

/** Adds a title, unless there is an equal one. */
export const createTitle = (title: NewInvoiceTitle) =>
  addOnce(
    `invoiceTitle/${title.userName || title.companyName}`,
    () => $http.ask(path('/receiptTitle/create'), { ...title }).then(() => true),
    async () => (await hasTitle(title)) || undefined,
  )

const fields = [
  ...(['id', 'reimbursedType', 'userName', 'companyName', 'taxNumber', 'companyAddress', 'companyPhone'] as const),
  ...(['bankInfo', 'bankAccount', 'flag'] as const),
]

export function updateTitle(title: InvoiceTitle): Promise<true> {
  // Only compare these fields, as whole records may also contain times.
  const facts = Object.fromEntries(fields.map((field) => [field, title[field]]))
  return saveCorrection(
    { kind: 'invoiceTitle', id: title.id, isDefault: title.flag === 1 },
    () => $http.ask(path('/receiptTitle/update'), { ...title }).then(() => true as const),
    async () => (await fetchTitles()).some((one) => matches(one, facts)) || undefined,
  )
}

export const deleteTitle = (id: InvoiceTitle['id']) =>
  saveCorrection(
    { kind: 'invoiceTitle', id },
    () => $http.ask(path('/receiptTitle/delete'), { id }).then(() => true),
    async () => (await fetchTitles()).every((one) => !matches(one, { id })) || undefined,
  )

/* ---------- orders that can be invoiced ---------- */

/** An order of the operator's shop, or of one of its hotels. Money in fen. */
export interface InvoiceOrder {
  orderId: string
  /** "6" and "7" are stays at a hotel. */
  businessTypeId: string | number
  /** The merchant of a shop order. That of a stay is in `merchantId`. */
  saleMerchantId?: string
  merchantId?: string
  saleSubMerchantId?: string
  saleSubMerchantName?: string
  merchantName?: string
  productName?: string
  goodsName?: string
  orderProductAttribute?: { productCoverUrl?: string } | null
  coverUrl?: string
  currentPrice: number
  paidPrice: number
}

/** A stay at one of the operator's hotels. Money in fen. */
export interface RoomOrder {
  orderId: string
  merchantId: string
  merchantName?: string
  hotelName: string
  coverUrl?: string
  totalAmount: number
  paidAmount: number
}

const fromRoomOrder = (order: RoomOrder): InvoiceOrder => ({
  ...order,
  businessTypeId: '7',
  productName: order.hotelName,
  currentPrice: order.totalAmount,
  paidPrice: order.paidAmount,
  saleSubMerchantId: order.merchantId,
})

interface OrderPage {
  pageNo: number
  pageSize: number
}

/** An order can be invoiced for half a year after its completion. */
const completedLately = () => ({
  startCompleteTime: destinationMoment(monthsLater(serverNow(), -6)),
  endCompleteTime: destinationMoment(),
})

/** The orders of the shop that are completed and have no invoice yet. */
export const fetchShopOrders = ({ pageNo, pageSize }: OrderPage) =>
  $http.load<Page<InvoiceOrder>>(path('/order/query/queryOrderListForClient'), {
    isInvoicing: 0,
    pageNo,
    pageSize,
    statusArray: doneStates,
    ...completedLately(),
  })

/** Loads the stays that are over and have no invoice yet. */
export async function fetchRoomOrders({ pageNo, pageSize }: OrderPage): Promise<Page<InvoiceOrder>> {
  const page = await $http.load<Page<RoomOrder>>(path('/hotel/app-order/queryAppOrderList'), {
    orderType: 1,
    isInvoicing: 0,
    pageNo,
    pageSize,
    orderBy: 'order_time desc',
    orderStatusList: [23],
    ...completedLately(),
  })
  return { records: listOf(page).map(fromRoomOrder), total: page.total }
}

export const fetchShopOrder = async (orderId: string): Promise<InvoiceOrder> =>
  openOrder(await $http.load<string>(path('/order/query/queryOrderForClient'), { orderId }))

export const fetchRoomOrder = async (id: string): Promise<InvoiceOrder> =>
  fromRoomOrder(await openOrder(await $http.load<string>(path('/hotel/self-app-order/queryForDetail'), { id })))

/* ---------- applications and their outcome ---------- */

export interface InvoiceApplication {
  receiptTitleId: InvoiceTitle['id']
  merchantId: string
  subMerchantId?: string
  orderIdList: Pick<InvoiceOrder, 'orderId' | 'businessTypeId'>[]
}

/**
 * Applies for an invoice. An earlier attempt may have filed the application already. Only the newest one in the list
 * can show that, so applications wait for each other.
 */
export async function applyForInvoice(application: InvoiceApplication): Promise<void> {
  assertCorrectionsSaved({ kind: 'invoiceTitle', id: application.receiptTitleId })
  await addOnce(
    'invoice',
    () => $http.ask(path('/receipt/apply'), { ...application }).then(() => true),
    () => isFiled(application),
  )
}

async function isFiled({ orderIdList }: InvoiceApplication): Promise<true | undefined> {
  const [newest] = listOf(await fetchInvoices({ pageNo: 1, pageSize: 20 }))
  if (!newest || Number(newest.status) !== 0) return undefined
  const { orderList } = await fetchInvoice(`${newest.id}`)
  const filed = orderList.map(({ orderId }) => `${orderId}`)
  return orderIdList.every(({ orderId }) => filed.includes(`${orderId}`)) || undefined
}

/** 0: pending, 1: issued, 2: refused. */
export type InvoiceStatus = 0 | 1 | 2

export interface InvoiceRecord {
  id: string | number
  createTime?: string
  status: InvoiceStatus
}

export interface InvoiceDetail<Order = InvoiceOrder> {
  receiptInfo: {
    createTime?: string
    status: InvoiceStatus
    /** The staff's message, which may contain HTML. */
    feedback?: string | null
    /** The URLs of the invoice's files. */
    attachmentUrl?: string[] | null
  }
  receiptTitleInfo: NewInvoiceTitle
  orderList: Order[]
}

export const fetchInvoices = ({ pageNo, pageSize }: OrderPage) =>
  $http.load<Page<InvoiceRecord>>(path('/receipt/queryForList'), { pageNo, pageSize })

export async function fetchInvoice(id: string): Promise<InvoiceDetail> {
  const invoice = await $http.load<InvoiceDetail<InvoiceOrder | RoomOrder>>(path('/receipt/queryForDetail'), { id })
  const orderList = listOf(invoice.orderList).map((order) => ('totalAmount' in order ? fromRoomOrder(order) : order))
  const { receiptInfo, receiptTitleInfo } = invoice
  return { receiptInfo: { ...receiptInfo }, receiptTitleInfo: readTitle({ ...receiptTitleInfo }), orderList }
}
