import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setUpPage } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import type { UserInfo } from '@/store'
import { adoptServerTime, destinationMoment, serverNow } from '../dates'
import { RequestFailure } from '../requests/http'
import { saveCorrection } from '../requests/lostAnswers'
import { useOrderPlacing } from './useOrderPlacing'
import type { OrderKind, PlacedOrder } from './useOrderPlacing'

interface Booking extends PlacedOrder {
  room: string
}

const placed: Booking[] = []
const fetchNewest = vi.fn(async () => placed)
const send = vi.fn(book)
const kind = {
  send,
  fetchNewest,
  factsOf: (request: { room: string }) => request,
  isSame: (order: Booking, { room }: { room: string }) => order.room === room,
}

async function book({ room }: { room: string }): Promise<string> {
  const orderNo = `N${placed.length + 1}`
  placed.unshift({ orderNo, room, placedAt: destinationMoment() })
  return orderNo
}

const lost = () => Promise.reject(new RequestFailure('No response'))
const bookUnheard = async (request: { room: string }) => (await book(request), lost())

/** The page of an order. With the same key, it's that page after a reload. */
const openPage = (key = 1, more: Partial<OrderKind<{ room: string }, { room: string }, Booking>> = {}) =>
  setUpPage(() => useOrderPlacing('room/7', { ...kind, ...more }), key)

const signIn = (id: string) => {
  const store = useStore()
  store.setUserInfo({ id } as UserInfo)
  store.setToken(id)
}
const takeMessages = () => layer.dialogs.splice(0).map(({ options }) => options.content)

/** Places an order, and advances the clock by the time that this may take. */
async function place(page: ReturnType<typeof openPage>, room = 'sea') {
  const outcome = page.place({ room }).catch((error) => error)
  await vi.advanceTimersByTimeAsync(3000)
  return outcome
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  localStorage.clear()
  placed.length = layer.dialogs.length = 0
  setActivePinia(createPinia())
  signIn('1001')
})
afterEach(() => void vi.useRealTimers())

it('orders nothing while the visitor’s correction of a name or an address is being saved', async () => {
  const page = openPage()
  let answer = () => {}
  const correcting = saveCorrection(
    { kind: 'traveller', id: 1 },
    () => new Promise<void>((resolve) => (answer = resolve)),
    async () => {},
  )
  expect(await place(page)).toMatchObject({ message: '您的修改正在保存，请稍候' })
  answer()
  await correcting
  expect(placed).toEqual([])
  expect(await place(page)).toMatchObject({ orderNo: 'N1' })
})

it('finds an order whose response was lost, and takes no earlier order for it', async () => {
  placed.push({ orderNo: 'old', room: 'sea', placedAt: '2020-01-01 08:00:00' })
  const page = openPage()
  expect(await place(page, 'garden')).toMatchObject({ orderNo: 'N2', found: false })
  send.mockImplementationOnce(bookUnheard)
  expect(await place(openPage(2))).toMatchObject({ orderNo: 'N3', found: true })
  expect(page.orderNo.value).toBe('N2')
})

it('orders again only when the server can no longer be processing the lost order', async () => {
  send.mockImplementationOnce(lost)
  const page = openPage()
  expect(await place(page)).toBeUndefined()
  expect(takeMessages()).toEqual([expect.stringContaining('暂未查到您的订单')])
  vi.advanceTimersByTime(20_000)
  expect(await place(page)).toBeUndefined()
  expect(takeMessages()).toHaveLength(1)
  expect(send).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(10_000)
  expect(await place(page)).toMatchObject({ orderNo: 'N1', found: false })
})

it('finds an order that was booked long after the app stopped waiting for the response', async () => {
  send.mockImplementationOnce(lost)
  const page = openPage()
  await place(page)
  vi.advanceTimersByTime(15_000)
  await book({ room: 'sea' })
  expect(await place(page)).toMatchObject({ orderNo: 'N1', found: true })
  expect(send).toHaveBeenCalledTimes(1)
})

/** Sets the phone's clock, and corrects the app's as the next response of the server would. */
function setClock(aheadMs: number) {
  const now = serverNow()
  vi.setSystemTime(now + aheadMs)
  adoptServerTime(now, now + aheadMs)
}

