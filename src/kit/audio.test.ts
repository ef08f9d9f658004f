import { expect, it } from 'vitest'
import { createAudioPlayer } from './audio'

it('pauses a sound or a video when another one starts, unless that is muted', async () => {
  const [first, second] = [createAudioPlayer(), createAudioPlayer()]
  const video = document.body.appendChild(document.createElement('video'))
  const silent = document.body.appendChild(document.createElement('video'))
  silent.muted = true
  const sounding = () => [first.paused, second.paused, video.paused].indexOf(false)

  first.play()
  second.play()
  expect([first.paused, sounding()]).toEqual([true, 1])
  await video.play()
  expect([second.paused, sounding()]).toEqual([true, 2])
  first.play()
  expect([video.paused, sounding()]).toEqual([true, 0])
  await silent.play()
  expect(first.paused).toBe(false)
})
