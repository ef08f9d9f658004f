import { beforeAll, expect, it, vi } from 'vitest'
import { app, features } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { open } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { button, setVisibility, startPages } from '@/kit/testing'
import { followOtherTabs } from '@/utils/visitor/session'
import ShopPage from './main.vue'

beforeAll(() => startPages({ '/pages/shop/main': ShopPage }))

it('counts the goods in the cart of a visitor who has signed in in another tab', async () => {
  answerFetch(
    app.post<null>('/areaInfo/queryForPageWithWeather', () => null),
    features.post<number>('/shopCard/queryProductNumber', () => 5),
  )
  await open('/pages/shop/main')
  setVisibility('hidden')
  setStorage('userInfo', { id: '1' })
  setStorage('token', 't')
  void followOtherTabs()
  setVisibility('visible')
  await vi.waitFor(() => expect(button('购物车').textContent).toContain('5'))
})
