import { onScopeDispose, ref, watch } from 'vue'
import { createAudioPlayer } from '@/kit/audio'
import { useCovered } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useDebounce } from '@/utils/useDebounce'
import type { Spot } from '../scenicPKG/api'

/** Plays the voice guides of a page's sights, one at a time. */
export function useVoices() {
  /** The id of the sight whose voice guide is loaded. Its record is replaced when the visitor returns to the app. */
  const loaded = ref<Spot['id']>()
  const plays = ref(false)
  /** How much of the voice guide has been played, in whole percent. */
  const percent = ref(0)

  const audio = createAudioPlayer()
  onScopeDispose(audio.destroy)
  audio.on('timeupdate', () => {
    if (audio.duration) percent.value = Math.trunc((audio.currentTime / audio.duration) * 100)
  })
  audio.on('pause', () => (plays.value = false))
  audio.on('ended', () => (percent.value = 100))
  audio.on('error', () => {
    if (plays.value) showToast('语音加载失败，请稍后再试')
    plays.value = false
  })

  /** Of several quick taps only the last one counts. */
  const request = useDebounce((spot: Spot, play: boolean) => {
    if (spot.id !== loaded.value) {
      audio.stop()
      loaded.value = spot.id
      percent.value = 0
      audio.src = spot.voiceList?.[0]?.url ?? ''
    }
    plays.value = play
    if (play) audio.play()
    else audio.pause()
  }, 100)

  // A locked phone goes on playing: visitors put it away to look at the sight.
  watch(useCovered(), (isCovered) => {
    if (!isCovered) return
    request.cancel()
    audio.stop()
    loaded.value = undefined
    plays.value = false
  })

  return { loaded, plays, percent, request }
}
