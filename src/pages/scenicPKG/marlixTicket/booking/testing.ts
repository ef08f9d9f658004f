import type { TicketCommonDetail, TicketDetail, TicketProduct, TicketSaleRules } from '../types'
import type { OrderLine, Slot, TicketChoice } from './choice'
import { readProduct } from './product'
import type { TicketOnSale } from './product'

/** Small records for tests: a ticket that can be bought today, without any rule but those that are given. */

export const product: TicketProduct = {
  productCode: 'P1',
  goodsCode: 'G1',
  ticketGoodsCode: 'G1',
  scenicCode: 'S1',
  name: '成人票',
  goodsName: '成人票',
  realPrice: 80,
  saleNum: 10,
}

interface Given {
  detail?: Partial<TicketDetail>
  rules?: Partial<TicketSaleRules>
  common?: Partial<TicketCommonDetail>
  listed?: TicketProduct[]
}

export const onSale = ({ detail, rules, common, listed = [] }: Given = {}): TicketOnSale =>
  readProduct({ ...product, ...detail, queryTickets: { ticketGoodsCode: 'G1', ...rules } }, listed, {
    ticketGoodsCode: 'G1',
    ...common,
  })

export const line = (facts: Partial<OrderLine> = {}): OrderLine => ({
  ...product,
  key: 'P1',
  number: 1,
  contactList: [],
  least: 0,
  ...facts,
})

export const slot = (facts: Partial<Slot> = {}): Slot => ({
  code: 'T1',
  name: '上午场',
  beginTime: '08:00',
  endTime: '12:00',
  saleAmount: 9,
  isOpen: 'T',
  linkThirdCode: 'L1',
  valueCode: 'T1;上午场;08:00:00;12:00:00',
  ...facts,
})

export const choice = (facts: Partial<TicketChoice> = {}): TicketChoice => ({
  date: '2024-05-02',
  slots: [],
  areas: [],
  specList: [],
  products: [line()],
  ...facts,
})
