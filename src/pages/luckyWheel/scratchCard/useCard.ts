import { computed, ref, shallowRef, watch } from 'vue'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { textOf } from '@/utils/oddAnswers'
import { tellFailure } from '@/utils/tellFailure'
import { useRequest } from '@/utils/useRequest'
import { checkPlay, usePlay } from '../games'
import type { PlayAnswer, PlayCheck } from '../games'

/** The member's chances to scratch a card today. */
export function useChances(code: string) {
  /** How often the member may scratch today. Not known at first. */
  const left = ref<number>()
  const { data: canplay, error: checkError, load: check } = useRequest(() => checkPlay(code))
  function count(answer?: PlayCheck) {
    left.value = answer?.ifCanPlay === 'T' ? Number(answer.dayAvaibleTimes ?? 1) || 0 : 0
  }
  watch(canplay, count, { flush: 'sync' })
  /** Why there is nothing to scratch. The vendor has told others than members that they aren't. */
  const reason = computed(() => (!useStore().mxUserInfo.memberId && canplay.value?.reason) || '今天抽奖次数已经用完啦')

  return { left, reason, checkError, check }
}
type Chances = ReturnType<typeof useChances>

/**
 * The card that lies before the visitor. The first touch asks for the draw, and its result is shown once the finger is
 * lifted and the answer there. Only after that, or after a draw that has failed, comes the next card.
 */
export function useCard(code: string, { left, check }: Chances) {
  const store = useStore()
  const play = usePlay()
  /** Tells the cards apart. */
  const card = ref(0)
  const isPlaying = ref(false)
  const isFinish = ref(false)
  /** What has come of the newest draw. */
  const result = shallowRef<PlayAnswer>()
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
    // The vendor may have told meanwhile how many are left.
    left.value = Math.min(left.value ?? 0, chances - 1)
    isRevealed.value = true
  }

  let lift = () => {}
  function finish() {
    isFinish.value = isPlaying.value
    lift()
  }

  watch(isRevealed, (shown) => shown || reset())

  /** What stands under the cover. */
  const prizeName = computed(() => {
    if (!isPlaying.value) return ''
    if (!result.value) return isFinish.value ? '正在开奖…' : ''
    return isWon.value ? textOf(result.value.prize?.name) : '很遗憾您没有中奖'
  })

  return { card, isPlaying, isFinish, scratch, finish, result, isWon, isRevealed, prizeName }
}
