import { h } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { answerFetch } from '../../../sandbox/server/testing'
import { getPosition } from '@/kit/location'
import { relaunch } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { startPages } from '@/kit/testing'
import GeneratorPage from './h5Generator/main.vue'
import MapPage from './h5Map/main.vue'

vi.mock('@/kit/location', async (original) => ({ ...(await original<object>()), getPosition: vi.fn() }))
vi.mock('@/components/layout/WebPage.vue', () => ({ default: ({ src }: { src: string }) => h('a', { href: src }) }))

const MAP = '/pages/h5PKG/h5Map/main'
const GENERATOR = '/pages/h5PKG/h5Generator/main'
beforeAll(() => startPages({ [MAP]: MapPage, [GENERATOR]: GeneratorPage }))

const webPage = () => document.querySelector('a')?.href
const focused = vi.spyOn(document, 'activeElement', 'get')
const tap = () => focused.mockReturnValue(document.createElement('iframe'))
const active = { isActive: true }
Object.assign(navigator, { userActivation: active })
const swipe = () => (active.isActive = true)
function swipeAndLook() {
  active.isActive = true
  vi.advanceTimersByTime(1000)
  active.isActive = false
}
function answerDialog() {
  active.isActive = true
  document.dispatchEvent(new Event('pointerup'))
}

it.each([
  ['has only looked at the guide map', MAP, () => {}, true],
  ['has only answered a dialog above the guide map', MAP, answerDialog, true],
  ['has tapped on the guide map', MAP, tap, false],
  ['has just moved the guide map', MAP, swipe, false],
  ['has moved the guide map a while ago', MAP, swipeAndLook, false],
  ['has only looked at a generated page', GENERATOR, () => {}, true],
  ['has tapped in a form of a generated page', GENERATOR, tap, false],
])(
  'reloads a web page for a late position only if nothing is lost: for a visitor who %s',
  async (_, route, use, reloads) => {
    vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] })
    localStorage.clear()
    setStorage('getLocation_permission', 'authorized')
    answerFetch()
    focused.mockReturnValue(document.body)
    let find = () => {}
    const here = { latitude: 27.72, longitude: 109.2, accuracy: 10 }
    vi.mocked(getPosition).mockReturnValue(new Promise((resolve) => (find = () => resolve(here))))
    await relaunch(route, { id: '1', scenicId: '1001' })
    await vi.waitFor(() => expect(webPage()).toBeTruthy(), 2000)
    const before = webPage()
    active.isActive = false
    vi.setSystemTime(Date.now() + 120_000)
    use()
    find()
    await new Promise((resolve) => setTimeout(resolve, 50))
    expect(webPage()).toEqual(reloads ? expect.stringContaining('latitude=27.72') : before)
  },
)
