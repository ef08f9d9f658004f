import { beforeAll, expect, it, vi } from 'vitest'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { getPages, switchTab } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { ServiceGroup } from './api'
import ServicePage from './main.vue'

beforeAll(() => startPages({ '/pages/serve/main': ServicePage }))

const front = () => document.querySelector<HTMLElement>('.page:not([style*="display: none"])')!
const services = () => [...front().querySelectorAll<HTMLElement>('section button')]
const names = () => services().map((button) => button.textContent?.trim())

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
  await vi.waitFor(() => expect(names()).toEqual(['甲的11', '甲的12']), 5000)

  await switchTab('/pages/home/main')
  useStore().setCity({ areaCode: '乙' })
  await switchTab('/pages/serve/main')
  await vi.waitFor(() => expect(names()).toEqual(['乙的11', '乙的12']), 5000)

  for (const service of services()) service.click()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/scenic/main?id=12'), 5000)
  expect(getPages()).toHaveLength(2)
})
