import { computed, ref, shallowRef } from 'vue'
import { useBlockBackBriefly, useIsOpen } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { destinationTime, serverNow } from '@/utils/dates'
import { RequestFailure } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'
import { tellFailure } from '@/utils/tellFailure'
import { useRequest } from '@/utils/useRequest'
import type { Draw, DrawPrize, DrawService } from './api'

/** What came of a play; empty where nothing was won. */
export type Outcome = Partial<DrawPrize>

const say = (text: string) => showToast(text, { duration: 3000 })

/** Why nobody can play, if so. */
function closedBy({ beginTime, endTime }: Draw): string {
  if (beginTime && destinationTime(beginTime) > serverNow()) return '活动未开始'
  if (endTime && destinationTime(endTime) < serverNow()) return '活动已结束'
  return ''
}

/**
 * What came of a play whose answer was lost: the prize that the visitor has now and hadn't then, or an empty record
 * where only a chance is gone. Nothing, where no play can be seen.
 */
export function playedSince(before: Draw, now: Draw): Outcome | undefined {
  const had = listOf(before.winningPrizeDataItems).map(({ recordId }) => `${recordId}`)
  const won = listOf(now.winningPrizeDataItems).find(({ recordId }) => !had.includes(`${recordId}`))
  return won ?? (now.isLimitTimes && Number(now.timesLimit) < Number(before.timesLimit) ? {} : undefined)
}

/** One draw, and the visitor's plays in it: one at a time, from the tap until its result has been closed. */
export function useDraw(id: string, service: DrawService, turnTo: (slice: number) => Promise<void>) {
  const closed = ref('')
  const {
    data: draw,
    error,
    load,
  } = useRequest(async (): Promise<Partial<Draw>> => {
    const found = await service.fetchDraw(id)
    closed.value = closedBy(found)
    if (closed.value) say(closed.value)
    // Who was here when it ended still sees what they have won.
    return closed.value && !draw.value?.id ? {} : found
  })
  const prizes = computed(() => listOf(draw.value?.prizeDataItems))

  let newest = Promise.resolve(false)
  const reload = () => (newest = load())

  const playing = ref(false)
  /** It shows until it is closed. */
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
    // Who has left would lose the chance, and never see what came of it.
    if (!isOpen()) return undefined
    if (isKnown) return takeMissed() ?? (mayPlay() ? send() : undefined)
    tellFailure(error.value)
  }

  function mayPlay(): boolean {
    if (closed.value) return false
    const isUsedUp = draw.value?.isLimitTimes && !Number(draw.value.timesLimit)
    if (isUsedUp) say('抽奖次数已用完')
    return !isUsedUp
  }

  /** How things stood at a play whose answer was lost, until it is known what came of it: it may yet be made. */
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
    // A second tap finds it fading while the next play may be on its way.
    if (!result.value) return
    result.value = undefined
    playing.value = false
  }

  function playAgain(): void {
    closeResult()
    void play()
  }

  /** Loads how things stand, and shows what came of a play that the visitor hasn't heard of. Not during a play. */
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
