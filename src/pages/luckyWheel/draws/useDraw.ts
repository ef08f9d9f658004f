import { computed, ref, shallowRef } from 'vue'
import { useBlockBackBriefly, useIsOpen } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { destinationTime, serverNow } from '@/utils/dates'
import { RequestFailure } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import { tellFailure } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import type { Draw, DrawPrize, DrawService } from './api'

/** The outcome of a play. Empty if nothing was won. */
export type Outcome = Partial<DrawPrize>

const showMessage = (text: string) => showToast(text, { duration: 3000 })

/** Why the draw is closed, or an empty string if it is open. */
function closedBy({ beginTime, endTime }: Draw): string {
  if (beginTime && destinationTime(beginTime) > serverNow()) return '活动未开始'
  if (endTime && destinationTime(endTime) < serverNow()) return '活动已结束'
  return ''
}

/**
 * The outcome of a play whose response was lost: the prize that the visitor has won since, or an empty record if only a
 * chance is gone. `undefined` if there is no sign of a play.
 */
export function playedSince(before: Draw, now: Draw): Outcome | undefined {
  const had = listOf(before.winningPrizeDataItems).map(({ recordId }) => `${recordId}`)
  const won = listOf(now.winningPrizeDataItems).find(({ recordId }) => !had.includes(`${recordId}`))
  return won ?? (now.isLimitTimes && Number(now.timesLimit) < Number(before.timesLimit) ? {} : undefined)
}

/** A draw, and the visitor's plays in it: only one at a time, from the tap until its result has been closed. */
export function useDraw(id: string, service: DrawService, turnTo: (slice: number) => Promise<void>) {
  const closed = ref('')
  const {
    data: draw,
    error,
    load,
  } = useRequest(async (): Promise<Partial<Draw>> => {
    const found = await service.fetchDraw(id)
    closed.value = closedBy(found)
    if (closed.value) showMessage(closed.value)
    // A visitor who was here when the draw ended still sees what they have won.
    return closed.value && !draw.value?.id ? {} : found
  })
  const prizes = computed(() => listOf(draw.value?.prizeDataItems))

  let newest = Promise.resolve(false)
  const reload = () => (newest = load())

  const playing = ref(false)
  /** The outcome of the latest play, until the visitor closes it. */
  const result = shallowRef<Outcome>()

  async function play(): Promise<void> {
    if (playing.value) return
    playing.value = true
    const outcome = await whileLoading(findOutcome(), undefined, { mask: true })
    if (outcome) await reveal(outcome)
    else playing.value = false
  }

  const isOpen = useIsOpen()
  const blockBack = useBlockBackBriefly()

  async function findOutcome(): Promise<Outcome | undefined> {
    const isKnown = ((await newest) && !closed.value && !unanswered) || (await reload())
    // A visitor who has left would lose the chance and never see the outcome.
    if (!isOpen()) return undefined
    if (isKnown) return takeMissed() ?? (mayPlay() ? send() : undefined)
    tellFailure(error.value)
  }

  function mayPlay(): boolean {
    if (closed.value) return false
    const isUsedUp = draw.value?.isLimitTimes && !Number(draw.value.timesLimit)
    if (isUsedUp) showMessage('抽奖次数已用完')
    return !isUsedUp
  }

  /**
   * The draw as it was before a play whose response was lost. Kept until the outcome is known, as the play may still
   * reach the back end.
   */
  let unanswered: Draw | undefined

  async function send(): Promise<Outcome | undefined> {
    const before = draw.value as Draw
    try {
      const outcome = await blockBack(() => service.play(before.id ?? id))
      unanswered = undefined
      return outcome
    } catch (failure) {
      if (failure instanceof RequestFailure) unanswered = before
      await reload()
      const missed = takeMissed()
      if (!missed) tellFailure(failure)
      return missed
    }
  }

  function takeMissed(): Outcome | undefined {
    if (!unanswered || error.value) return undefined
    const missed = playedSince(unanswered, draw.value as Draw)
    if (missed) unanswered = undefined
    return missed
  }

  async function reveal(outcome: Outcome): Promise<void> {
    const won = `${outcome.luckyDrawPrizeId ?? ''}`
    await turnTo(won ? prizes.value.findIndex(({ luckyDrawPrizeId }) => `${luckyDrawPrizeId}` === won) : -1)
    result.value = outcome
    void reload()
  }

  function closeResult(): void {
    // Ignore a second tap on the popup while it fades out: the next play may be pending.
    if (!result.value) return
    result.value = undefined
    playing.value = false
  }

  function playAgain(): void {
    closeResult()
    void play()
  }

  /**
   * Reloads the draw, and shows the outcome of a play if the visitor hasn't seen it yet. Does nothing during a play.
   */
  async function refresh(): Promise<void> {
    if (playing.value) return
    await reload()
    const missed = playing.value ? undefined : takeMissed()
    if (!missed) return
    playing.value = true
    await reveal(missed)
  }

  return { draw, prizes, closed, error, refresh, playing, play, playAgain, result, closeResult }
}
