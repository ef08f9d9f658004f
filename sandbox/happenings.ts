import type { RecommendedActivity } from '@/components/cards/records'
import type { Activity, ActivityArea, SignUp, SignUpState } from '@/pages/indexPKG/festivalActivities/api'
import { addMonths } from '@/utils/dates'
import { html } from './reading/html'
import { app, page, picture, refuse, state, type PageQuery, type Visitor } from './server'
import { areas, day, findArea, moment, type Area } from './world'

/** Events in the areas: activities with their sign-ups, and performances. */

interface Happening extends Activity {
  areaCode: string
  dataType: 1 | 2
  /** The number of places, and how many were taken before the sandbox started. */
  places?: number
  taken?: number
}

type Span = [from: string, to: string]
const days = (from: number, to: number): Span => [`${day(from)} 09:00:00`, `${day(to)} 21:00:00`]
const hours = (on: number, from: string, to: string): Span => [moment(on, `${from}:00`), moment(on, `${to}:00`)]
/** A day of next month. */
const nextMonth = (date: string): Span => {
  const on = `${addMonths(`${day().slice(0, 7)}-01`, 1).slice(0, 8)}${date}`
  return [`${on} 09:00:00`, `${on} 17:00:00`]
}

function happening(
  id: string,
  activityName: string,
  areaName: Area['name'],
  address: string,
  [startTime, endTime]: Span,
  view: string,
  more: Partial<Happening> = {},
): Happening {
  const { areaCode, fullName, latitude, longitude } = findArea(areaName)!
  const pictures = [view, 'festival', 'town'].map((one, number) => `activity/${id}-${number}-${one}.jpg`)
  return {
    id,
    activityName,
    areaCode,
    startTime,
    endTime,
    latitude,
    longitude,
    dataType: 2,
    address: `${fullName}${address}`,
    activityPlace: address.replace(/^.*(镇|街道)/, ''),
    avatar: picture(pictures[0]!),
    imgList: pictures.map(picture),
    sponsor: `${fullName}文化馆`,
    intro: '现场有讲解，雨天照常。',
    descriptionPlus: html(
      `${activityName}每年只有这几天。早到的人能看见搭台，晚走的人能分到一碗热汤。`,
      pictures[1]!,
      '# 怎么去',
      `${fullName}${address}，附近有公交站；自驾请停在路口的临时停车场。`,
    ),
    ...(more.places && { registerStatus: 1, registerEndTime: startTime }),
    ...more,
  }
}

/** Small activities in the old town. With the others, they fill more than a page. */
const inTheLanes = ['剪窗花', '熬米糖', '写春联', '扎灯笼', '磨豆腐', '编竹篮', '染方巾', '捏面人', '听评书', '学傩舞']

export const happenings = (): Happening[] => [
  happening('6001', '云隐山杜鹃花节', '云隐', '雾屏镇云隐山揽云台', days(-3, 18), 'flowers'),
  happening('6002', '松泉古镇长桌宴', '松泉', '暖水镇古镇东街戏台', days(6, 8), 'bridge', { places: 60, taken: 41 }),
  happening('6003', '鹿溪峡谷溯溪挑战赛', '鹿溪', '鸣涧镇溪口村码头', days(20, 21), 'waterfall', {
    places: 200,
    taken: 200,
  }),
  happening('6004', '禾岭开秧门', '禾岭', '稻香镇上寨村', days(-30, -28), 'terraces'),

  happening('6611', '古城灯会', '霁城', '府前街道东门城楼', days(-1, 12), 'festival', {
    places: 300,
    taken: 118,
    registerEndTime: moment(0, '18:00:00'),
  }),
  happening('6612', '放河灯', '霁城', '府前街道望川码头', hours(0, '19:30', '21:00'), 'town', {
    // A page that was put together from widgets.
    plexa: 1,
    plexaId: '7301',
  }),
  ...inTheLanes.map((name, index) =>
    happening(`${6613 + index}`, `老街手艺课：${name}`, '霁城', '府前街道染坊巷', hours(0, '14:00', '16:00'), 'bridge'),
  ),
  // An incomplete record, as some counties send it.
  {
    id: '6630',
    activityName: '社区电影',
    areaCode: findArea('霁城')!.areaCode,
    dataType: 2,
    startTime: moment(0, '20:00:00'),
    endTime: null,
    avatar: null,
    imgList: null,
  },
  happening('6631', '江岸民歌会', '霁城', '府前街道江心洲', nextMonth('12'), 'lake', { places: 50, taken: 12 }),
  happening('6632', '城墙夜跑', '霁城', '府前街道南门', nextMonth('20'), 'temple', { places: 80, taken: 80 }),

  ...(
    [
      ['6651', '望川楼夜戏', hours(0, '19:30', '21:00'), 'town'],
      ['6652', '傩面大戏', days(-2, 5), 'festival'],
      ['6653', '竹琴与江水', hours(3, '14:00', '15:30'), 'bamboo'],
      ['6654', '老街皮影', days(10, 24), 'bridge'],
    ] as const
  ).map(([id, name, span, view]) =>
    happening(id, name, '霁城', '府前街道古城大戏台', [...span], view, { dataType: 1 }),
  ),
]

