import { productKinds } from '@/components/shop/orderDictionary'
import type { CheckedOrder, CheckRow, OrderType } from '@/pages/checkedPKG/records'
import { staff, state, type StaffMember } from '../server'
import { day, daysAhead, minutes, moment, products, type Product } from '../world'

/** Records of redeemed orders: those of the last months, and those that staff redeem here. */

export interface Check {
  id: string
  orderType: OrderType
  userId: string
  /** The code by which `lastCheckOf` finds the order's last record. */
  code: string
  order: CheckedOrder
}

const buyers = [
  ['林疏桐', '13800001001'],
  ['陈知微', '13900001102'],
  ['欧阳明玥', '13900001103'],
  ['吴江', '13900001104'],
  ['田知秋', '13800001006'],
] as const

/** An order for a product, as staff see it. */
export function describe(product: Product, facts: Partial<CheckedOrder> & { orderId: string }): CheckedOrder {
  const { id, name, businessTypeId, subMchName } = product
  const quantity = facts.quantity ?? 1
  return {
    businessTypeId,
    productName: name,
    productCode: `P${id}`,
    belongMerchantName: '霁川文旅',
    belongSubMerchantName: subMchName,
    purchaserRealName: 0,
    quantity,
    ...facts,
  }
}

const { TICKET, VOUCHER, TOUR } = productKinds
const usable = products.filter(({ businessTypeId }) => [TICKET, VOUCHER, TOUR].some((kind) => kind === businessTypeId))

function past(index: number): Check {
  const product = usable[index % usable.length]!
  const orderType = index % 3 === 2 ? 'OTA' : 'autotrophy'
  const member = staff.value[index % 4 === 3 ? 1 : 0]!
  // The first five are from the last hour and a half, the others from ever earlier days.
  const checkTime =
    index < 5
      ? minutes(-(index * 17 + 12))
      : moment(-Math.ceil(index ** 2 / 30), `${9 + (index % 9)}:26:40`.padStart(8, '0'))
  const [name, phone] = buyers[index % buyers.length]!
  const quantity = 1 + (index % 3)
  const sum = product.currentPrice * quantity
  const prices =
    orderType === 'OTA'
      ? { totalPrice: sum, price: product.currentPrice, saleMerchantName: '远山旅行网' }
      : { paidPrice: sum, saleUnitPrice: product.currentPrice }
  const order = describe(product, {
    orderId: `${orderType === 'OTA' ? 'OTA' : 'P'}${checkTime.replace(/\D/g, '')}`,
    ...prices,
    purchaserName: name,
    purchaserPhone: phone,
    // Some orders name all visitors, others only the buyer.
    orderPersonList: quantity === 2 ? [{ name, phone }, { name: '林见山' }] : null,
    useStartTime: `${checkTime.slice(0, 10)} 00:00:00`,
    quantity,
  })
  return signed({ id: `C${7000 + index}`, orderType, code: order.orderId, order }, member, checkTime, quantity)
}

function signed(check: Omit<Check, 'userId'>, member: StaffMember, checkTime: string, checkNum: number): Check {
  const { order } = check
  const { name: checkUserName } = member
  return {
    ...check,
    userId: member.id,
    order: {
      ...order,
      writeOffUserName: checkUserName,
      orderCheckRecord: {
        checkTime,
        checkNum,
        checkUserName,
        belongSubMerchantName: order.belongSubMerchantName,
      },
    },
  }
}

export const checks = state<Check[]>('orderChecks', () => Array.from({ length: 60 }, (_, index) => past(index)))

/** Records that an order has just been redeemed. */
export function noteCheck(written: Pick<Check, 'orderType' | 'code' | 'order'>, member: StaffMember): Check {
  const check = signed({ id: `C${8000 + checks.value.length}`, ...written }, member, moment(), 1)
  checks.value.unshift(check)
  return check
}

export const lastCheckOf = (code: string) => checks.value.find((check) => check.code === code)?.order.orderCheckRecord

export const rowOf = ({ id, order }: Check): CheckRow => ({
  checkId: id,
  productName: order.productName,
  purchaserName: order.purchaserName,
  purchaserPhone: order.purchaserPhone,
  checkTime: order.orderCheckRecord!.checkTime!,
  quantity: order.quantity,
  checkNum: order.orderCheckRecord!.checkNum,
  belongMerchantName: order.belongMerchantName,
})

/** The filter of a list of redeemed orders. */
export interface Wanted {
  checkUserId?: string
  month?: string
  startTime?: string
  endTime?: string
}

export const isWanted = (
  { checkUserId, month = '', startTime = '', endTime = '9' }: Wanted,
  userId: string,
  time: string,
) =>
  (!checkUserId || userId === checkUserId) &&
  time.startsWith(month) &&
  time.slice(0, 10) >= startTime &&
  time.slice(0, 10) <= endTime

/** Whether a code can be used today. "Too early" and "too late" get the same response. */
export const isInTime = (from?: string | null, to?: string | null) =>
  (!from || daysAhead(from) <= 0) && (!to || to.slice(0, 10) >= day())
