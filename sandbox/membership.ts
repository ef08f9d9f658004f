import type { MemberBenefit, MemberTask } from '@/pages/myPKG/memberCenter/api'
import type { MemberProfile } from '@/pages/myPKG/memberInfo/api'
import type { MemberChange } from '@/pages/myPKG/memberRecord/api'
import type { MemberLevel } from '@/pages/myPKG/memberRule/api'
import type { PlatformMember } from '@/pages/myPKG/platformMember'
import { recordsOf, reward, sumOf } from './members/changes'
import { balanceOf } from './payments/balances'
import { features, page, picture, refuse, state, type PageQuery, type Visitor } from './server'
import { day } from './world'

/** The platform's own membership, which every account has. 1008 is frozen, and 1006 has reached the highest level. */

export const isFrozen = ({ id }: Visitor) => id === '1008'

const levels: (MemberLevel & { id: string; upgradeCondition: number })[] = [
  {
    id: '1',
    name: '初见会员',
    upgradeCondition: 0,
    icon: picture('icon/bamboo-green.png'),
    details: '生日当月赠50积分；专属客服。',
  },
  {
    id: '2',
    name: '同游会员',
    upgradeCondition: 300,
    icon: picture('icon/mountain-teal.png'),
    details: '签到积分翻倍；景区茶亭免费续杯；生日当月赠100积分。',
  },
  {
    id: '3',
    name: '知行会员',
    upgradeCondition: 1000,
    icon: picture('icon/flag-violet.png'),
    details: '索道专享通道；每月一张停车券；生日当月赠200积分。',
  },
  {
    id: '4',
    name: '山川会员',
    upgradeCondition: 3000,
    icon: picture('icon/crown-gold.png'),
    details: '全年免费入园十二次；酒店延迟退房；专属管家。',
  },
]

const levelOf = (visitor: Visitor) =>
  levels.findLast(({ upgradeCondition }) => upgradeCondition <= sumOf(visitor, 'exp'))!

const benefits: (MemberBenefit & { id: string })[] = [
  {
    id: '11',
    name: '生日积分',
    benefitType: 1,
    benefitTypeName: '赠送积分',
    benefitNumber: 100,
    icon: picture('icon/gift-red.png'),
  },
  {
    id: '12',
    name: '升级经验',
    benefitType: 2,
    benefitTypeName: '赠送经验',
    benefitNumber: 50,
    icon: picture('icon/chart-blue.png'),
  },
  {
    id: '13',
    name: '积分商城',
    benefitType: 3,
    benefitTypeName: '会员商品',
    icon: picture('icon/bag-orange.png'),
  },
  {
    id: '14',
    name: '茶亭续杯',
    benefitType: 4,
    benefitTypeName: '线下权益',
    offlineDesc: '在任一景区茶亭出示会员号，当日可免费续杯。',
    icon: picture('icon/cup-green.png'),
  },
]

const tasks: (MemberTask & { id: string })[] = [
  {
    id: '21',
    taskType: 2,
    title: '每日签到',
    taskDesc: '积分+5，经验值+10',
    buttonDesc: '去签到',
    icon: picture('icon/calendar-green.png'),
  },
  {
    id: '22',
    taskType: 1,
    title: '完善个人信息',
    taskDesc: '积分+50',
    buttonDesc: '去完善',
    icon: picture('icon/user-blue.png'),
  },
  {
    id: '23',
    taskType: 3,
    title: '商城购物',
    taskDesc: '每消费1元，积分+1',
    buttonDesc: '去购物',
    icon: picture('icon/bag-pink.png'),
  },
  {
    id: '24',
    taskType: 4,
    title: '分享小程序',
    taskDesc: '经验值+5',
    buttonDesc: '去分享',
    icon: picture('icon/share-violet.png'),
  },
]

const PROFILE_TASK = '22'

/** The rewards of the tasks. The profile is rewarded only once, each of the others once a day. */
const rewards: Record<string, { integral?: number; exp?: number; reason: string }> = {
  21: { reason: '每日签到', integral: 5, exp: 10 },
  [PROFILE_TASK]: { reason: '完善个人信息', integral: 50 },
  24: { reason: '分享小程序', exp: 5 },
}

/** The tasks that were done, each with the visitor and the day. */
const done = state<string[]>('memberTasksDone', () => [])
const markOf = (visitor: Visitor, taskId: string) => `${visitor.id}/${taskId}/${taskId === PROFILE_TASK ? '' : day()}`
const isDone = (visitor: Visitor, taskId: string) => done.value.includes(markOf(visitor, taskId))

