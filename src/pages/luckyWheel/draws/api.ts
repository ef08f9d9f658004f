import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http, wantsSignIn } from '@/utils/requests/http'
import { openInApp } from './webView'

/** The operator's own lucky draws. */

type Numeric = number | string

/** A draw in the visitor's list. */
export interface JoinedDraw {
  id: string
  title: string
  beginTime: string
  endTime: string
  /** How often the visitor has drawn, won, and redeemed a prize. */
  number: number
  winningNumber: number
  redemptionNumber: number
  /** "进行中", "未开始", or another text. */
  state: string
}

export interface DrawPrize {
  luckyDrawPrizeId: Numeric
  name: string
  img?: string | null
  levelStr?: string | null
}

/** A prize that the visitor has won. */
export interface WonPrize extends DrawPrize {
  recordId: Numeric
  /** 2: a coupon. */
  type?: Numeric | null
  /** 0: a coupon that the visitor hasn't taken yet. */
  isReceiveCoupon?: Numeric | null
}

export interface Draw {
  id: string
  title?: string | null
  beginTime?: string | null
  endTime?: string | null
  /** Whether chances are limited, and how many the visitor has left. */
  isLimitTimes?: boolean | null
  timesLimit?: Numeric | null
  /** How many people have taken part, and how many prizes are left. */
  personNumber?: Numeric | null
  surplusPrizeNum?: Numeric | null
  /** In the order of the wheel. */
  prizeDataItems?: (DrawPrize | null)[] | null
  winningPrizeDataItems?: (WonPrize | null)[] | null
  organizer?: string | null
  /** HTML. */
  introduce?: string | null
}

export interface PrizeDetail {
  name?: string | null
  img?: string | null
  levelStr?: string | null
  /** 1: an exchange code, 2: a coupon. */
  prizeType?: Numeric | null
  /** Only of a prize that was won. */
  winningTime?: string | null
  isReceiveCoupon?: Numeric | null
  code?: string | null
  /** The period in which the prize can be redeemed, and the contacts for that. */
  beginTime?: string | null
  endTime?: string | null
  mobile?: string | null
  qq?: string | null
  wechat?: string | null
  /** HTML. */
  introduce?: string | null
}

const address = (operation: string) => `${settings.LUCKY_DRAW_API}/luckyDraw/${operation}`

export const fetchJoinedDraws = () =>
  $http.ask<{ records?: JoinedDraw[] | null }>(address('queryForPageByUserId'), { pageNo: 1, pageSize: 10 })

/** The requests of the wheel page. They use the session of the given token, or the app's own if there is none. */
export function drawService(token: string | undefined) {
  let hasAskedToSignIn = false
  /** If the given session has expired, the app asks the visitor to sign in, and then restarts the wheel. */
  function signInOnce(error: unknown): never {
    if (token !== undefined && !hasAskedToSignIn && wantsSignIn(error)) {
      hasAskedToSignIn = true
      openInApp('/pages/login/main')
    }
    throw error
  }
  const options = { custom: { token } }
  const ask = <T>(operation: string, body: object) => $http.ask<T>(address(operation), body, options).catch(signInOnce)

  const store = useStore()
  const visitor = token === undefined || token === store.token ? store.userInfo.id : undefined

  return {
    fetchDraw: (id: string) => $http.load<Draw>(address('queryActivityDetail'), { id }, options).catch(signInOnce),
    /** Plays once. The record is empty if nothing was won. */
    play: async (id: string) =>
      (await ask<Partial<DrawPrize>>('doExecDraw', { id, userId: visitor || undefined })) ?? {},
    fetchPrize: async ({ luckyDrawPrizeId, recordId }: DrawPrize & Partial<WonPrize>) =>
      (await ask<PrizeDetail>('queryPrizeDetail', { id: luckyDrawPrizeId, recordId })) ?? {},
    receiveCoupon: (recordId: WonPrize['recordId']) => ask('receiveCoupon', { recordId }),
  }
}

export type DrawService = ReturnType<typeof drawService>
