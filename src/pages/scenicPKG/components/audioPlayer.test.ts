/*
 * Mounts the audio player on a page and drives it through its exposed methods, its buttons and the
 * page's scroll hooks. Its events and the addresses it plays go into one list, `emitted`, so the
 * list also shows their order. The steps build on each other, and `splice(0)` empties the list
 * between them.
 */
import { defineComponent, h, ref } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { getPages, open, top } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { px2vw } from '@/utils/filters'
import type { Spot } from '../api'
import AudioPlayer from './AudioPlayer.vue'

const PAGE = '/pages/scenicPKG/detail/main'
const emitted: unknown[] = []
const player = ref<InstanceType<typeof AudioPlayer>>()
const Page = defineComponent(
  () => () =>
    h(AudioPlayer, {
      ref: player,
      isShow: true,
      // The doubled `On` is needed: Vue listens to an event named `onPlayerChange` through the
      // prop `onOnPlayerChange`.
      onOnPlayerChange: (plays: boolean) => emitted.push(plays),
      onOnPlayerClose: () => emitted.push('closed'),
    }),
)
beforeAll(() => startPages({ [PAGE]: Page }))

const spot: Spot = {
  id: '1',
  name: '老茶亭',
  voiceList: ['普通话', '霁川话', 'English'].map((name) => ({ name, url: `http://a/${name}` })),
}
const button = (name: string) => document.querySelector<HTMLElement>(`.audio-player [aria-label="${name}"]`)!
/**
 * Has to outlast the delay after which the player acts on the last of several requests.
 */
const pause = () => new Promise((resolve) => setTimeout(resolve, 130))

it('obeys only the last of quick requests, plays the chosen language, and moves aside on scrolling', async () => {
  // Records the address instead of playing it. An arrow function wouldn't get the audio element as
  // `this`.
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async function (this: HTMLMediaElement) {
    emitted.push(decodeURI(this.src))
  })
  await open(PAGE)
  player.value!.setPlayer(spot)
  player.value!.playerChange(true)
  player.value!.playerChange(false)
  await pause()
  // The request to play has left no trace, because the request to pause replaced it in time.
  expect(emitted.splice(0)).toEqual([false])
  expect(play).not.toHaveBeenCalled()

  button('选择语言').click()
  await vi.waitFor(() => expect(document.querySelectorAll('.voices [aria-pressed]')).toHaveLength(3))
  const voices = document.querySelectorAll<HTMLElement>('.voices [aria-pressed]')
  expect([...voices].map((voice) => voice.getAttribute('aria-pressed'))).toEqual(['true', 'false', 'false'])
  voices[2]!.click()
  await pause()
  expect(emitted.splice(0)).toEqual([true, 'http://a/English'])

  const right = () => document.querySelector<HTMLElement>('.audio-player')!.style.right
  // Moves the page above the home tab, then runs the scroll hooks itself with the new offset.
  const scroll = (by: number) => {
    getPages()[1]!.scrollTop = by
    top.value!.hooks.scroll!.forEach((run) => (run as (by: number) => void)(by))
  }
  // The limit lies at 120: there the player keeps its place, and at 121 it moves aside.
  scroll(120)
  await vi.waitFor(() => expect(right()).toBe(px2vw(40, true)))
  scroll(121)
  await vi.waitFor(() => expect(right()).toBe(px2vw(-230, true)))
  button('老茶亭').click()
  // A tap has brought the player back, and it now stays although the page is far beyond the limit.
  scroll(200)
  await vi.waitFor(() => expect(right()).toBe(px2vw(40, true)))

  button('关闭').click()
  expect(emitted).toEqual([false, 'closed'])
})