it.each([3600_000, 45_000])(
  'neither orders twice nor makes the visitor wait longer if a clock that was %i ms ahead is corrected',
  async (aheadMs) => {
    setClock(aheadMs)
    send.mockImplementationOnce(lost)
    await place(openPage())
    setClock(0)
    const anew = openPage()
    expect(await place(anew)).toBeUndefined()
    expect(takeMessages().at(-1)).toContain('请在30秒后再点一次')
    await book({ room: 'sea' })
    expect(await place(anew)).toMatchObject({ orderNo: 'N1', found: true })

    setClock(aheadMs)
    send.mockImplementationOnce(lost)
    await place(anew)
    setClock(0)
    await place(anew)
    vi.advanceTimersByTime(30_000)
    expect(await place(anew)).toMatchObject({ orderNo: 'N2', found: false })
  },
)

it('blocks “back” until there is a response, but not while a lost order is looked for', async () => {
  let price = () => {}
  const check = () => new Promise<void>((resolve) => (price = resolve))
  const end = sendSlowly()
  const page = openPage(1, { check })
  void page.place({ room: 'sea' })
  const kept = [page.keepsOnBack()]
  price()
  await vi.advanceTimersByTimeAsync(0)
  kept.push(page.keepsOnBack())
  fetchNewest.mockImplementationOnce(() => new Promise(() => {}))
  end(false)
  await vi.advanceTimersByTimeAsync(0)
  kept.push(page.keepsOnBack())
  expect(kept).toEqual([true, true, false])
})

it('orders nothing new if the visitor leaves while their lost order is looked for', async () => {
  send.mockImplementationOnce(lost)
  const page = openPage()
  await place(page)
  vi.advanceTimersByTime(40_000)
  const outcome = page.place({ room: 'sea' })
  page.close()
  expect(await outcome).toBeUndefined()
  expect(send).toHaveBeenCalledTimes(1)
  expect(await place(openPage(2))).toMatchObject({ orderNo: 'N1', found: false })
})

it.each([
  ['isn’t there yet', async () => placed],
  ['can’t be looked up', lost],
])('refers a visitor who has left the page to their orders if the new order %s', async (_, look) => {
  send.mockImplementationOnce(lost)
  fetchNewest.mockImplementation(look)
  const page = openPage()
  const outcome = page.place({ room: 'sea' })
  await vi.advanceTimersByTimeAsync(0)
  page.close()
  await vi.advanceTimersByTimeAsync(3000)
  expect(await outcome).toBeUndefined()
  expect(takeMessages()).toEqual(['您的订单可能还在处理中，请稍后到“我的订单”中查看。'])
  fetchNewest.mockImplementation(async () => placed)
})

it.each<[string, { isLeft?: boolean; isReplaced?: boolean; isEnded?: boolean; reopens?: boolean }, boolean]>([
  ['asks a visitor who had left the page', { isLeft: true }, true],
  ['asks a visitor whose phone has ended the app', { isEnded: true }, true],
  ['doesn’t ask a visitor who comes back to the page', {}, false],
  ['doesn’t ask a visitor who comes back to what has replaced the page', { isReplaced: true }, false],
  ['doesn’t ask a visitor who sees the order once the app has restarted', { isEnded: true, reopens: true }, false],
])('%s before the next order if another app hid the outcome of the first', async (_, happened, isAsked) => {
  const { isLeft, isReplaced, isEnded, reopens } = happened
  const end = sendSlowly()
  const page = openPage()
  const outcome = page.place({ room: 'sea' })
  await vi.advanceTimersByTimeAsync(0)
  if (isLeft) page.close()
  const state = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  end(true)
  expect(await outcome).toMatchObject({ orderNo: 'N1' })
  if (isReplaced) page.close()
  state.mockRestore()
  if (!isEnded) document.dispatchEvent(new Event('visibilitychange'))
  if (reopens) expect(openPage().orderNo.value).toBe('N1')
  void openPage(2).place({ room: 'sea' })
  await vi.advanceTimersByTimeAsync(0)
  expect(takeMessages()).toEqual(isAsked ? [QUESTION] : [])
})