const find = (id: string) => happenings().find((one) => one.id === `${id}`)
const chosen = <T extends { id: string }>(list: T[], ids?: string[]) =>
  list.filter(({ id }) => !ids || ids.some((one) => `${one}` === id))

/* ---------- sign-ups ---------- */

interface StoredSignUp extends SignUp {
  id: string
  visitorId: string
  name: string
  phone: string
  people: number
}

/** The first visitor's earlier sign-ups, one in each state of the review. */
const before = (): StoredSignUp[] =>
  ['6002', '6001', '6003', '6004'].map((activityId, auditStatus) => ({
    id: `${6700 + auditStatus}`,
    activityId,
    activityName: find(activityId)!.activityName!,
    auditStatus,
    visitorId: '1001',
    name: '林小满',
    phone: '13800001001',
    people: 2,
    createTime: moment(-auditStatus * 9 - 1, '20:15:00'),
  }))
const signUps = state('activitySignUps', before)

const ownSignUp = (visitor: Visitor | undefined, activityId: string) =>
  signUps.value.find((one) => one.visitorId === visitor?.id && one.activityId === `${activityId}`)

function places({ id, places: registerNum = 0, taken = 0 }: Happening) {
  const since = signUps.value.filter((one) => one.activityId === id && Number(one.id) > 6703)
  return { registerNum, registeredNum: taken + since.reduce((sum, { people }) => sum + people, 0) }
}

interface ActivityQuery extends PageQuery {
  dataType: number
  activityName?: string
  areaCode?: string
  activityTime?: string
}

/** Whether an activity takes place in the month that begins at `activityTime`, at least in part. */
function inMonth({ startTime, endTime }: Happening, activityTime: string) {
  const next = addMonths(activityTime.slice(0, 10), 1)
  return startTime! < next && (endTime ?? startTime!) >= activityTime
}

export default [
  app.post<RecommendedActivity[], { ids?: string[] }>('/activity/queryForList', ({ params }) => {
    const [now, today] = [moment(), day()]
    return chosen(happenings(), params.ids).map((one) => ({
      ...one,
      status: one.startTime! > now ? 0 : (one.endTime ?? today) < today ? 2 : 1,
    }))
  }),
  app.post<ActivityArea[]>('/activity/queryAreaCodeList', () => {
    const codes = happenings().flatMap(({ dataType, areaCode }) => (dataType === 2 ? areaCode : []))
    return areas
      .filter(({ areaCode }) => codes.includes(areaCode))
      .map(({ fullName, areaCode }) => ({ areaName: fullName, areaCode }))
  }),
  app.post<{ records: RecommendedActivity[]; total: number }, ActivityQuery>('/activity/queryPage', ({ params }) => {
    const { dataType, areaCode, activityTime, activityName = '' } = params
    const found = happenings().filter(
      (one) =>
        one.dataType === Number(dataType) &&
        one.activityName!.includes(activityName) &&
        (!areaCode || one.areaCode === areaCode) &&
        (!activityTime || inMonth(one, activityTime)),
    )
    return page(found, params)
  }),
  app.post<Activity | null, { id: string }>('/activity/queryForDetail', ({ params }) => find(params.id) ?? null),

  app.get<SignUpState, { id: string }>('/activityRegister/clickFloat/:id', ({ params, guest }) => ({
    ...places(find(params.id) ?? refuse('活动不存在')),
    id: ownSignUp(guest, params.id)?.id,
  })),
  app.post<{ records: SignUp[]; total: number }, PageQuery>(
    '/activityRegister/getRegisterPage',
    ({ params, visitor }) =>
      page(
        signUps.value.filter(({ visitorId }) => visitorId === visitor.id),
        { descs: ['createTime'], ...params },
      ),
  ),

  // For the sign-up form, which is a web page outside the app.
  app.post<{ activityName?: string; register?: StoredSignUp }, { activityId: string }>(
    '/activityRegister/queryForForm',
    ({ params: { activityId }, visitor }) => ({
      activityName: (find(activityId) ?? refuse('活动不存在')).activityName,
      register: ownSignUp(visitor, activityId),
    }),
  ),
  app.post<null, { activityId: string; name: string; phone: string; people: string }>(
    '/activityRegister/create',
    ({ params: { activityId, name, phone, people }, visitor }) => {
      const activity = find(activityId) ?? refuse('活动不存在')
      const { registerNum, registeredNum } = places(activity)
      if (ownSignUp(visitor, activityId)) refuse('您已经报过名了')
      if (registeredNum + Number(people) > registerNum) refuse('剩余名额不足')
      signUps.value.push({
        id: `${6704 + signUps.value.length}`,
        activityId: activity.id,
        activityName: activity.activityName!,
        visitorId: visitor.id,
        name,
        phone,
        people: Number(people),
        createTime: moment(),
        auditStatus: 0,
      })
      return null
    },
  ),
]
