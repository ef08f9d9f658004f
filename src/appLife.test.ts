import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app, features } from '../sandbox/server'
import { answerFetch } from '../sandbox/server/testing'
import App from './App.vue'
import { launch } from './appLife'
import { listen } from './kit/events'
import { getPages, open, pressBack, relaunch } from './kit/nav'
import { getNetworkType, onNetworkChange } from './kit/network'
import { notify } from './kit/push'
import { getStorage, setStorage } from './kit/storage'
import { shownUrl, startPages } from './kit/testing'
import { sleep } from './kit/turns'
import { showDialog } from './kit/ui'
import { openNotification, showMessage } from './notifications'
import NoNetworkPage from './pages/noNetwork/main.vue'
import { useStore } from './store'

vi.mock('./kit/network', async (original) => ({
  ...(await original<object>()),
  getNetworkType: vi.fn(async () => 'wifi'),
  onNetworkChange: vi.fn(),
}))
vi.mock('./kit/push', async (original) => ({ ...(await original<object>()), notify: vi.fn() }))

let hidden = false
function comeBack() {
  for (hidden of [true, false]) document.dispatchEvent(new Event('visibilitychange'))
}

beforeAll(() => {
  Object.defineProperty(document, 'hidden', { get: () => hidden })
  startPages({ '/pages/noNetwork/main': NoNetworkPage }, undefined, App)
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

it("measures the title bar, and loads the operator's settings again whenever the app comes back", async () => {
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

const covers = () => document.body.textContent!.split('请检查网络后重试').length - 1
async function comeBackWithoutNetwork() {
  vi.mocked(getNetworkType).mockClear().mockResolvedValueOnce('none')
  comeBack()
  await vi.waitFor(() => expect(getNetworkType).toHaveBeenCalled())
  await sleep(0)
}

it('covers the open pages while there is no network, and keeps them as they are', async () => {
  const changed = vi.mocked(onNetworkChange).mock.calls[0]![0]
  await open('/pages/search/main')
  const before = getPages()

  await comeBackWithoutNetwork()
  await comeBackWithoutNetwork()
  expect(covers()).toBe(1)
  // A request that the network has lost opens a dialog, which the cover still hides.
  const answer = vi.fn()
  void showDialog({ content: '还不知道是否已提交，重试吗？' }).then(answer)
  expect(pressBack()).toBe(true)
  await sleep(0)
  expect([covers(), answer.mock.calls]).toEqual([0, []])
  expect(pressBack()).toBe(true)
  await sleep(0)
  expect(answer).toHaveBeenCalledWith(false)

  await comeBackWithoutNetwork()
  changed('none')
  await sleep(0)
  expect(covers()).toBe(1)
  changed('wifi')
  await sleep(0)
  expect(covers()).toBe(0)
  expect(getPages()).toEqual(before)

  await comeBackWithoutNetwork()
  await open('/pages/login/main')
  expect(covers()).toBe(0)
})

it('closes the “no network” page, which a link has opened, when the network is back', async () => {
  await relaunch('/pages/noNetwork/main')
  await comeBackWithoutNetwork()
  expect(covers()).toBe(1)
  comeBack()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/home/main'))
})

it.each([
  '/pages/scenicPKG/marlixTicket/ticketOrderInfo?orderCode=7',
  '/pages/shopPKG/voucherDetail/main?id=7',
  '/pages/servicePKG/rescue/main',
  '/pages/servicePKG/rescueMap/main',
  '/pages/checkedPKG/homePage/main',
])("doesn't cover %s, which is needed without a network too", async (url) => {
  await open(url)
  await comeBackWithoutNetwork()
  expect(covers()).toBe(0)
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
])('follows a notification with %j to %s', async (payload, url) => {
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
])('shows a message only once, with its payload: %j', async (message, payload) => {
  await showMessage(message)
  expect(vi.mocked(notify).mock.calls[0]?.[0].payload).toEqual(payload)
})