it('remembers an order with an unknown outcome after a reload, for the same visitor only', async () => {
  send.mockImplementationOnce(bookUnheard)
  fetchNewest.mockImplementation(lost)
  expect(await place(openPage())).toBeUndefined()
  expect(takeMessages()).toEqual([expect.stringContaining('还不知道订单是否已提交')])

  fetchNewest.mockImplementation(async () => placed)
  signIn('1002')
  expect(await place(openPage())).toMatchObject({ found: false })
  // The first visitor's orders don't contain the second visitor's.
  placed.shift()
  signIn('1001')
  expect(await place(openPage())).toMatchObject({ orderNo: 'N1', found: true })
  expect(openPage().orderNo.value).toBe('N1')
  // A page that is newly opened may order again.
  expect(openPage(2).orderNo.value).toBeUndefined()
})

it.each([
  ['a response', async (orderNo: string) => orderNo],
  ['a failure', lost],
])('shows an order only once if a reopened page has found it and %s comes later', async (_, end) => {
  const later = { ...kind, isShownLater: true }
  let answer = () => {}
  send.mockImplementationOnce(async (request) => {
    const orderNo = await book(request)
    await new Promise<void>((resolve) => (answer = resolve))
    return end(orderNo)
  })
  const outcome = openPage(1, later)
    .place({ room: 'sea' })
    .catch(() => {})
  await vi.advanceTimersByTimeAsync(0)
  const anew = openPage(2, later)
  expect(await anew.recover()).toMatchObject({ orderNo: 'N1' })
  anew.showed()
  answer()
  await vi.advanceTimersByTimeAsync(3000)
  await outcome
  expect([await openPage(3, later).recover(), takeMessages()]).toEqual([undefined, []])
  expect(await place(openPage(3, later))).toMatchObject({ orderNo: 'N2', found: false })
})

/** Makes the next order arrive at once. Its response comes, or gets lost, only when the returned function is called. */
function sendSlowly() {
  let end: (isHeard: boolean) => void
  send.mockImplementationOnce(async (request) => {
    const orderNo = await book(request)
    return new Promise((resolve, reject) => {
      end = (isHeard) => (isHeard ? resolve(orderNo) : reject(new RequestFailure('No response')))
    })
  })
  return (isHeard: boolean) => end(isHeard)
}

it.each([true, false])(
  'returns an order that the page has found before the response, whether or not that arrives: %s',
  async (isHeard) => {
    const end = sendSlowly()
    const page = openPage()
    const outcome = page.place({ room: 'sea' }).catch((error) => error)
    await vi.advanceTimersByTimeAsync(0)
    expect(await page.recover()).toMatchObject({ orderNo: 'N1' })
    end(isHeard)
    await vi.advanceTimersByTimeAsync(3000)
    expect(await outcome).toMatchObject({ orderNo: 'N1' })
    expect(page.orderNo.value).toBe('N1')
  },
)

it.each([true, false])(
  'asks before it orders again on a page that was opened while the first order was pending, if that is heard: %s',
  async (isHeard) => {
    const end = sendSlowly()
    const left = openPage()
    const outcome = left.place({ room: 'sea' })
    await vi.advanceTimersByTimeAsync(0)
    left.close()
    const page = openPage(2)
    end(isHeard)
    await vi.advanceTimersByTimeAsync(3000)
    expect(await outcome).toMatchObject({ orderNo: 'N1' })
    expect(await placeAnother(page, true)).toMatchObject({ orderNo: 'N2', found: false })
  },
)

it('leaves an order whose response is pending to the page that sent it, however late an earlier search ends', async () => {
  send.mockImplementationOnce(lost)
  const left = openPage()
  await place(left)
  vi.advanceTimersByTime(40_000)
  let endSearch = () => {}
  fetchNewest.mockImplementationOnce(() => new Promise((resolve) => (endSearch = () => resolve(placed))))
  void left.place({ room: 'sea' })
  left.close()

  const end = sendSlowly()
  const outcome = openPage(2).place({ room: 'sea' })
  await vi.advanceTimersByTimeAsync(0)
  endSearch()
  await vi.advanceTimersByTimeAsync(0)
  end(false)
  await vi.advanceTimersByTimeAsync(3000)
  expect(await outcome).toMatchObject({ orderNo: 'N1', found: true })
})

