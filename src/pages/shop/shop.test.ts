import { beforeAll, expect, it, vi } from 'vitest'
import { app, features } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { open } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { button, startPages } from '@/kit/testing'
import { followOtherTabs } from '@/utils/visitor/session'
import ShopPage from './main.vue'

beforeAll(() => startPages({ '/pages/shop/main': ShopPage }))

function turn(visibility: DocumentVisibilityState) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibility)
  document.dispatchEvent(new Event('visibilitychange'))
}

it('counts the goods in the cart of a visitor who has signed in in another tab', async () => {
  answerFetch(
    app.post<null>('/areaInfo/queryForPageWithWeather', () => null),
    features.post<number>('/shopCard/queryProductNumber', () => 5),
  )
  await open('/pages/shop/main')
  turn('hidden')
  setStorage('userInfo', { id: '1' })
  setStorage('token', 't')
  void followOtherTabs()
  turn('visible')
  await vi.waitFor(() => expect(button('购物车').textContent).toContain('5'))
})
