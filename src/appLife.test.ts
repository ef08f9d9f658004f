import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app, features } from '../sandbox/server'
import { answerFetch } from '../sandbox/server/testing'
import { launch } from './appLife'
import { listen } from './kit/events'
import { getPages, open, relaunch, top } from './kit/nav'
import { getNetworkType, onNetworkChange } from './kit/network'
import { notify } from './kit/push'
import { getStorage, setStorage } from './kit/storage'
import { shownUrl, startPages } from './kit/testing'
import { sleep } from './kit/turns'
import { openNotification, showMessage } from './notifications'
import { useStore } from './store'

vi.mock('./kit/network', () => ({ getNetworkType: vi.fn(async () => 'wifi'), onNetworkChange: vi.fn() }))
vi.mock('./kit/push', async (original) => ({ ...(await original<object>()), notify: vi.fn() }))

let hidden = false
function comeBack() {
  for (hidden of [true, false]) document.dispatchEvent(new Event('visibilitychange'))
}

beforeAll(() => {
  Object.defineProperty(document, 'hidden', { get: () => hidden })
  startPages()
  setActivePinia(createPinia())
  answerFetch(
    app.post<object>('/app-config/queryConfig', () => ({ version: 7 })),
    features.post<object[], { propNames: string[] }>('/sys/other-config/list', ({ params }) => [
      { propName: 'icon.logo', propValue: `${params.propNames.length}.png` },
      { propName: 'other', propValue: 'x' },
    ]),
  )
  launch()
})
beforeEach(async () => {
  vi.mocked(notify).mockClear()
  await relaunch('/pages/home/main')
})

it('measures the title bar and fetches what the operator sets, again at each return', async () => {
  await vi.waitFor(() => expect([getStorage('navHeightPX'), getStorage('titleBarHeightPX')]).toEqual([47, 44]))
  expect(useStore().windowInfo?.windowWidth).toBe(window.innerWidth)
  await vi.waitFor(() => expect([getStorage('appConfig'), useStore().logo]).toEqual([{ version: 7 }, '6.png']))
  setStorage('appConfig', null)
  const gone = vi.fn()
  listen('APPHide', gone)
  comeBack()
  expect(gone).toHaveBeenCalledTimes(1)
  await vi.waitFor(() => expect(getStorage('appConfig')).toEqual({ version: 7 }))
})

it('leaves the visitor where they were once the network is back', async () => {
  const changed = vi.mocked(onNetworkChange).mock.calls[0]![0]
  const url = '/pages/search/main?name=%E9%9B%BE%26%E9%9B%A8'
  await open(url)
  const { key } = top.value!
  changed('cellular')
  expect(shownUrl()).toBe(url)

  // Twice: the second time the page in front is already the one without a network.
  for (let times = 1; times <= 2; times++) {
    vi.mocked(getNetworkType).mockResolvedValueOnce('none')
    comeBack()
    await vi.waitFor(() => expect(shownUrl()).toBe('/pages/noNetwork/main'))
  }
  changed('none')
  expect(shownUrl()).toBe('/pages/noNetwork/main')
  changed('wifi')
  await vi.waitFor(() => expect(shownUrl()).toBe(url))
  expect(getPages()).toHaveLength(1)
  // By its key the page knows that it has placed an order already.
  expect(top.value!.key).toBe(key)

  // Nobody tells of a network that came while the app was closed.
  await relaunch('/pages/noNetwork/main')
  comeBack()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/home/main'))
})

it('leaves the code for the gate on the screen of a phone that is unlocked there without a network', async () => {
  const url = '/pages/scenicPKG/marlixTicket/ticketOrderInfo?orderCode=7'
  await open(url)
  vi.mocked(getNetworkType).mockClear().mockResolvedValueOnce('none')
  comeBack()
  await vi.waitFor(() => expect(getNetworkType).toHaveBeenCalled())
  await sleep(0)
  expect(shownUrl()).toBe(url)
})

it.each([
  [{ type: 'page', path: '/pages/article/main', id: 7 }, '/pages/article/main?path=%2Fpages%2Farticle%2Fmain&id=7'],
  ['{"type":"page","path":"/pages/login/main"}', '/pages/login/main?path=%2Fpages%2Flogin%2Fmain'],
  [{ type: 'routeDrop', sourceType: 'scenic', sourceId: 7 }, '/pages/scenic/main?id=7'],
  [{ type: 'routeDrop', sourceType: 'scenic' }, '/pages/serve/main'],
  [{ type: 'page' }, '/pages/serve/main'],
  [{ type: 'startPage' }, '/pages/home/main'],
  [{ loca: true }, '/pages/serve/main'],
  ['{broken', '/pages/serve/main'],
  ['[1]', '/pages/serve/main'],
  [undefined, '/pages/serve/main'],
])('a tap on a notification with %j opens %s', async (payload, url) => {
  await relaunch('/pages/serve/main')
  openNotification(payload)
  await vi.waitFor(() => expect(shownUrl()).toBe(url))
})

it.each([
  [{ title: '提醒', content: '明天入园' }, { loca: true }],
  [
    { title: '提醒', content: '明天入园', payload: '{"type":"startPage"}' },
    { type: 'startPage', loca: true },
  ],
  [{ title: '提醒', content: '明天入园', payload: { loca: true } }, undefined],
  [{ title: '提醒', content: '明天入园', payload: 'text' }, undefined],
  [{ title: '', content: '明天入园' }, undefined],
])('a message %j is shown once, with its payload', async (message, payload) => {
  await showMessage(message)
  expect(vi.mocked(notify).mock.calls[0]?.[0].payload).toEqual(payload)
})