it('doesn’t order again if the lost order is found twice at the same time', async () => {
  send.mockImplementationOnce(lost)
  const page = openPage()
  await place(page)
  await book({ room: 'sea' })
  vi.advanceTimersByTime(40_000)
  const found = await Promise.all([page.recover(), place(page)])
  expect(found).toEqual([expect.objectContaining({ orderNo: 'N1' }), expect.objectContaining({ orderNo: 'N1' })])
  expect(send).toHaveBeenCalledTimes(1)
})

it.each([
  ['gets lost', (fail: () => void) => void setTimeout(fail, 60_000)],
  // Another visitor has signed in since.
  ['never comes', () => {}],
])('doesn’t order again while another page is still waiting for a response that %s', async (_, end) => {
  send.mockImplementationOnce(() => new Promise((_, reject) => end(() => reject(new RequestFailure('No response')))))
  void openPage().place({ room: 'sea' })
  await vi.advanceTimersByTimeAsync(0)
  const anew = openPage(2)
  vi.advanceTimersByTime(45_000)
  expect(await place(anew)).toBeUndefined()
  expect(send).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(50_000)
  expect(await place(anew)).toMatchObject({ orderNo: 'N1' })
})

it('finds an order whose response was lost while the session ended', async () => {
  send.mockImplementationOnce(async (request) => {
    useStore().logout()
    return bookUnheard(request)
  })
  const page = openPage()
  expect(await place(page)).toBeInstanceOf(RequestFailure)
  signIn('1001')
  expect(await place(page)).toMatchObject({ orderNo: 'N1', found: true })
  expect(send).toHaveBeenCalledTimes(1)
})

/** Places an order. Its response is lost, and so is the search for it. */
async function loseOrder(page = openPage()) {
  send.mockImplementationOnce(bookUnheard)
  fetchNewest.mockImplementationOnce(lost).mockImplementationOnce(lost)
  expect(await place(page)).toBeUndefined()
  takeMessages()
  return page
}

const QUESTION = '您之前的订单已提交，是否再次下单？'

/** Taps the button, and answers the question whether the visitor wants another order besides the earlier one. */
async function placeAnother(page: ReturnType<typeof openPage>, isWanted: boolean, room = 'sea') {
  const outcome = place(page, room)
  await vi.waitFor(() => expect(layer.dialogs.map(({ options }) => options.content)).toEqual([QUESTION]))
  layer.dialogs[0]!.answer(isWanted)
  await vi.advanceTimersByTimeAsync(3000)
  return outcome
}

it.each([
  ['has changed the form', 1, 'garden'],
  ['has opened it again, perhaps after they paid', 2, 'sea'],
])('asks a visitor who %s whether they want another order besides the lost one', async (_, key, room) => {
  await loseOrder()
  const isOther = room !== 'sea'
  expect(await placeAnother(openPage(key), false, room)).toMatchObject({ orderNo: 'N1', found: true, isOther })
  expect(openPage(key).orderNo.value).toBe('N1')
  // They have seen the order now.
  expect(await place(openPage(3))).toMatchObject({ orderNo: 'N2', found: false })

  await loseOrder()
  const page = openPage(key)
  expect(await placeAnother(page, true, room)).toMatchObject({ orderNo: 'N4', found: false })
  expect(page.orderNo.value).toBe('N4')
  expect(placed).toHaveLength(4)
})

it('keeps the form for another room if the visitor looks at the earlier order', async () => {
  await loseOrder()
  expect(await placeAnother(openPage(2), false, 'garden')).toMatchObject({ orderNo: 'N1', isOther: true })
})

it('finds another page’s lost order, even if this page was opened while nobody was signed in', async () => {
  useStore().setUserInfo({})
  const page = openPage()
  signIn('1001')
  await loseOrder(openPage(2))
  expect(await placeAnother(page, false)).toMatchObject({ orderNo: 'N1', found: true })
  expect(send).toHaveBeenCalledTimes(1)
})

