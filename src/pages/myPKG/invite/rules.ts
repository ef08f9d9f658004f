import { getRoutes } from '@/kit/nav'
import { decodeQuery, decodeText } from '@/kit/query'
import { readAddress } from '@/pages/webView/address'
import { settings } from '@/settings'
import { destinationTime, serverNow } from '@/utils/dates'
import { listOf } from '@/utils/oddAnswers'
import type { Activity, Invitation, Invitations } from './api'

/** Why nobody can be invited now; nothing where it can be done. */
export function findHindrance({ startDate, endDate }: Activity): string | undefined {
  if (!startDate) return '尊敬的用户您好，活动不存在!'
  if (serverNow() < destinationTime(startDate)) {
    return '尊敬的用户您好，当前活动还未开始，请在活动开始后再进行参与!'
  }
  // A date alone means the whole of the day.
  const end = endDate && destinationTime(endDate.includes(':') ? endDate : `${endDate} 23:59:59`)
  if (end && serverNow() > end) return '尊敬的用户您好，活动已结束暂无法参与!'
}

/** The invitations that count, and how many they are said to be. */
export function countInvitations(invitations: Invitations): { list: readonly Invitation[]; count: number } {
  const { isNextInvite = 'T', inviteFriendsHistories, wechatActivityRule } = invitations
  const list = listOf(inviteFriendsHistories)
  const { maxLottery, freeTimePerDay = 0 } = wechatActivityRule ?? {}
  if (isNextInvite === 'T' || !maxLottery) return { list, count: list.length }
  const count = maxLottery * freeTimePerDay
  return { list: list.slice(0, count), count }
}

const HOME = '/pages/my/main'

/**
 * Where a new visitor goes on. The link may come from anybody: it leads to a page of the app, and to a web page only
 * where that is the operator's or the vendor's.
 */
export function findWayOn(redirectUrl = ''): string {
  const routeOf = (url: string) => `/${url.split('?')[0]!.replace(/^\//, '')}`
  // Codes and chats have encoded it once or twice.
  const url = [redirectUrl, decodeText(redirectUrl)].find((one) => getRoutes().includes(routeOf(one)))
  // A `transfer` page goes on to whatever its query names.
  if (!url || routeOf(url).endsWith('/transfer')) return HOME
  if (routeOf(url) !== '/pages/webView/main') return url
  const address = readAddress(decodeQuery(url.slice(url.indexOf('?') + 1)).url)
  const known = [settings.ROOT, settings.WEB_SITE].map((page) => new URL(page, location.href).origin)
  return address && [...known, ...settings.VENDOR_WEB_ORIGINS].includes(new URL(address).origin) ? url : HOME
}
