import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { useStore } from '@/store'
import type { MxMemberCard } from '@/store/types'
import { memberCard } from '../api'
import type { TicketHolder } from '../types'
import { writeOrder } from './request'
import type { OrderDraft } from './request'
import { choice, line, onSale, product, slot } from './testing'

const contact = { name: ' 林疏桐 ', mobile: '13800001001', idCode: '01' as const, idNo: '1' }

beforeEach(() => {
  setActivePinia(createPinia())
  const card = { cardNo: '62', cardLevel: 'V1', cardType: 'C' } as MxMemberCard
  useStore().setMxUserInfo({ memberId: '7', memberToken: 't', cardListDto: [card] })
})

const write = (draft: Partial<OrderDraft>) =>
  writeOrder(
    { product: onSale(), choice: choice(), contact, remark: '', promoter: {}, ...draft },
    useStore().mxUserInfo,
    'o1',
  )

it('sends the chosen tickets with their contact, coupon and promoter', () => {
  const coupon = { couponNo: '9', couponCode: 'K', couponName: '券', discountType: 'LJ', discountNum: 5 }
  const promoter = { distributorId: 'd', shareOpenid: 's' }
  const order = write({
    choice: choice({ slot: slot(), products: [line({ number: 2 }), line({ number: 0 })] }),
    coupon,
    promoter,
  })
  expect(order).toMatchObject({
    hotelCode: 'S1',
    occDate: '2024-05-02',
    linkName: '林疏桐',
    linkMobile: '13800001001',
    certificateNo: '1',
    openid: 'o1',
    memberId: '7',
    memberToken: 't',
    memberNo: '62',
    cardLevel: 'V1',
    couponNo: '9',
    distributorId: 'd',
    distributorOpenId: '',
    shareOpenid: 's',
  })
  expect(order.ticketOrders).toEqual([
    {
      distCode: '',
      goodsCode: 'G1',
      productCode: 'P1',
      ticketCode: 'G1',
      goodsName: '成人票',
      scenicCode: 'S1',
      price: 80,
      quantity: 2,
      openDiff: 'F',
      timeSlot: 'T1;上午场;08:00:00;12:00:00',
    },
  ])
  expect(write({})).not.toHaveProperty('couponNo')
})

it('orders with the card whose prices were loaded', () => {
  const cards = ['V1', 'V2'].map((cardLevel) => ({ cardNo: cardLevel, cardLevel, cardType: 'C' }) as MxMemberCard)
  // The member's own record may still have the level and type of another card.
  useStore().setMxUserInfo({ memberId: '7', cardNo: 'V2', cardLevel: 'V9', cardType: 'X', cardListDto: cards })
  expect(memberCard()).toEqual({ cardLevel: 'V2', cardType: 'C' })
  expect(write({})).toMatchObject({ memberNo: 'V2', ...memberCard() })
})

it('sends one line for each ticket with a named holder', () => {
  const contactList: TicketHolder[] = [
    { commonName: '林见山', commonMobile: '1', commonIdNo: 'A', skiType: '单板' },
    { commonName: 'Claire', commonMobile: '2', commonIdNo: 'B', idCode: '14' },
  ]
  const { ticketOrders } = write({
    product: onSale({ listed: [{ ...product, realName: true, isOpenChooseArea: 'T' }] }),
    choice: choice({
      products: [line({ number: 2, contactList })],
      area: { subAreaCode: 'A1', subAreaName: '堂前区', saleNum: 5 },
    }),
  })
  const place = { subAreaCode: 'A1', subAreaName: '堂前区' }
  const common = { goodsCode: 'P1', parentGoodsCode: '', quantity: 1, ...place }
  expect(ticketOrders).toMatchObject([
    { ...common, credentials: [{ name: '林见山', certificateNo: 'A', mobile: '1', idCode: '01', skisType: '单板' }] },
    { ...common, credentials: [{ name: 'Claire', certificateNo: 'B', mobile: '2', idCode: '14' }] },
  ])
})

it('sends the specifications, and the session that belongs to them', () => {
  const frames = ['L0', 'L1'].map((linkThirdCode, index) => ({
    linkThirdCode,
    saleNum: 5,
    timeFrameCode: `F${index}`,
    timeFrameName: '上午课',
    beginTime: '09:30:00',
    endTime: '11:30:00',
  }))
  const order = write({
    product: onSale({
      detail: { ticketType: '', specChildType: '', isOpenSpecSingleDiff: '' },
      rules: { ticketType: 'SPEC', specChildType: 'SESSION', isOpenSpecSingleDiff: 'T' },
    }),
    choice: choice({
      slot: slot(),
      specList: ['日场', '望松'].map((chosen, index) => ({ key: `K${index}`, name: '', specArgs: [], chosen })),
      products: [line({ timeFrameList: frames, openDiff: 'T' })],
    }),
  })
  expect(order.ticketGoodsSpecDiffPriceDto).toMatchObject({ specGroupCode: 'K0,K1', specValue: '日场,望松' })
  expect(order.ticketOrders).toMatchObject([
    { openDiff: 'T', timeFrameCode: 'F1', timeSlot: 'F1;上午课;09:30:00;11:30:00' },
  ])
})