function complete(visitor: Visitor, taskId: string): void {
  const { reason, ...amount } = rewards[taskId] ?? refuse('任务不存在')
  done.value.push(markOf(visitor, taskId))
  reward(visitor, reason, amount)
}

/** What a member has to fill in for the reward. */
const details = [
  'idcard',
  'name',
  'sex',
  'birthday',
  'education',
  'interest',
  'occupation',
  'income',
  'areaCode',
] as const

const profiles = state<Record<string, MemberProfile>>('memberProfiles', () => ({
  1001: { name: '林疏桐', education: '4', interest: '徒步', areaCode: '520000000000' },
}))

const notices = [{ content: '会员日：每月18日购票享双倍积分' }, { content: '云隐山索道会员通道已开放，请出示会员卡' }]

const idsOf = (list: readonly { id: string }[]) => list.map(({ id }) => id)

export default [
  features.post<PlatformMember>('/member/mb-user/queryForMbInfo', ({ visitor }) => {
    const level = levelOf(visitor)
    return {
      mbUserId: visitor.id,
      mbNo: `VM${visitor.id.padStart(8, '0')}`,
      mbLevel: level.id,
      mbLevelName: level.name,
      status: isFrozen(visitor) ? 0 : 1,
      exp: sumOf(visitor, 'exp'),
      upgradeCondition: levels[levels.indexOf(level) + 1]?.upgradeCondition ?? null,
      integral: sumOf(visitor, 'integral'),
      benefit: idsOf(benefits),
      task: idsOf(tasks),
      balance: balanceOf(visitor.id),
      freeze: isFrozen(visitor),
    }
  }),
  features.post<{ records: { content: string }[]; total: number }, PageQuery>(
    '/member/mb-notice/queryForPage',
    ({ params }) => page(notices, params),
  ),
  features.post<MemberLevel[]>('/member/mb-level/queryForList', () => levels),
  features.post<MemberBenefit[], { ids: string[] }>('/member/mb-benefit/queryForList', ({ params }) =>
    benefits.filter(({ id }) => params.ids.includes(id)),
  ),
  features.post<{ propValue: string }>('/member/mb-task/queryTaskSettingConfig', () => ({
    propValue:
      '<p>1. 积分可在积分商城兑换商品，也可兑换为会员余额，100积分抵1元。</p><p>2. 经验值决定会员等级，永久有效。</p><p>3. 退款时，该笔消费所得积分与经验值一并扣回。</p>',
  })),
  features.post<MemberTask[], { ids: string[] }>('/member/mb-task/queryForList', ({ params, visitor }) =>
    tasks
      .filter(({ id }) => params.ids.includes(id))
      .map((task) => ({ ...task, alreadyAllComplete: isDone(visitor, task.id) })),
  ),
  features.post<null, { userId: string; taskId: string; taskType: number }>(
    '/member/mb-task/completeTask',
    ({ params, visitor }) => {
      if (params.userId !== visitor.id) refuse('会员信息有误')
      if (isDone(visitor, params.taskId)) refuse('今日任务已完成')
      complete(visitor, params.taskId)
      return null
    },
  ),

  features.post<{ records: MemberChange[]; total: number }, PageQuery>(
    '/member/mb-user/queryIntegralChangeRecordForPage',
    ({ params, visitor }) => page(recordsOf(visitor, 'integral'), params),
  ),
  features.post<{ records: MemberChange[]; total: number }, PageQuery>(
    '/member/mb-user/queryExpChangeRecordForPage',
    ({ params, visitor }) => page(recordsOf(visitor, 'exp'), params),
  ),

  features.post<MemberProfile>('/member/mb-user/queryForDetail', ({ visitor }) => ({
    ...profiles.value[visitor.id],
    nick: visitor.nick,
    phone: visitor.phone,
    sex: visitor.sex,
    birthday: visitor.birthday,
  })),
  features.post<null, MemberProfile>('/member/mb-user/update', ({ params, visitor }) => {
    if (params.phone !== visitor.phone) refuse('手机号有误')
    if (!params.nick?.trim()) refuse('昵称不能为空')
    visitor.nick = params.nick!
    if (params.sex != null) visitor.sex = Number(params.sex) as 0 | 1
    if (params.birthday) visitor.birthday = params.birthday
    profiles.value[visitor.id] = params
    const isComplete = details.every((field) => `${params[field] ?? ''}`)
    if (isComplete && !isDone(visitor, PROFILE_TASK)) complete(visitor, PROFILE_TASK)
    return null
  }),
]
