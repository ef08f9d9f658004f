import { defineComponent } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { features, vendor } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { compressPicture } from '@/kit/media'
import { back, getPages, open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { isWechatInstalled, launchMiniProgram, shareMiniProgram } from '@/kit/wechat'
import { settings } from '@/settings'
import { $jumpMp } from '../globalMethods/miniProgram'
import { cashierUrl, isBeingBooked, mayBePaid } from './payment'
import { appShare, getShare } from '../links/share'
import { usePlacedOrder } from './usePlacedOrder'

vi.mock('@/kit/media')
vi.mock('@/kit/wechat')

const configured = [
  // Not in the order of the request.
  { propName: 'shareApp.imageUrl', propValue: 'https://a/share.jpg' },
  { propName: 'shareApp.title', propValue: '霁川等你来' },
]

const FORM = '/pages/hotelPKG/order/confirm'
let placed: ReturnType<typeof usePlacedOrder>
const Form = defineComponent(() => {
  placed = usePlacedOrder()
  return () => ''
})
beforeAll(() => startPages({ [FORM]: Form }))
beforeEach(async () => {
  vi.resetAllMocks()
  vi.mocked(isWechatInstalled).mockResolvedValue(true)
  vi.mocked(launchMiniProgram).mockResolvedValue()
  vi.mocked(compressPicture).mockResolvedValue('blob:small')
  layer.toast.value = undefined
  await relaunch('/pages/home/main')
})

const onPhone = () => vi.stubGlobal('Capacitor', { getPlatform: () => 'android' })
afterEach(() => void vi.unstubAllGlobals())

const answerWith = (properties: object[]) =>
  answerFetch(features.post<object[]>('/sys/other-config/list', () => properties))

it('finds the configured title and picture by their names', async () => {
  answerWith(configured)
  const card = { title: '霁川等你来', imageUrl: 'https://a/share.jpg' }
  expect(await getShare()).toEqual({ path: '/pages/home/main', ...card })
  expect(await getShare('timeline')).toEqual(card)
  answerWith(configured.slice(1))
  expect(await getShare('timeline')).toEqual({ title: '霁川等你来', imageUrl: undefined })
  answerWith([])
  expect(await getShare()).toEqual({})
})

it('shares what the caller gives and fills in the rest', async () => {
  onPhone()
  const sent = answerWith(configured)
  const callBack = vi.fn()
  await appShare({ title: '云隐山', imageUrl: 'https://a/own.jpg', path: 'pages/scenic/main?id=7', callBack })
  expect(sent).toHaveLength(0)
  await appShare({ title: '云隐山' })
  expect(vi.mocked(compressPicture).mock.calls.map(([url]) => url)).toEqual([
    'https://a/own.jpg',
    'https://a/share.jpg',
  ])
  expect(vi.mocked(shareMiniProgram).mock.calls.map(([{ title, path, picture }]) => [title, path, picture])).toEqual([
    ['云隐山', 'pages/scenic/main?id=7', 'blob:small'],
    ['云隐山', 'pages/home/main', 'blob:small'],
  ])
  expect(callBack).toHaveBeenCalledTimes(1)
})

it('shares nothing without a picture, and shows an error only if the card is refused', async () => {
  onPhone()
  vi.mocked(compressPicture).mockRejectedValueOnce(new Error('404 from https://a/own.jpg'))
  const options = { title: '云隐山', imageUrl: 'https://a/own.jpg' }
  await appShare(options)
  expect([vi.mocked(shareMiniProgram).mock.calls, layer.loadings, layer.toast.value]).toEqual([[], [], undefined])
  vi.mocked(shareMiniProgram).mockRejectedValue(new Error('cancelled'))
  await appShare(options)
  expect(layer.toast.value?.message).toBe('微信分享失败')
})

it('shares a link in a browser, which needs no picture', async () => {
  const sent = answerWith(configured)
  vi.mocked(compressPicture).mockRejectedValue(new Error('No CORS headers'))
  await appShare({ title: '云隐山', path: 'pages/scenic/main?id=7' })
  expect(shareMiniProgram).toHaveBeenCalledWith(
    expect.objectContaining({ title: '云隐山', path: 'pages/scenic/main?id=7' }),
  )
  expect(sent).toHaveLength(0)
})

const answer = async (title: string, yes: boolean) => {
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.title).toBe(title), 3000)
  layer.dialogs[0]!.answer(yes)
}

it('hands over to the cashier, then opens the order, whatever the visitor answers', async () => {
  onPhone()
  await open('/pages/pay/main')
  const done = $jumpMp({ url: '/pages/pay/marlix?orderNo=1', orderdUrl: '/pages/scenicPKG/marlixTicket/info?id=1' })
  await answer('跳转微信小程序说明', true)
  await answer('温馨提示', false)
  await done
  expect(launchMiniProgram).toHaveBeenCalledWith(settings.GH_ID, '/pages/pay/marlix?orderNo=1')
  expect(shownUrl()).toBe('/pages/scenicPKG/marlixTicket/info?id=1')
})

