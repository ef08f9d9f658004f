import { isRough } from '@/kit/location'
import { useDialog } from '@/kit/page'
import { findVisitorAnew, TOO_ROUGH, whyNotFound } from '@/utils/visitor/findVisitor'
import type { VisitorPosition } from '@/utils/visitor/findVisitor'

/**
 * The visitor was out of range, and may have come closer since: a position from before doesn't count. That outlasts the
 * page, as they may go on from the map to a point's own page.
 */
let wasAway = false

/** Returns functions that locate a visitor who wants to check in, and tell them why they can't from where they are. */
export function useCheckInPosition() {
  const ask = useDialog()
  const refuse = (content: string) => void ask({ content, showCancel: false, confirmText: '我知道了' })
  return {
    locate: () => findVisitorAnew({ now: wasAway }),
    refuseUnlocated: async () => refuse(await whyNotFound('您未开启定位，不允许打卡')),
    /** If there is no point to choose: the back end leaves out those that are too far away. */
    refuseWithoutPoints: () => refuse('附近暂无打卡点位，无法打卡'),
    refuseOutOfRange(visitor: VisitorPosition) {
      wasAway = true
      refuse(isRough(visitor) ? TOO_ROUGH : '您的定位不在该打卡点范围内，不允许打卡')
    },
  }
}