it('places only one more order for a visitor who wants it, even if its response is lost, too', async () => {
  await loseOrder()
  const page = openPage(2)
  send.mockImplementationOnce(bookUnheard)
  fetchNewest
    .mockImplementationOnce(async () => placed)
    .mockImplementationOnce(lost)
    .mockImplementationOnce(lost)
  expect(await placeAnother(page, true)).toBeUndefined()
  expect(takeMessages()).toEqual([expect.stringContaining('还不知道订单是否已提交')])
  expect(await place(page)).toMatchObject({ orderNo: 'N2', found: true })
  expect(placed).toHaveLength(2)
})

it('shows each page its own order, also after a reload', async () => {
  await place(openPage())
  expect(await place(openPage(2))).toMatchObject({ orderNo: 'N2', found: false })
  expect([1, 2, 3].map((key) => openPage(key).orderNo.value)).toEqual(['N1', 'N2', undefined])
})

it.each([
  ['was refused', () => Promise.reject({ errorCode: 'A0400', message: '满房' })],
  ['was lost on the way', lost],
])('doesn’t take the first order for a further one that %s', async (_, sendAgain) => {
  await place(openPage())
  send.mockImplementationOnce(sendAgain)
  await place(openPage(2))
  expect(openPage(2).orderNo.value).toBeUndefined()
  vi.advanceTimersByTime(40_000)
  expect(await place(openPage(2))).toMatchObject({ orderNo: 'N2', found: false })
})

it('forgets an order that couldn’t be built, also on the page that has sent it', async () => {
  const later = { isShownLater: true }
  await place(openPage(1, later))
  const page = openPage(2, later)
  const offered = page.offerEarlier()
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(false)
  expect(await offered).toMatchObject({ orderNo: 'N1' })
  page.drop()
  for (const key of [1, 2]) expect(openPage(key, later).orderNo.value).toBeUndefined()
  expect(await place(page)).toMatchObject({ orderNo: 'N2', found: false })
})

it('shows a lost order on its page after a reload, even if another page has found it', async () => {
  await loseOrder()
  expect(await placeAnother(openPage(2), false)).toMatchObject({ orderNo: 'N1' })
  expect(openPage().orderNo.value).toBe('N1')
})

it('orders nothing while its question is open, and asks again if the page is reloaded or another one opened', async () => {
  await loseOrder()
  void place(openPage(2))
  for (const key of [2, 3]) {
    await vi.waitFor(() => expect(takeMessages()).toEqual([QUESTION]))
    void place(openPage(key))
  }
  await vi.waitFor(() => expect(takeMessages()).toEqual([QUESTION]))
  expect(placed).toHaveLength(1)
})

it('asks again on the next page if the visitor’s page was closed during the question', async () => {
  await loseOrder()
  const page = openPage(2)
  const outcome = place(page)
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  page.close()
  expect([await outcome, layer.dialogs.length]).toEqual([undefined, 0])
  expect(await placeAnother(openPage(3), false)).toMatchObject({ orderNo: 'N1', found: true })
})

it('asks before it repeats an order that another page has found or repeated in the meantime', async () => {
  for (const isWanted of [false, true]) {
    const page = await loseOrder()
    const [{ orderNo }] = placed as [Booking]
    await placeAnother(openPage(2), isWanted)
    const orders = placed.length
    expect(await placeAnother(page, false)).toMatchObject({ orderNo, found: true })
    expect(placed).toHaveLength(orders)
  }
})

it('offers an order that the visitor hasn’t seen to a page that is opened again', async () => {
  const later = { isShownLater: true }
  await place(openPage(1, later))
  expect(await openPage(1, later).offerEarlier()).toMatchObject({ orderNo: 'N1' })
  const anew = openPage(2, later)
  const offered = anew.offerEarlier()
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(true)
  expect(await offered).toBeUndefined()
  expect(await place(anew)).toMatchObject({ orderNo: 'N2', found: false })
})

it('compares only the visitor’s choices with those of the lost order, and notes no names', async () => {
  const page = openPage()
  const order = (guest: string, price: number) => {
    const outcome = page.place({ room: 'sea', price } as { room: string }, { guest })
    return vi.advanceTimersByTimeAsync(3000).then(() => outcome)
  }
  const lose = () => {
    send.mockImplementationOnce(bookUnheard)
    fetchNewest.mockImplementationOnce(lost).mockImplementationOnce(lost)
    return order('林疏桐', 100)
  }
  await lose()
  const stored = Object.values(localStorage).join()
  expect([stored.includes('sea'), stored.includes('林疏桐')]).toEqual([true, false])
  takeMessages()
  expect(await order('林疏桐', 90)).toMatchObject({ orderNo: 'N1', found: true })
  await lose()
  takeMessages()
  void order('林见山', 100)
  await vi.waitFor(() => expect(takeMessages()).toEqual([QUESTION]))
})

