import type { PackageRecord } from '@/pages/distributor/promotion/goods'
import type { MxOrderSummary } from '@/utils/marlix/orders'
import { packages } from '../packages/catalogue'
import { state, type Visitor } from '../server'
import { findVendorOrder } from '../vendorOrders/kinds'
import { minutes } from '../world'
import { addFan } from './fans'

/** The commissions of distributors, and the orders placed through them. Money in yuan. */

const cut = (yuan: number) => Math.floor(Number((yuan * 100).toPrecision(12))) / 100

/** The commission for tickets, goods and rooms. For some, the distributor's recruiter gets nothing. */
export function rewardOf(code: string, price: number) {
  const turn = [...code].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % 4
  const memberCommissions = cut(price * [0.05, 0.08, 0.06, 0.1][turn]!)
  return { memberCommissions, commanderCommissions: turn === 1 ? 0 : cut(price * 0.02) }
}

/** The commission for a package: a fixed amount or a percentage, which is shared out. One package earns nothing. */
export function packageTerms(productCode: string): Partial<PackageRecord> {
  const index = packages.findIndex((one) => one.productCode === productCode)
  const rates = { firstDistributorRate: 70, secondDistributorRate: index % 2 ? 30 : 0 }
  if (index === 2) return { ...rates, basicCommissionsType: null, commissions: null }
  return index % 2
    ? { ...rates, basicCommissionsType: 'fixed', commissions: 25.5 }
    : { ...rates, basicCommissionsType: 'scale', commissions: 12 }
}

function packageReward(productCode: string, price: number): number {
  const { basicCommissionsType: type, commissions } = packageTerms(productCode)
  return cut((type === 'fixed' ? 1 : type === 'scale' ? price / 100 : 0) * Number(commissions) * 0.7)
}

interface PromotedOrder {
  orderNo: string
  /** The code of the product, or the id of the goods. */
  code: string
  distributorId: string
  visitorId: string
  buyer: string
  time: string
}

const orders = state<PromotedOrder[]>('promotedOrders', () => [])

/**
 * Credits an order to the distributor through whom it was placed, and returns its number. A buyer who isn't a fan yet
 * becomes the distributor's. Distributors earn nothing by buying for themselves.
 */
export function credit(orderNo: string, code: string | number, distributorId: unknown, visitor: Visitor): string {
  const { id, nick } = visitor
  if (distributorId && `90${id}` !== `${distributorId}`) {
    addFan(`${distributorId}`, visitor)
    const order = { orderNo, code: `${code}`, distributorId: `${distributorId}` }
    orders.value.unshift({ ...order, visitorId: id, buyer: nick, time: minutes(0) })
  }
  return orderNo
}

const paid = ['3', '6', '7', '9', '11', '100']

/** The paid orders that were placed through a distributor, the newest first. */
export const promotedOrders = (distributorId: string, channel: MxOrderSummary['channel']) =>
  orders.value
    .filter((order) => order.distributorId === distributorId)
    .map((order) => {
      const { summary, amount } = findVendorOrder(order.orderNo)
      // Points earn nothing. The summary's own price is a text if the order also costs points.
      return { ...order, summary: { ...summary, price: amount } }
    })
    .filter(({ summary }) => summary.channel === channel && paid.includes(`${summary.orderStatus}`))
    .map(({ summary, ...order }) => ({
      ...order,
      summary,
      sum:
        channel === 'pack'
          ? packageReward(order.code, summary.price)
          : rewardOf(order.code, summary.price).memberCommissions,
    }))
