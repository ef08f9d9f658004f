import { beforeEach, expect, it, vi } from 'vitest'
import { setUpPage } from '@/kit/testing'
import { destinationMoment, serverNow } from '@/utils/dates'
import { RequestFailure } from '@/utils/requests/http'
import type { Draw, DrawService } from './api'
import { useDraw } from './useDraw'

const prize = { luckyDrawPrizeId: '11', name: '茶礼盒' }
const won = { ...prize, recordId: '5' }

/** The draw at the back end, the requests whose responses are lost, and the outcome of the next play. */
let back: { draw: Draw; lost: string[]; outcome: typeof prize | null }
const turnTo = vi.fn(async () => {})
const service = {
  fetchDraw: async () => {
    if (back.lost.includes('fetchDraw')) throw new RequestFailure('')
    return { ...back.draw }
  },
  play: vi.fn(async () => {
    if (back.lost.includes('before')) throw new RequestFailure('')
    back.draw.timesLimit = Number(back.draw.timesLimit) - 1
    if (back.outcome) back.draw.winningPrizeDataItems = [won, ...back.draw.winningPrizeDataItems!]
    if (back.lost.includes('play')) throw new RequestFailure('')
    return back.outcome ?? {}
  }),
} as unknown as DrawService

async function start() {
  const draw = setUpPage(() => useDraw('7', service, turnTo))
  await draw.refresh()
  return draw
}

beforeEach(() => {
  vi.clearAllMocks()
  const winningPrizeDataItems = [{ luckyDrawPrizeId: '12', name: '明信片', recordId: '4' }]
  const prizeDataItems = [{ luckyDrawPrizeId: 12, name: '明信片' }, null, { luckyDrawPrizeId: 11, name: '茶礼盒' }]
  back = {
    draw: { id: '7', isLimitTimes: true, timesLimit: 2, prizeDataItems, winningPrizeDataItems },
    lost: [],
    outcome: prize,
  }
})

it('plays only once between the first tap and the closing of the result', async () => {
  const { play, playAgain, result, closeResult } = await start()
  await Promise.all([play(), play()])
  await play()
  expect(turnTo.mock.calls).toEqual([[1]])
  expect(result.value).toEqual(prize)
  closeResult()
  // The popup is still fading out while the next play is pending: further taps on it have no effect.
  back.outcome = null
  await Promise.all([play(), playAgain(), playAgain()])
  expect(service.play).toHaveBeenCalledTimes(2)
  await vi.waitFor(() => expect(result.value).toEqual({}))
  expect(turnTo).toHaveBeenLastCalledWith(-1)
  closeResult()
  await play()
  expect(service.play).toHaveBeenCalledTimes(2)
})

it('doesn’t play if the visitor leaves while the draw is reloading', async () => {
  const { refresh, play, close } = await start()
  void refresh()
  const played = play()
  close()
  await played
  expect(service.play).not.toHaveBeenCalled()
})

it.each([
  ['a prize', ['play'], prize, won],
  ['no prize', ['play'], null, {}],
  ['no play, as the request was lost too', ['before'], prize, undefined],
])('finds out the outcome of a play whose response was lost: %s', async (_, lost, outcome, shown) => {
  Object.assign(back, { lost, outcome })
  const { play, result, playing } = await start()
  await play()
  expect(result.value).toEqual(shown)
  expect(playing.value).toBe(Boolean(shown))
  expect(service.play).toHaveBeenCalledOnce()
})

it('shows on the next tap a prize that was won while the network was down', async () => {
  const { play, result } = await start()
  back.lost = ['play', 'fetchDraw']
  await play()
  await play()
  expect(result.value).toBeUndefined()
  back.lost = []
  await play()
  expect(result.value).toEqual(won)
  expect(service.play).toHaveBeenCalledOnce()
})

it('shows the outcome of a play that reached the back end late', async () => {
  const { play, result } = await start()
  back.lost = ['before']
  await play()
  expect(result.value).toBeUndefined()
  back.lost = []
  await service.play('7')
  await play()
  expect(result.value).toEqual(won)
  expect(service.play).toHaveBeenCalledTimes(2)
})

it('keeps showing won prizes when the draw ends, but shows nothing if the draw was already over', async () => {
  const { draw, closed, play, refresh } = await start()
  back.draw.endTime = destinationMoment(serverNow() - 2000)
  await refresh()
  expect(closed.value).toBe('活动已结束')
  expect(draw.value?.winningPrizeDataItems).toHaveLength(1)
  await play()
  expect(service.play).not.toHaveBeenCalled()
  expect((await start()).draw.value).toEqual({})
})
