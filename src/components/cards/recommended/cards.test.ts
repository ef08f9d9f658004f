import { defineComponent, h } from 'vue'
import type { Component } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app, refuse } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import CateringCards from './CateringCards.vue'
import HotelCards from './HotelCards.vue'
import ScenicCards from './ScenicCards.vue'
import type { RecommendedRestaurant, RecommendedScenic } from '../records'

let draw: () => ReturnType<typeof h>
const Page = defineComponent(() => () => h('section', [draw()]))
beforeAll(() => startPages({ '/pages/shop/main': Page }))
beforeEach(() => relaunch('/pages/home/main'))

async function show(component: Component, props: object) {
  draw = () => h(component, props)
  await open('/pages/shop/main')
}
const texts = () => [...document.querySelectorAll('.card-rows li')].map((card) => card.textContent)

it('shows the scenic areas that have a picture, including the vendor’s, and offers a retry', async () => {
  const area = (facts: Partial<RecommendedScenic>): RecommendedScenic => ({ id: '1', name: '云隐山', ...facts })
  let ready = false
  const sent = answerFetch(
    app.post<RecommendedScenic[]>('/scenic/queryForList', () => {
      if (!ready) refuse('系统繁忙')
      return [
        area({ coverUrl: 'a.jpg', scenicLevel: '05', detailArea: '揽云路1号' }),
        area({}),
        area({
          id: '2',
          marlixScenicCode: 'X',
          marlixScenicInfo: { descript: '鹿溪峡谷', scenicImageUrl: 'b.jpg;c.jpg' },
        }),
        area({ coverUrl: 'd.jpg', scenicLevel: '00', distance: 2400, openStartTime: '08:00', openEndTime: '17:30' }),
      ]
    }),
  )
  await show(ScenicCards, { ids: ['1', '2'] })
  await vi.waitFor(() => expect(document.querySelector('.load-failed')).toBeTruthy())
  ready = true
  document.querySelector<HTMLElement>('.load-failed button')!.click()
  await vi.waitFor(() =>
    expect(texts()).toEqual(['5A云隐山揽云路1号', '鹿溪峡谷', '云隐山距离 2km · 开放时间:08:00 - 17:30']),
  )
  expect(await sent[1]!.json()).toEqual({ ids: ['1', '2'], orderById: 1 })
  document.querySelectorAll<HTMLElement>('.card-rows button')[1]!.click()
  expect(shownUrl()).toBe('/pages/scenic/main?id=2')
})

it('shows a restaurant that has pictures but no cover, and leaves out one without any', async () => {
  answerFetch(
    app.post<RecommendedRestaurant[]>('/foodmap/queryForList', () => [
      { storeId: '1', storeName: '米豆腐', detailPath: ['a.jpg'] },
      { storeId: '2', storeName: '没有照片', detailPath: [] },
    ]),
  )
  await show(CateringCards, { ids: ['1', '2'] })
  await vi.waitFor(() => expect(texts()).toEqual(['米豆腐']))
})

it.each([
  [{ hotelStar: '4.5', distance: 0, price: 68800 }, 4, '揽云酒店您在当前位置¥688.00起'],
  [{ hotelStar: 'x', areaName: '霁城' }, 0, '揽云酒店霁城'],
])('shows a hotel of the chat with %j as %i stars and the text %s', async (facts, stars, text) => {
  await show(HotelCards, {
    list: [{ hotelId: '1', code: 'VH1', hotelGroupCode: 'G', hotelName: '揽云酒店', ...facts }],
  })
  expect([document.querySelectorAll('.stars img').length, ...texts()]).toEqual([stars, text])
  document.querySelector<HTMLElement>('.card-rows button')!.click()
  expect(shownUrl()).toBe('/pages/hotelPKG/hotelDetail/main?code=VH1&hotelGroupCode=G')
})
