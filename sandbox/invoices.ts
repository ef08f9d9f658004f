import type {
  InvoiceApplication,
  InvoiceDetail,
  InvoiceOrder,
  InvoiceRecord,
  InvoiceTitle,
  RoomOrder,
} from '@/pages/myPKG/invoice/api'
import { stays } from './completedOrders'
import { invoicePdf, invoicePicture } from './invoices/paper'
import { address, features, page, refuse, state, web, type PageQuery, type Visitor } from './server'
import { shopOrders } from './shop/orders'
import { moment } from './world'

type Owned<T> = T & { owner: string }

/** The companies and people to whom visitors have invoices issued, with their details. */
const titles = state<Owned<InvoiceTitle>[]>('invoiceTitles', () => [
  {
    owner: '1001',
    id: 6101,
    reimbursedType: 1,
    companyName: '霁川市见山文化传播有限公司',
    taxNumber: '91520000MA6XK3TQ7N',
    companyAddress: '霁川市霁城区望川路88号',
    companyPhone: '085055770088',
    bankInfo: '中国银行霁城支行',
    bankAccount: '103840072615',
    flag: 1,
  },
  { owner: '1001', id: 6102, reimbursedType: 2, userName: '林疏桐', flag: 0 },
])

interface Receipt extends InvoiceDetail<InvoiceOrder | RoomOrder> {
  owner: string
  id: number
}

const receipts = state<Receipt[]>('invoices', () => {
  const [company, person] = titles.value.map((title) => ({ ...title }))
  const paper = (name: string) => address(`invoices/${name}`)
  return [
    {
      owner: '1001',
      id: 6202,
      receiptTitleInfo: company!,
      orderList: shopOrders.value.slice(-1),
      receiptInfo: {
        createTime: moment(-58, '10:12:30'),
        status: 1,
        feedback: '您好，发票已开具。\n请下载附件，如有疑问请致电运营中心。',
        attachmentUrl: [paper('6202.pdf'), paper('6202.jpg')],
      },
    },
    {
      owner: '1001',
      id: 6201,
      receiptTitleInfo: person!,
      orderList: shopOrders.value.slice(-1),
      receiptInfo: {
        createTime: moment(-60, '18:40:05'),
        status: 2,
        feedback: '单位报销请选择公司抬头，并填写税号后重新申请。',
        attachmentUrl: [],
      },
    },
  ]
})

const ownTitle = (visitor: Visitor, id: InvoiceTitle['id']) =>
  titles.value.find((title) => title.owner === visitor.id && `${title.id}` === `${id}`) ?? refuse('发票抬头不存在')

function checkTitle({ reimbursedType, userName, companyName, taxNumber }: InvoiceTitle) {
  if (!(reimbursedType === 2 ? userName : companyName)) refuse('发票抬头不能为空')
  if (reimbursedType === 1 && !taxNumber) refuse('税号不能为空')
}

/** There is one default title at most. */
function keepOneDefault(chosen: Owned<InvoiceTitle>) {
  if (!chosen.flag) return
  for (const title of titles.value) if (title.owner === chosen.owner && title !== chosen) title.flag = 0
}

function apply(visitor: Visitor, { receiptTitleId, merchantId, orderIdList }: InvoiceApplication) {
  const title = ownTitle(visitor, receiptTitleId)
  const ids = orderIdList.map(({ orderId }) => orderId)
  const orders = [...shopOrders.value, ...stays.value].filter(
    ({ orderId, owner }) => owner === visitor.id && ids.includes(orderId),
  )
  if (!orders.length || orders.length !== ids.length) refuse('订单不存在')
  if (orders.some(({ isInvoicing }) => isInvoicing)) refuse('订单已申请过开票，请勿重复提交')
  if (orders.some((order) => ('hotelName' in order ? order.merchantId : order.saleMerchantId) !== merchantId))
    refuse('请选择同一商户的订单')
  for (const order of orders) order.isInvoicing = 1
  receipts.value.unshift({
    owner: visitor.id,
    id: Date.now(),
    receiptTitleInfo: { ...title },
    orderList: orders,
    receiptInfo: { createTime: moment(), status: 0, feedback: '', attachmentUrl: [] },
  })
}

export default [
  features.post<InvoiceTitle[]>('/receiptTitle/queryForList', ({ visitor }) =>
    titles.value.filter(({ owner }) => owner === visitor.id),
  ),
  features.post<InvoiceTitle, Pick<InvoiceTitle, 'id'>>('/receiptTitle/queryForDetail', ({ params, visitor }) =>
    ownTitle(visitor, params.id),
  ),
  features.post<null, InvoiceTitle>('/receiptTitle/create', ({ params, visitor }) => {
    checkTitle(params)
    const title = { ...params, id: Date.now(), owner: visitor.id }
    titles.value.push(title)
    keepOneDefault(title)
    return null
  }),
  features.post<null, InvoiceTitle>('/receiptTitle/update', ({ params, visitor }) => {
    checkTitle(params)
    keepOneDefault(Object.assign(ownTitle(visitor, params.id), params))
    return null
  }),
  features.post<null, Pick<InvoiceTitle, 'id'>>('/receiptTitle/delete', ({ params, visitor }) => {
    const gone = ownTitle(visitor, params.id)
    titles.value = titles.value.filter((title) => title !== gone)
    return null
  }),

  features.post<null, InvoiceApplication>('/receipt/apply', ({ params, visitor }) => {
    apply(visitor, params)
    return null
  }),
  features.post<{ records: InvoiceRecord[]; total: number }, PageQuery>(
    '/receipt/queryForList',
    ({ params, visitor }) =>
      page(
        receipts.value
          .filter(({ owner }) => owner === visitor.id)
          .map(({ id, receiptInfo: { createTime, status } }) => ({ id, createTime, status })),
        params,
      ),
  ),
  features.post<Omit<Receipt, 'owner'>, Pick<InvoiceRecord, 'id'>>('/receipt/queryForDetail', ({ params, visitor }) => {
    const found = receipts.value.find(({ id, owner }) => owner === visitor.id && `${id}` === `${params.id}`)
    return found ?? refuse('开票记录不存在')
  }),
  web.get<never, { file: string }>('invoices/:file', ({ params: { file } }) => {
    const receipt = receipts.value.find(({ id }) => file.startsWith(`${id}.`))
    if (!receipt) return new Response('Not Found', { status: 404 })
    const { receiptTitleInfo: title, orderList } = receipt
    const lines = [
      `购买方：${title.companyName ?? title.userName}`,
      `税号：${title.taxNumber ?? ''}`,
      ...orderList.map((order) =>
        'totalAmount' in order
          ? `${order.hotelName}  ￥${order.paidAmount / 100}`
          : `${order.productName}  ￥${order.paidPrice / 100}`,
      ),
      `开票日期：${receipt.receiptInfo.createTime?.slice(0, 10)}`,
    ]
    return file.endsWith('.pdf')
      ? new Response(invoicePdf(lines), { headers: { 'Content-Type': 'application/pdf' } })
      : new Response(invoicePicture(lines), { headers: { 'Content-Type': 'image/svg+xml' } })
  }),
]
