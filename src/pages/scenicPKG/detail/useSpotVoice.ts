import { ref, watch } from 'vue'
import type { Ref } from 'vue'
import { useCovered } from '@/kit/page'
import type { Spot } from '../api'
import type AudioPlayer from '../components/AudioPlayer.vue'

/** Plays the voice guides of a page's sights, one at a time, in the player that floats over the page. */
export function useSpotVoice(player: Ref<InstanceType<typeof AudioPlayer> | null>) {
  const isShowPlayer = ref(false)
  const current = ref<Spot['id']>()
  const plays = ref(false)

  function voiceClick(spot: Spot, play: boolean): void {
    isShowPlayer.value = true
    if (spot.id !== current.value) {
      player.value?.stop()
      player.value?.setPlayer(spot)
      current.value = spot.id
    }
    plays.value = play
    player.value?.playerChange(play)
  }

  const onPlayerChange = (now: boolean) => void (plays.value = now)
  function onPlayerClose() {
    current.value = undefined
    isShowPlayer.value = false
  }

  // A locked phone goes on playing: visitors put it away to look at the sight.
  watch(useCovered(), (isCovered) => isCovered && player.value?.close())

  return { isShowPlayer, current, plays, voiceClick, onPlayerChange, onPlayerClose }
}
