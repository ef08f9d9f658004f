import { SystemBars, SystemBarsStyle } from '@capacitor/core'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { back, open } from './nav'
import { joinPhone } from './phoneShell'
import * as system from './system'
import { startPages } from './testing'

vi.mock('@capacitor/core', async (original) => ({ ...(await original<object>()), SystemBars: { setStyle: vi.fn() } }))
vi.mock('@capacitor/text-zoom', () => ({ TextZoom: { set: vi.fn() } }))

afterEach(() => vi.restoreAllMocks())

it('shows the time and battery in the colour of the title, also when a page changes that', async () => {
  startPages()
  joinPhone()
  const style = () => vi.mocked(SystemBars.setStyle).mock.lastCall?.[0].style
  await vi.waitFor(() => expect(style()).toBe(SystemBarsStyle.Light))
  const page = await open('/pages/scenicPKG/detail/main')
  page.barText = 'white'
  await nextTick()
  expect(style()).toBe(SystemBarsStyle.Dark)
  await back()
  expect(style()).toBe(SystemBarsStyle.Light)
})

it('keeps the time and battery dark if an old Android WebView doesn’t reach under the status bar', async () => {
  const info = system.getSystemInfo()
  const inset = vi.spyOn(system, 'getSystemInfo').mockReturnValue({ ...info, statusBarHeight: 24 })
  vi.spyOn(system, 'getPlatform').mockReturnValue('android')
  startPages()
  joinPhone()
  const style = () => vi.mocked(SystemBars.setStyle).mock.lastCall?.[0].style
  const page = await open('/pages/scenicPKG/detail/main')
  page.barText = 'white'
  await vi.waitFor(() => expect(style()).toBe(SystemBarsStyle.Dark))
  inset.mockReturnValue({ ...info, statusBarHeight: 0 })
  page.barText = undefined
  await nextTick()
  page.barText = 'white'
  await nextTick()
  expect(style()).toBe(SystemBarsStyle.Light)
})
