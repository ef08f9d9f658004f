import { defineComponent, h, ref } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { open } from '@/kit/nav'
import { setVisibility, startPages } from '@/kit/testing'
import Game from './components/Game.vue'
import { fall, makePackets, stepsOf } from './rain'

const HEIGHT = 800
const packet = (left: number, top: number, sourceTop = -100) => ({ transform: '', left, top, sourceTop })

it.each([
  // left, top before the step, caught, top after it
  [150, 571, true, -100],
  [150, 619, true, -100],
  [150, 570, false, 610], // not in the mouth yet
  [150, 620, false, 660], // past it
  [101, 600, true, -100],
  [100, 600, false, 640], // its edge on the box's edge
  [208, 600, false, 640],
  [30, 761, false, -100], // out of sight
  [30, 760, false, 800],
])('says whether a packet at %i, %i is caught: %s', (left, top, caught, then) => {
  const one = packet(left, top)
  expect(fall([one], 100, HEIGHT)).toEqual(caught ? [one] : [])
  expect(one.top).toBe(then)
})

it('catches every packet that falls into the box, and returns the others to their start after their fall', () => {
  for (let sourceTop = -70; sourceTop > -110; sourceTop -= 0.7) {
    const [over, beside] = [packet(150, sourceTop, sourceTop), packet(300, sourceTop, sourceTop)]
    const caught = Array.from({ length: stepsOf(beside, HEIGHT) }, () => fall([over, beside], 100, HEIGHT)).flat()
    expect(caught).toEqual([over])
    expect(beside.top).toBe(sourceTop)
  }
})

it('spreads ten packets over the width, above the screen', () => {
  const [first, ...others] = makePackets({ width: 375, height: HEIGHT }, () => 0.999)
  expect(others).toHaveLength(9)
  expect(first!.transform).toMatch(/^rotate\(29deg\) scale\(1\.19/)
  expect(first!.left).toBeCloseTo(314.7)
  expect(first!.sourceTop).toBeCloseTo(-869.2)
})

/* ---------- the time ---------- */

const ended = vi.fn()
const timeLength = ref<number | undefined>(30)
const inGame = ref(false)
const Page = defineComponent(
  () => () => (inGame.value ? h(Game, { activity: { timeLength: timeLength.value }, onGameEnd: ended }) : h('p')),
)
beforeAll(() => {
  Element.prototype.animate = () => ({ play() {}, pause() {} }) as Animation
  return startPages({ '/pages/luckyWheel/redRain/index': Page })
})

it('lasts for the set time, and pauses while the app is in the background', async () => {
  await open('/pages/luckyWheel/redRain/index')
  vi.useFakeTimers()
  inGame.value = true
  await vi.advanceTimersByTimeAsync(10)
  const shown = () => document.querySelector('.time b')!.textContent
  expect(shown()).toBe('30S')
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown()).toBe('29S')

  setVisibility('hidden')
  await vi.advanceTimersByTimeAsync(60_000)
  setVisibility('visible')
  await vi.advanceTimersByTimeAsync(28_900)
  expect(shown()).toBe('1S')
  expect(ended).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(5000)
  expect(ended.mock.calls).toEqual([[0]])

  // Without a set time, the game ends after the first second. A game that is removed never emits its end.
  for (const stays of [true, false]) {
    ended.mockClear()
    timeLength.value = undefined
    inGame.value = false
    await vi.advanceTimersByTimeAsync(10)
    inGame.value = true
    await vi.advanceTimersByTimeAsync(500)
    inGame.value = stays
    await vi.advanceTimersByTimeAsync(1000)
    expect(ended).toHaveBeenCalledTimes(stays ? 1 : 0)
  }
  vi.useRealTimers()
})
