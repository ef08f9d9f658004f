import type { RecommendedActivity } from '@/components/cards/records'
import { app, picture } from './server'
import { day } from './world'

/** Activities, as several features recommend them by their ids. */

const activity = (
  id: string,
  activityName: string,
  address: string,
  [from, to]: [number, number],
  view: string,
): RecommendedActivity => ({
  id,
  activityName,
  address,
  avatar: picture(view),
  startTime: `${day(from)} 09:00:00`,
  endTime: `${day(to)} 21:00:00`,
  status: from > 0 ? 0 : to < 0 ? 2 : 1,
})

export const activities = [
  activity('6001', '云隐山杜鹃花节', '云隐区雾屏镇云隐山揽云台', [-3, 18], 'activity/6001-flowers.jpg'),
  activity('6002', '松泉古镇长桌宴', '松泉县暖水镇古镇东街戏台', [6, 8], 'activity/6002-festival.jpg'),
  activity('6003', '鹿溪峡谷溯溪挑战赛', '鹿溪县鸣涧镇溪口村码头', [20, 21], 'activity/6003-waterfall.jpg'),
  activity('6004', '禾岭开秧门', '禾岭县稻香镇上寨村', [-30, -28], 'activity/6004-terraces.jpg'),
]

const chosen = <T extends { id: string }>(list: T[], ids?: string[]) =>
  list.filter(({ id }) => !ids || ids.some((one) => `${one}` === id))

export default [
  app.post<RecommendedActivity[], { ids?: string[] }>('/activity/queryForList', ({ params }) =>
    chosen(activities, params.ids),
  ),
]
