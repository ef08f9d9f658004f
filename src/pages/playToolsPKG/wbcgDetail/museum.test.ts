import { beforeAll, expect, it, vi } from 'vitest'
import { app } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import MuseumPage from './main.vue'

const ROUTE = '/pages/playToolsPKG/wbcgDetail/main'

let locate: () => void
vi.mock('@/utils/visitor/onceLocated', () => ({ onceLocated: (askAgain: () => void) => (locate = askAgain) }))

beforeAll(() => startPages({ [ROUTE]: MuseumPage }))

const star = () => document.querySelector('.name button')

it('shows after a sign-in whether the visitor has collected the place', async () => {
  answerFetch(
    app.post<object>('/scenic/queryForDetail', () => ({
      id: '1',
      name: '博物馆',
      collected: useStore().token ? 1 : 0,
    })),
  )
  await relaunch(`${ROUTE}?id=1`)
  await vi.waitFor(() => expect(star()?.getAttribute('aria-pressed')).toBe('false'))
  useStore().setToken('token')
  await vi.waitFor(() => expect(star()?.getAttribute('aria-pressed')).toBe('true'))
})

it('keeps the star that was tapped before the phone was located', async () => {
  useStore().setToken('token')
  const museum = { id: '1', name: '霁川博物馆', collected: 0 }
  answerFetch(
    app.post<object>('/scenic/queryForDetail', () => museum),
    app.post<null>('/collection/collect', () => null),
  )
  await relaunch(`${ROUTE}?id=1`)
  await vi.waitFor(() => expect(star()).not.toBeNull())
  star()!.dispatchEvent(new Event('click'))

  museum.name = '一千米外的博物馆'
  locate()
  await vi.waitFor(() => expect(document.body.textContent).toContain('一千米外'))
  expect(star()?.getAttribute('aria-pressed')).toBe('true')
})
