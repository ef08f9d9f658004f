import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import complaints from '../../../sandbox/complaints'
import { answerFetch, signInAnew } from '../../../sandbox/server/testing'
import { back, relaunch } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import DetailsPage from './complaintDetails/main.vue'
import ListPage from './complaintMore/main.vue'
import { fetchComplaints, rateComplaint } from './complaints'

const LIST = '/pages/servicePKG/complaintMore/main'
const DETAILS = '/pages/servicePKG/complaintDetails/main'

beforeAll(() => startPages({ [LIST]: ListPage, [DETAILS]: DetailsPage }))
beforeEach(async () => {
  answerFetch(...complaints)
  await signInAnew()
  await relaunch(LIST)
})

const states = () => [...document.querySelectorAll('article b')].map((state) => state.textContent)
const seeInList = (state: string) => vi.waitFor(() => expect(states()[1]).toBe(state))
async function tap(text: string) {
  await vi.waitFor(() => button(text).click())
}
async function openRating() {
  await seeInList('已处理')
  document.querySelectorAll<HTMLButtonElement>('article button')[1]!.click()
  await tap('评价')
}

it('shows a complaint as rated in the list, even if the visitor returns before the response', async () => {
  await openRating()
  const { fetch } = globalThis
  let arrive = () => {}
  const late = new Promise<void>((resolve) => (arrive = resolve))
  vi.stubGlobal('fetch', async (...asked: Parameters<typeof fetch>) => {
    if (`${asked[0]}`.endsWith('/evaluate')) await late
    return fetch(...asked)
  })
  await tap('确认')
  await back()
  await seeInList('已处理')
  arrive()
  await seeInList('已评价')
})

it('offers no further rating after a refusal, if the complaint has been rated on another phone', async () => {
  await openRating()
  const { records } = await fetchComplaints({ pageNo: 1, pageSize: 10 })
  await rateComplaint(records[1]!.id, 4)
  await tap('确认')
  await vi.waitFor(() => expect(document.body.textContent).toContain('我的评价'))
  await back()
  await seeInList('已评价')
})
