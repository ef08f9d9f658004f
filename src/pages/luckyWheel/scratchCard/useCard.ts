import { computed, ref, shallowRef, watch } from 'vue'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { textOf } from '@/utils/requests/oddAnswers'
import { tellFailure } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import { checkPlay, usePlay } from '../games'
import type { PlayResponse, PlayCheck } from '../games'

/** The member's chances to scratch a card today. */
export function useChances(code: string) {
  /** How often the member may scratch today. `undefined` at first. */
  const left = ref<number>()
  const { data: canplay, error: checkError, load: check } = useRequest(() => checkPlay(code))
  function count(response?: PlayCheck) {
    left.value = response?.ifCanPlay === 'T' ? Number(response.dayAvaibleTimes ?? 1) || 0 : 0
  }
  watch(canplay, count, { flush: 'sync' })
  /** Why there is nothing to scratch. For a visitor who isn't a member, the vendor gives that as the reason. */
  const reason = computed(() => (!useStore().mxUserInfo.memberId && canplay.value?.reason) || '今天抽奖次数已经用完啦')

  return { left, reason, checkError, check }
}
type Chances = ReturnType<typeof useChances>

/**
 * The card in front of the visitor. The first touch sends the play. The result is shown once the finger is lifted and
 * the response has arrived. The next card comes only after that, or after a play that has failed.
 */
export function useCard(code: string, { left, check }: Chances) {
  const store = useStore()
  const play = usePlay()
  /** Identifies the current card. */
  const card = ref(0)
  const isPlaying = ref(false)
  const isFinish = ref(false)
  /** The result of the latest play. */
  const result = shallowRef<PlayResponse>()
  const isWon = computed(() => Number(result.value?.code) === 1)
  const isRevealed = ref(false)

  function reset() {
    isPlaying.value = isFinish.value = false
    card.value++
  }

  async function scratch() {
    if (isPlaying.value) return
    if (!left.value && !store.token) {
      reset()
      return $goLogin()
    }
    isPlaying.value = true
    result.value = undefined
    const chances = left.value ?? 0
    const lifted = new Promise<void>((resolve) => (lift = resolve))
    try {
      result.value = await play(code)
    } catch (error) {
      tellFailure(error)
      reset()
      return check()
    }
    await lifted
    // The vendor may have sent the number of remaining chances in the meantime.
    left.value = Math.min(left.value ?? 0, chances - 1)
    isRevealed.value = true
  }

  let lift = () => {}
  function finish() {
    isFinish.value = isPlaying.value
    lift()
  }

  watch(isRevealed, (shown) => shown || reset())

  /** The text under the cover. */
  const prizeName = computed(() => {
    if (!isPlaying.value) return ''
    if (!result.value) return isFinish.value ? '正在开奖…' : ''
    return isWon.value ? textOf(result.value.prize?.name) : '很遗憾您没有中奖'
  })

  return { card, isPlaying, isFinish, scratch, finish, result, isWon, isRevealed, prizeName }
}
