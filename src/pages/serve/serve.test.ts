import { beforeAll, expect, it } from 'vitest'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { switchTab } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { ServiceGroup } from './api'
import ServicePage from './main.vue'

beforeAll(() => startPages({ '/pages/serve/main': ServicePage }))

const front = () => document.querySelector<HTMLElement>('.page:not([style*="display: none"])')!
const services = () => [...front().querySelectorAll<HTMLElement>('section button')]
const names = () => services().map((button) => button.textContent?.trim())
const settle = (ms = 20) => new Promise((resolve) => setTimeout(resolve, ms))

it('shows the services of the city that was chosen meanwhile, and opens only the last of two quick taps', async () => {
  answerFetch(
    app.post<ServiceGroup[], { areaCode: string }>('/application-group/queryForList', ({ params }) => [
      {
        applicationList: ['11', '12'].map((sourceId) => ({
          applicationName: `${params.areaCode}的${sourceId}`,
          icon: '',
          type: 'scenic',
          sourceId,
        })),
      },
    ]),
  )
  useStore().setCity({ areaCode: '甲' })
  await switchTab('/pages/serve/main')
  await settle()
  expect(names()).toEqual(['甲的11', '甲的12'])

  await switchTab('/pages/home/main')
  useStore().setCity({ areaCode: '乙' })
  await switchTab('/pages/serve/main')
  await settle()
  expect(names()).toEqual(['乙的11', '乙的12'])

  const [first, second] = services()
  first!.click()
  await settle(100)
  second!.click()
  await settle(150)
  expect(shownUrl()).toBe('/pages/serve/main')
  await settle(150)
  expect(shownUrl()).toBe('/pages/scenic/main?id=12')
})
