import { SystemBars, SystemBarsStyle } from '@capacitor/core'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { back, open } from './nav'
import { joinPhone } from './phoneShell'
import { startPages } from './testing'

vi.mock('@capacitor/core', async (original) => ({ ...(await original<object>()), SystemBars: { setStyle: vi.fn() } }))
vi.mock('@capacitor/text-zoom', () => ({ TextZoom: { set: vi.fn() } }))

it('has time and battery written in the colour of the title, also when a page changes that', async () => {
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
