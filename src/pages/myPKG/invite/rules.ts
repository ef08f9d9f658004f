import { destinationTime, serverNow } from '@/utils/dates'
import { listOf } from '@/utils/requests/oddAnswers'
import type { Activity, Invitation, Invitations } from './api'

/** Returns why visitors can't invite anyone now, as a message for them. */
export function findHindrance({ startDate, endDate }: Activity): string | undefined {
  if (!startDate) return '尊敬的用户您好，活动不存在!'
  if (serverNow() < destinationTime(startDate)) {
    return '尊敬的用户您好，当前活动还未开始，请在活动开始后再进行参与!'
  }
  // An end without a time includes the whole day.
  const end = endDate && destinationTime(endDate.includes(':') ? endDate : `${endDate} 23:59:59`)
  if (end && serverNow() > end) return '尊敬的用户您好，活动已结束暂无法参与!'
}

/** Returns the invitations that count, and their number as it is shown. */
export function countInvitations(invitations: Invitations): { list: readonly Invitation[]; count: number } {
  const { isNextInvite, inviteFriendsHistories, wechatActivityRule } = invitations
  const list = listOf(inviteFriendsHistories)
  const { maxLottery, freeTimePerDay = 0 } = wechatActivityRule ?? {}
  if (isNextInvite !== 'F' || !maxLottery) return { list, count: list.length }
  const count = maxLottery * freeTimePerDay
  return { list: list.slice(0, count), count }
}
