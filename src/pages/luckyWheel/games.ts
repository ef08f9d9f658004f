import { useBlockBackBriefly } from '@/kit/page'
import { sleep } from '@/kit/turns'
import { useStore } from '@/store'
import { destinationTime, serverNow } from '@/utils/dates'
import { $goLogin } from '@/utils/globalMethods/account'
import { whileHere } from '@/utils/globalMethods/pages'
import { mxGet } from '@/utils/marlix/client'
import { RequestFailure } from '@/utils/requests/http'
import { isOutcomeUnknown } from '@/utils/requests/lostAnswers'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { fetchOwnPrizes, gamePath, identity } from './prizes'
import type { Reward } from './prizes'

/** The vendor's games: wheel, red-packet rain, scratch card and gift bag. Each is identified by its code. */

export interface Game {
  uuid: string
  code: string
  name: string
  startDate?: string | null
  endDate?: string | null
  /** HTML, like the rules. */
  descript?: string | null
  ruleIntro?: string | null
  /** The length of the red-packet rain, in seconds. */
  timeLength?: number | null
}

export interface PlayCheck {
  /** "T": the member may play now. */
  ifCanPlay?: 'T' | 'F' | null
  /** Why the member may not play. */
  reason?: string | null
  /** How often the member may still play today. */
  dayAvaibleTimes?: number | null
}

export interface PlayResponse {
  /** 1: won, 0: not. Missing if the play was refused. */
  code?: number | string | null
  /** The outcome, or the reason for a refusal. */
  msg?: string | null
  unprizeReason?: string | null
  /** When the game was played, by the vendor's clock. */
  currentTime?: string | null
  /** Without a `uuid` if nothing was won. */
  prize?: (Partial<Reward> & { recordUuid?: string | null; prizeState?: number | null }) | null
}

/** `undefined` if there is no such game. */
export async function fetchGame(code: string): Promise<Game | undefined> {
  const game = await mxGet<Game | null>(gamePath('gameinfo.json'), { ...identity, code })
  return game?.uuid ? game : undefined
}

export const fetchRewards = async (code: string): Promise<Reward[]> =>
  listOf(await mxGet<Reward[] | null>(gamePath('rewardlist'), { ...identity, code }))

/** A game has not begun, can be played, or is over. */
export type Stage = 'early' | 'running' | 'over'

export function stageOf({ startDate, endDate }: Game, now = serverNow()): Stage {
  if (now < destinationTime(textOf(startDate))) return 'early'
  return now > destinationTime(textOf(endDate)) ? 'over' : 'running'
}

/** Identifies the player. Unknown values aren't sent: the vendor then refuses, and says why. */
function player() {
  const { mxUserInfo, userInfo } = useStore()
  const { memberId, memberToken } = mxUserInfo
  return { memberId, memberToken, openid: userInfo.openId }
}

/** Whether the member may play now. */
export const checkPlay = async (code: string): Promise<PlayCheck> =>
  (await mxGet<PlayCheck | null>(gamePath('ifcanplay.json'), { ...identity, code, ...player() })) ?? {}

/**
 * Returns why the member may not play now, or `undefined` if they may. If the vendor refuses a visitor who isn't signed
 * in, prompts for the sign-in and rejects. Also rejects if the visitor has left the page: they would lose the chance
 * and never see the outcome.
 */
export async function findObstacle(checking: Promise<PlayCheck>): Promise<string | undefined> {
  const check = await whileHere(checking)
  if (!check) throw undefined
  const { ifCanPlay, reason } = check
  if (ifCanPlay === 'T') return undefined
  if (!useStore().token) {
    void $goLogin()
    throw undefined
  }
  if (!ifCanPlay) throw new Refusal(BUSY)
  return reason || '现在还不能参加'
}

/**
 * Plays once. `score` is the number of red packets caught. "Back" is blocked for a while, because a visitor who has
 * left finds what they have won only among their prizes.
 */
export function usePlay(): (code: string, score?: number) => Promise<PlayResponse> {
  const blockBack = useBlockBackBriefly()
  return (code, score) => {
    const query = { ...identity, code, ...player(), username: useStore().userInfo.nick, score }
    return orFindPrize(code, () => blockBack(() => mxGet(gamePath('gamestart.json'), query)))
  }
}

const BUSY = '活动太火爆，请稍后再试'
/** How far the vendor's clock may differ from the back end's. */
const CLOCKS_MS = 10_000
/** A prize is on record this long after the play. */
const SOON_MS = 2000
/** Prizes of plays whose response has arrived. None of them belongs to a play whose response was lost. */
const known = new Set<unknown>()

/**
 * Sends a play. If the response is lost, a prize that the member has won since is the result. Rejects if the outcome
 * remains unknown, or with a `Refusal` in the vendor's words.
 */
export async function orFindPrize(
  code: string,
  send: () => Promise<PlayResponse | null>,
  unknown = '没有收到结果，若中奖可在奖品记录中查看',
): Promise<PlayResponse> {
  const since = serverNow() - CLOCKS_MS
  const response = await send().catch(async (error) => {
    if (!useStore().token || !isOutcomeUnknown(error, true)) throw error
    const found = (await findPrize(code, since)) ?? (await sleep(SOON_MS).then(() => findPrize(code, since)))
    if (found) return found
    throw error instanceof RequestFailure ? new Refusal(unknown) : error
  })
  if (response?.code == null) throw new Refusal(response?.msg || BUSY)
  known.add(response.prize?.recordUuid)
  return response
}

async function findPrize(code: string, since: number): Promise<PlayResponse | undefined> {
  const records = listOf(await fetchOwnPrizes({ firstResult: 0, pageSize: 100 }, code).catch(() => null))
  const record = records.find(({ uuid, zjTime }) => !known.has(uuid) && destinationTime(textOf(zjTime)) >= since)
  if (!record?.prize) return undefined
  const { uuid: recordUuid, prize, prizeState, zjTime: currentTime } = record
  return { code: 1, msg: prize.name, currentTime, prize: { ...prize, recordUuid, prizeState } }
}
