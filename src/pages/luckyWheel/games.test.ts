import { defineComponent } from 'vue'
import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import calls from '../../../sandbox/games'
import { games } from '../../../sandbox/games/records'
import { signIn, userRecord, visitors } from '../../../sandbox/server'
import { faults } from '../../../sandbox/server/faults'
import { resetState } from '../../../sandbox/server/state'
import { answerFetch } from '../../../sandbox/server/testing'
import { back, open, pressBack, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import { destinationMoment } from '@/utils/dates'
import { beginSession } from '@/utils/visitor/session'
import { Refusal } from '@/utils/requests/tellFailure'
import { checkPlay, findObstacle, stageOf, usePlay } from './games'
import type { Game } from './games'
import { fetchOwnPrizes, fetchWinners, levelText } from './prizes'

vi.mock('@/kit/turns', async (original) => ({ ...(await original<object>()), sleep: async () => {} }))

const lose = () => void faults.value.push({ path: '/game/gamestart', kind: 'lost' })
const rows = { firstResult: 0, pageSize: 20 }
const PAGE = '/pages/luckyWheel/marlix/index'
let play: ReturnType<typeof usePlay>
const Host = defineComponent(() => {
  play = usePlay()
  return () => null
})
let sent: Request[]

beforeAll(() => startPages({ [PAGE]: Host }))

beforeEach(async () => {
  setActivePinia(createPinia())
  resetState()
  sent = answerFetch(...calls)
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  await relaunch(PAGE)
})

it('finds the prize of a play whose response was lost', async () => {
  const { prize } = await play('scratch')
  Object.assign(
    games.value.find(({ code }) => code === 'scratch')!,
    { chances: 4, outcomes: [1, 3, 0] },
  )
  lose()
  expect(await play('scratch')).toMatchObject({ code: 1, prize: { prizeLevelNo: 3, prizeState: 1 } })

  // The prizes just won belong to earlier plays.
  lose()
  await expect(play('scratch')).rejects.toThrow('没有收到结果')
  expect(await checkPlay('scratch')).toMatchObject({ dayAvaibleTimes: 1 })
  const { datas } = await fetchOwnPrizes(rows, 'scratch')
  expect(datas[1]!.uuid).toBe(prize!.recordUuid)
})

it('passes on the vendor’s reason for refusing a play', async () => {
  await expect(play('wheel-soon')).rejects.toEqual(new Refusal('活动尚未开始，敬请期待'))
  useStore().setMxUserInfo({})
  expect(await checkPlay('wheel')).toMatchObject({ ifCanPlay: 'F', reason: '请先登录并开通会员' })
})

it('lets members without a card win points', async () => {
  const visitor = visitors.value.find(({ phone }) => phone === '13800001007')!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  games.value.find(({ code }) => code === 'scratch')!.outcomes = [3]
  expect(await play('scratch')).toMatchObject({ code: 1, prize: { integratePrize: 100 } })
})

it('rejects if the visitor has left during the check, so that they keep their chance', async () => {
  await open('/pages/article/main')
  expect(await findObstacle(checkPlay('wheel'))).toBeUndefined()
  const obstacle = findObstacle(checkPlay('wheel'))
  await Promise.all([expect(obstacle).rejects.toBeUndefined(), back()])
})

it('blocks “back” during a play until the response has arrived', async () => {
  const answer = play('wheel')
  pressBack()
  await answer
  expect(shownUrl()).toBe(PAGE)
  pressBack()
  expect(shownUrl()).not.toBe(PAGE)
})

it('stops blocking “back” after a while if there is no response', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  void play('wheel')
  vi.advanceTimersByTime(9000)
  pressBack()
  expect(shownUrl()).toBe(PAGE)
  vi.advanceTimersByTime(2000)
  pressBack()
  expect(shownUrl()).not.toBe(PAGE)
  vi.useRealTimers()
})

it('requests no prizes for visitors who aren’t members, and leaves out records without a prize', async () => {
  expect((await fetchOwnPrizes({ ...rows, pageSize: 100 }, 'wheel')).datas).toHaveLength(22)
  useStore().setMxUserInfo({})
  const before = sent.length
  expect(await fetchOwnPrizes(rows, 'wheel')).toEqual({ datas: [], totalRows: 0 })
  expect(sent).toHaveLength(before)
  expect((await fetchWinners('wheel', rows)).datas).toHaveLength(20)
})

it.each([
  [1, 2, 'early'],
  [-1, 1, 'running'],
  [-2, -1, 'over'],
])('returns the stage of a game that runs from %i to %i minutes from now: %s', (from, to, stage) => {
  const at = (minutes: number) => destinationMoment(Date.now() + minutes * 60_000)
  expect(stageOf({ startDate: at(from), endDate: at(to) } as Game)).toBe(stage)
})

it.each([
  [3, '三等奖'],
  [10, '十等奖'],
  [11, '11等奖'],
  [null, ''],
])('calls the level %s "%s"', (prizeLevelNo, text) => {
  expect(levelText({ prizeLevelNo })).toBe(text)
})