it.each([
  ['the vendor’s order', '/pages/pay/marlix?orderNo=H1', 'H1'],
  ['the platform’s order', cashierUrl({ orderId: 'H2' }), 'H2'],
  ['the order of a parking fee', cashierUrl({ orderId: 'H3', parkOrderId: 'H4', payType: 5 }), 'H4'],
])('notes %s on a phone if the visitor agrees', async (_, url, payNumber) => {
  onPhone()
  for (const agrees of [false, true]) {
    const done = $jumpMp({ url })
    await answer('跳转微信小程序说明', agrees)
    await done
    expect([mayBePaid(payNumber), isBeingBooked(payNumber)]).toEqual([agrees, false])
  }
})

it.each([true, false])(
  'still regards an order as possibly paid if the visitor says that they have paid: %s',
  async (isPaid) => {
    onPhone()
    vi.mocked(launchMiniProgram).mockReturnValue(new Promise(() => {}))
    vi.useFakeTimers({ toFake: ['Date'] })
    const done = $jumpMp({ url: '/pages/pay/marlix?orderNo=H5', callback: () => {} })
    await answer('跳转微信小程序说明', true)
    await vi.waitFor(() => expect(layer.dialogs[0]?.options.title).toBe('温馨提示'), 3000)
    document.dispatchEvent(new Event('visibilitychange'))
    vi.setSystemTime(Date.now() + 4 * 60_000)
    await answer('温馨提示', isPaid)
    await done
    vi.setSystemTime(Date.now() + 4 * 60_000)
    expect(mayBePaid('H5')).toBe(isPaid)
    vi.useRealTimers()
  },
)

it('opens nothing if the visitor has left the page', async () => {
  onPhone()
  await open('/pages/pay/main')
  const callback = vi.fn()
  const done = $jumpMp({ url: '/pages/pay/main', callback })
  await answer('跳转微信小程序说明', true)
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.title).toBe('温馨提示'), 3000)
  await relaunch('/pages/home/main')
  await done
  expect(callback).not.toHaveBeenCalled()
})

it('opens the cashier as a page above the order in a browser', async () => {
  vi.mocked(launchMiniProgram).mockImplementation(async (_, path) => void (await open(path)))
  const callback = vi.fn()
  const done = $jumpMp({ url: '/pages/pay/marlix?orderNo=1', callback })
  await answer('跳转微信小程序说明', true)
  await done
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/pay/marlix?orderNo=1'))
  expect(callback).not.toHaveBeenCalled()
  await back()
  await vi.waitFor(() => expect(callback).toHaveBeenCalledTimes(1))

  const order = '/pages/scenicPKG/marlixTicket/info?id=1'
  await open('/pages/pay/main')
  const placed = $jumpMp({ url: '/pages/pay/marlix?orderNo=2', orderdUrl: order })
  await answer('跳转微信小程序说明', true)
  await placed
  expect(getPages().map(({ route }) => route)).toEqual(['pages/home/main', order.slice(1, -5), 'pages/pay/marlix'])
})

it('replaces a page whose work is done', async () => {
  await open('/pages/h5PKG/transfer')
  const last = $jumpMp({ url: '/pages/pay/main?query=1', isLast: true })
  await answer('跳转微信小程序说明', true)
  await last
  expect(getPages().map(({ route }) => route)).toEqual(['pages/home/main', 'pages/pay/main'])
})

it('doesn’t ask about a payment if nothing follows, and does nothing without the messaging platform', async () => {
  const plain = $jumpMp({ url: '/pages/h5PKG/transfer' })
  await answer('跳转微信小程序说明', true)
  await plain
  vi.mocked(isWechatInstalled).mockResolvedValue(false)
  const missing = $jumpMp({ url: '/pages/pay/main', orderdUrl: '/pages/my/main' })
  await answer('跳转微信小程序说明', true)
  await missing
  expect([vi.mocked(launchMiniProgram).mock.calls.length, layer.dialogs.length]).toEqual([1, 0])
})

it('blocks taps on the page until the visitor is asked whether to open the cashier', async () => {
  await open(FORM)
  answerFetch(vendor.get<object>('/api/hotel/product/showOrder', () => ({ orderNo: 'F2', payRate: 88 })))
  const done = placed.pay('room', { orderNo: 'F2', due: 88 })
  expect([layer.loadings, layer.dialogs]).toMatchObject([[{ mask: true }], []])
  await done
  await answer('跳转微信小程序说明', false)
  await vi.waitFor(() => expect(layer.loadings).toEqual([]))
})

it.each([
  ['opens another page', () => open('/pages/search/main')],
  ['closes the form', () => relaunch('/pages/home/main')],
])('asks nothing on another page if the visitor %s before their order is placed', async (_, go) => {
  await open(FORM)
  answerFetch(vendor.get<object>('/api/hotel/product/showOrder', () => ({ orderNo: 'F1', payRate: 88 })))
  await go()
  const there = shownUrl()
  const ways = [
    () => placed.pay('room', { orderNo: 'F1', due: 88 }),
    () => placed.toCashier({ url: '/pages/pay/marlix', orderdUrl: '/pages/my/main' }),
    () => placed.toOrder('/pages/my/main'),
  ]
  for (const way of ways) {
    layer.toast.value = undefined
    await way()
    expect([layer.toast.value, layer.dialogs.length, shownUrl()]).toMatchObject([
      { message: '订单已提交，请到我的订单中查看' },
      0,
      there,
    ])
  }
})
