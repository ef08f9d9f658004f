import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import FeedVideo from './FeedVideo.vue'

const state = reactive({ current: 0, inFront: true })
let app: ReturnType<typeof createApp>

const films = () => [...document.querySelectorAll('video')]
const playing = () => films().flatMap((film, index) => (film.paused ? [] : [`${index}${film.muted ? ' muted' : ''}`]))
async function pass(ms: number) {
  await nextTick()
  await vi.advanceTimersByTimeAsync(ms)
}

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(state, { current: 0, inFront: true })
  app = createApp(() =>
    [0, 1, 2, 3, 4].map((index) =>
      h(FeedVideo, {
        key: index,
        src: `https://films.test/${index}.webm`,
        current: index === state.current,
        inFront: state.inFront,
        playSign: '',
      }),
    ),
  )
  app.mount(document.body.appendChild(document.createElement('div')))
})
afterEach(() => {
  app.unmount()
  vi.useRealTimers()
})

it('starts only the last video of several quick swipes, and unmutes it a moment later', async () => {
  const started = vi.spyOn(HTMLMediaElement.prototype, 'play')
  for (let index = 1; index <= 4; index++) {
    state.current = index
    await pass(60)
  }
  expect(playing()).toEqual([])
  await pass(190)
  expect(playing()).toEqual(['4 muted'])
  await pass(50)
  expect(playing()).toEqual(['4'])
  expect(started).toHaveBeenCalledOnce()
})

it.each([
  ['before it has started', 100],
  ['before it is unmuted', 270],
  ['while it plays', 400],
])('stops when the page is left %s, and plays again when the visitor returns', async (_, ms) => {
  await pass(ms)
  state.inFront = false
  await pass(1000)
  expect(playing()).toEqual([])
  state.inFront = true
  await pass(300)
  expect(playing()).toEqual(['0'])
})

it('stays paused if the visitor has paused it, until it is on the screen again', async () => {
  await pass(300)
  const tap = () => document.querySelector('button')!.click()
  tap()
  await pass(0)
  expect(playing()).toEqual([])
  state.inFront = false
  await pass(10)
  state.inFront = true
  await pass(1000)
  expect(playing()).toEqual([])
  tap()
  expect(playing()).toEqual(['0'])
  tap()
  state.current = 1
  await pass(300)
  state.current = 0
  await pass(300)
  expect(playing()).toEqual(['0'])
})

it('plays on without sound if the browser requires a tap first', async () => {
  const film = films()[0]!
  let muted = true
  Object.defineProperty(film, 'muted', {
    get: () => muted,
    set(value: boolean) {
      muted = value
      if (muted) return
      // Browsers send the event long after the pause.
      const hold = (event: Event) => event.stopImmediatePropagation()
      window.addEventListener('pause', hold, { capture: true })
      film.pause()
      window.removeEventListener('pause', hold, { capture: true })
    },
  })
  await pass(300)
  film.dispatchEvent(new Event('pause'))
  await pass(300)
  expect(playing()).toEqual(['0 muted'])
})

it('loads a video again that has failed before the visitor swipes to it', async () => {
  await pass(300)
  const next = films()[1]!
  const load = vi.spyOn(next, 'load')
  next.dispatchEvent(new Event('error'))
  state.current = 1
  await pass(300)
  expect(load).toHaveBeenCalledOnce()
  expect(document.body.textContent).not.toContain('没有加载成功')
  expect(playing()).toEqual(['1'])
})
