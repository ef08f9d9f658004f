import type { ServiceGroup } from '@/components/layout/services'
import type { CollectedItem, CollectionTotals, MedalRule } from '@/components/my/api'
import { marks } from './collection'
import { guidesFor } from './guides'
import { findRoute } from './routes'
import { app, features, page, picture, type PageQuery, type Visitor } from './server'
import { guides, notices, pageLink } from './world'

/** The content of the my tab besides the session: collections, medals and the operator's own buttons. */

const [GUIDE, ROUTE, NEWS] = [1, 7, 13]

/** The current record of collected content. If it no longer exists, it stays in the list without a picture. */
function itemOf(type: number, id: string): CollectedItem {
  if (type === ROUTE) {
    const route = findRoute(id)
    return { id, title: route?.name ?? '路线已下线', indexImg: route?.indexImg, profile: '霁川精品路线' }
  }
  if (type === NEWS) {
    const news = notices().find((one) => one.id === id)
    return { id, title: news?.title ?? '资讯已下线', profile: news?.publisher, indexImg: picture(`news/${id}.jpg`) }
  }
  const guide = guidesFor(undefined).find((one) => one.id === id)
  return { id, title: guide?.name ?? '攻略已下线', profile: guide?.applyUserName, indexImg: guide?.indexImg?.[0] }
}

const collected = (visitor: Visitor, type: number) =>
  marks.value.filter((one) => one.kind === 'collect' && one.visitorId === visitor.id && one.type === type)

const services: ServiceGroup[] = [
  {
    name: '我的服务',
    applicationList: [
      { applicationName: '商城订单', icon: picture('icon/bag-teal.png'), ...pageLink('/pages/myPKG/order/main') },
      { applicationName: '地址簿', icon: picture('icon/address-blue.png'), ...pageLink('/pages/myPKG/contacts/main') },
      { applicationName: '发票', icon: picture('icon/invoice-orange.png'), ...pageLink('/pages/myPKG/invoice/main') },
      { applicationName: '会员充值', icon: picture('icon/pay-gold.png'), ...pageLink('/pages/myPKG/recharge/main') },
      {
        applicationName: '会员中心',
        icon: picture('icon/vip-violet.png'),
        ...pageLink('/pages/myPKG/memberCenter/main'),
      },
      { applicationName: '会员专享', icon: picture('icon/gift-red.png'), ...pageLink('/pages/member/new') },
      {
        applicationName: '成为分销员',
        icon: picture('icon/share-red.png'),
        ...pageLink('/pages/distributor/distributorApply?role=0'),
      },
      {
        applicationName: '意见反馈',
        icon: picture('icon/feedback-teal.png'),
        ...pageLink('/pages/myPKG/feedback/main'),
      },
    ],
  },
]

/** The visitors' results in rafting competitions. Only grades 0 and 1 are medals. */
const medals: Record<string, number[]> = { 1001: [0, 1], 1006: [1, 2] }

export default [
  app.post<CollectionTotals>('/collection/getColloctionTotal', ({ visitor }) => ({
    routeStrategyTotal: collected(visitor, ROUTE).length,
    strategyTotal: collected(visitor, GUIDE).length,
    dynamicTotal: collected(visitor, NEWS).length,
  })),
  app.post<{ records: CollectedItem[]; total: number }, PageQuery & { type: number }>(
    '/collection/getColloctionPage',
    ({ params, visitor }) => {
      const { records, total } = page(collected(visitor, Number(params.type)), params)
      return { records: records.map(({ type, sourceId }) => itemOf(type, sourceId)), total }
    },
  ),
  app.post<number[] | null>('/raftCompetition/queryUserRaft', ({ visitor }) => medals[visitor.id] ?? null),
  app.post<MedalRule>('/raft-competition-rule/queryForDetail', () => ({
    title: '漂流勋章规则',
    content:
      '每年四月至十月，鹿溪峡谷举办漂流挑战赛。\n完赛即得银桨勋章；三十分钟内完赛得金桨勋章。\n每个赛季最多展示三枚，凭勋章可在游客中心领取纪念徽章一枚。',
  })),
  app.post<ServiceGroup[]>('/service-application-group/queryForList', () => services),
  features.post<boolean>('/tour-guide/isBindGuide', ({ visitor }) =>
    guides.some(({ visitorId }) => visitorId === visitor.id),
  ),
]
