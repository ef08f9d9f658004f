import { h } from 'vue'
import { expect, it, onTestFinished } from 'vitest'
import { open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import placeCalls from '../../../../sandbox/places'
import { answerFetch } from '../../../../sandbox/server/testing'
import ServingRestaurants from './components/ServingRestaurants.vue'

it('opens the menu of sorts in the direction with more room, and keeps it there during a choice', async () => {
  answerFetch(...placeCalls)
  onTestFinished(startPages({ '/pages/shop/main': () => h(ServingRestaurants, { storeIds: [] }) }))
  await open('/pages/shop/main')
  const touch = (selector: string, part: number) => {
    const place = document.querySelector(selector)!
    place.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, clientY: part * window.innerHeight }))
    return place as HTMLElement
  }
  const drawn = () => new Promise((resolve) => setTimeout(resolve))
  const isUp = () => document.querySelector('.van-dropdown-item--up') !== null

  for (const [title, option, up] of [
    [0.4, 0.6, false],
    [0.6, 0.4, true],
  ] as const) {
    touch('.van-dropdown-menu__item', title).click()
    await drawn()
    expect(isUp()).toBe(up)
    const sort = touch('[role=menuitem]', option)
    await drawn()
    expect(isUp()).toBe(up)
    sort.click()
    await drawn()
  }
})