it.each([
  { who: 'the back end', says: { errorCode: 'A0400', message: '满房' }, sentAgain: 1 },
  { who: 'the vendor', relayed: true, says: { errorCode: '00000', data: { result: 0 } }, sentAgain: 1 },
  { who: 'a page’s own request', relayed: true, says: new Error('满房'), sentAgain: 1 },
  { who: 'a gateway', relayed: true, says: { errorCode: 'B0001', message: '超时' }, sentAgain: 0 },
])('allows another order after an error from $who: $sentAgain', async ({ relayed, says, sentAgain }) => {
  send.mockRejectedValueOnce(says)
  const page = openPage(1, { relayed })
  expect(await place(page)).toBe(says)
  await place(page)
  expect(send).toHaveBeenCalledTimes(1 + sentAgain)
})

it('repeats no order without the visitor’s word, and always lets them go on, whatever happens on two pages', async () => {
  // The same random numbers every time.
  let seed = 7
  const random = () => (seed = (seed * 48_271) % 0x7fffffff) / 0x7fffffff
  const pick = <T>(...options: T[]) => options[Math.floor(random() * options.length)]!

  for (let round = 0; round < 100; round++) {
    localStorage.clear()
    placed.length = 0
    /** The pages that have placed an order since the visitor last said that they want another one. */
    const done = new Set<number>()
    const repeated: string[] = []
    const log: string[] = []

    const visit = (key: number, pageKey = key) => {
      const sendSomehow = async (request: { room: string }) => {
        const outcome = pick('placed', 'placed', 'refused', 'lost on the way', 'unheard')
        log.push(`page ${key}: ${request.room} ${outcome}`)
        if (done.has(key)) repeated.push(log.join('\n'))
        if (outcome === 'refused') throw { errorCode: 'A0400' }
        if (outcome === 'lost on the way') return lost()
        done.add(key)
        return outcome === 'unheard' ? bookUnheard(request) : book(request)
      }
      return { ...openPage(pageKey, { send: sendSomehow }), pageKey }
    }
    const pages = new Map([1, 2].map((key) => [key, visit(key)]))

    async function tap(key: number): Promise<boolean> {
      const page = pages.get(key)!
      if (page.orderNo.value) return true
      let isDone = false
      const outcome = page.place({ room: pick('sea', 'garden') }).catch(() => undefined)
      void outcome.then(() => (isDone = true))
      while (!isDone) {
        await vi.advanceTimersByTimeAsync(500)
        for (const { options, answer } of [...layer.dialogs]) {
          const isWanted = options.content === QUESTION && pick(true, false)
          if (isWanted) done.delete(key)
          answer(isWanted)
        }
      }
      return Boolean(await outcome)
    }

    for (let step = 0; step < 20; step++) {
      const key = pick(1, 1, 2)
      const page = pages.get(key)!
      const action = pick('tap', 'tap', 'tap', 'again', 'reload', 'wait')
      log.push(`page ${key}: ${action}`)
      if (action === 'tap') await tap(key)
      if (action === 'again' && page.orderNo.value) {
        page.close()
        done.delete(key)
        pages.set(key, visit(key, page.pageKey + 2))
      }
      if (action === 'reload') {
        page.close()
        pages.set(key, visit(key, page.pageKey))
        if (page.orderNo.value) expect(pages.get(key)!.orderNo.value).toBe(page.orderNo.value)
      }
      if (action === 'wait') vi.advanceTimersByTime(pick(5000, 40_000))
    }
    for (const key of pages.keys()) {
      let taps = 0
      while (!(await tap(key))) {
        vi.advanceTimersByTime(40_000)
        expect(++taps, log.join('\n')).toBeLessThan(30)
      }
    }
    expect(repeated).toEqual([])
    for (const page of pages.values()) page.close()
  }
})
