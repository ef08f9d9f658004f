import { expect, it } from 'vitest'
import { dropByList, dropKept, keptOrders } from './keptOrders'

interface Order {
  id: string
  state: 'unpaid' | 'ready' | 'used'
}

const urlOf = ({ id }: Order) => `/order?id=${id}`
const isUsable = ({ state }: Order) => state === 'ready'
const { find, keep, keepResponse } = keptOrders<Order>('keptTickets', {
  numberOf: ({ id }) => id,
  linkOf: (order) => ({ url: urlOf(order) }),
  isUsable,
  withoutContacts: (order) => order,
})

const page = (state: Order['state']) => (id: string, arrival: Promise<void>) =>
  keepResponse(arrival.then(() => ({ id, state })))
const list = (state: Order['state']) => (id: string, arrival: Promise<void>) =>
  dropByList(
    arrival.then(() => ({ records: [{ id, state }] })),
    isUsable,
    urlOf,
  )

it.each([
  // The slow request, what happens before its response arrives, and whether the order's codes are on the phone then.
  ['of a refunded order', page('ready'), (id: string) => dropKept(urlOf({ id, state: 'ready' })), false],
  ['of an order that was used since', page('ready'), (id: string) => page('used')(id, Promise.resolve()), false],
  ['of an order that a list shows as used', page('ready'), (id: string) => list('used')(id, Promise.resolve()), false],
  ['of an order that was paid since', page('unpaid'), (id: string) => page('ready')(id, Promise.resolve()), true],
  ['of a list with an order that was paid since', list('unpaid'), (id: string) => keep({ id, state: 'ready' }), true],
  ['of an order that nothing has happened to', page('ready'), () => {}, true],
  ['of a list with an order that was used', list('used'), () => {}, false],
])('leaves the right codes on the phone after a slow response %s', async (id, request, change, isKept) => {
  keep({ id, state: 'ready' })
  let arrive = () => {}
  const response = request(id, new Promise((resolve) => (arrive = resolve)))
  await change(id)
  arrive()
  await response
  expect(Boolean(find(id))).toBe(isKept)
})
