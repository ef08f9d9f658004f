import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { createAudioPlayer } from '@/kit/audio'
import type { AudioPlayer } from '@/kit/audio'
import { showToast } from '@/kit/ui'

/** An audio in a text. */
export interface Audio {
  /** Distinguishes two audios with the same URL. */
  id: string
  name: string
  mediaUrl: string
  loop: boolean
}

/**
 * The one player of all audios in texts. Its bar is shown on every page with a text. When another audio starts, the
 * previous one stops, and `isPlaying` is false for it at once.
 */
export const useAudioStore = defineStore('audioStore', () => {
  const audioData = shallowRef<Partial<Audio>>({})
  const isPlay = ref(false)
  const isShow = ref(false)
  let player: AudioPlayer | undefined

  function getPlayer(): AudioPlayer {
    if (player) return player
    player = createAudioPlayer()
    // The phone pauses it too, for a call or another app.
    player.on('play', () => (isPlay.value = true))
    player.on('pause', () => (isPlay.value = false))
    player.on('ended', () => (isPlay.value = false))
    player.on('error', () => {
      showToast('音频加载失败，请稍后再试')
      isPlay.value = false
    })
    return player
  }

  /** Plays an audio from its start, or goes on with the current one. */
  function play(audio?: Audio): void {
    const playing = getPlayer()
    if (audio && !isCurrent(audio)) playing.stop()
    if (audio) audioData.value = audio
    playing.src = audioData.value.mediaUrl ?? ''
    playing.loop = audioData.value.loop ?? false
    playing.play()
    isShow.value = true
  }

  const pause = () => player?.pause()

  /** Ends the audio and hides the bar. */
  function close(): void {
    player?.stop()
    isShow.value = false
  }

  const isCurrent = ({ id, mediaUrl }: Audio) => id === audioData.value.id && mediaUrl === audioData.value.mediaUrl
  const isPlaying = (audio: Audio) => isPlay.value && isCurrent(audio)

  return { audioData, isPlay, isShow, play, pause, close, isPlaying }
})
