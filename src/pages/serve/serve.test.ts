import { beforeAll, expect, it, vi } from 'vitest'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { getPages, switchTab } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { AreaWeather, AreasWithWeather } from '@/utils/globalMethods/cities'
import type { ServiceGroup } from '@/components/layout/services'
import ServicePage from './main.vue'

beforeAll(() => startPages({ '/pages/serve/main': ServicePage }))

const front = () => document.querySelector<HTMLElement>('.page:not([style*="display: none"])')!
const buttons = () => [...front().querySelectorAll<HTMLElement>('section button')]
const names = () => buttons().map((button) => button.textContent?.trim())

const services = app.post<ServiceGroup[], { areaCode: string }>('/application-group/queryForList', ({ params }) => [
  {
    applicationList: ['11', '12'].map((sourceId) => ({
      applicationName: `${params.areaCode}的${sourceId}`,
      icon: '',
      type: 'scenic',
      sourceId,
    })),
  },
])

it('shows the services of the proposed area if none was chosen', async () => {
  answerFetch(
    services,
    app.post<Partial<AreasWithWeather>>('/areaInfo/queryForPageWithWeather', () => ({
      areaWeatherVoList: ['甲', '乙'].map((areaCode) => ({
        condCode: '100',
        tmpMax: '',
        tmpMin: '',
        areaInfoEntity: { areaCode, name: areaCode } as AreaWeather['areaInfoEntity'],
      })),
      currentIndex: 1,
    })),
  )
  await switchTab('/pages/serve/main')
  await vi.waitFor(() => expect(names()).toEqual(['乙的11', '乙的12']), 5000)
  await switchTab('/pages/home/main')
})

it('shows the services of a city that was chosen in the meantime, and opens only the last of two quick taps', async () => {
  answerFetch(services)
  useStore().setCity({ areaCode: '甲' })
  await switchTab('/pages/serve/main')
  await vi.waitFor(() => expect(names()).toEqual(['甲的11', '甲的12']), 5000)

  await switchTab('/pages/home/main')
  useStore().setCity({ areaCode: '乙' })
  await switchTab('/pages/serve/main')
  await vi.waitFor(() => expect(names()).toEqual(['乙的11', '乙的12']), 5000)

  for (const button of buttons()) button.click()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/scenic/main?id=12'), 5000)
  expect(getPages()).toHaveLength(2)
})
