import type { Complaint, NewComplaint } from '@/pages/servicePKG/complaints'
import { app, page, picture, refuse, state, web, type PageQuery } from './server'
import { day, minutes, moment, scenicAreas } from './world'

/** The visitors' complaints, and how the operator handles them. */

const grievances = [
  ['松泉古镇', '停车场收费员', '收费牌写着每天十元，离开时却要二十元，也没有给票据。'],
  ['霁川古城', '古城北门小吃店', '菜单上没有价格，结账时一碗米粉收了四十八元。'],
  ['云隐山', '索道排队区', '有人带着旅行团插队，工作人员看见了也没有劝阻，带着孩子足足多等了一个小时。'],
  ['月汀湖', '环湖观光车', '司机开得太快，老人没有坐稳就启动了。'],
  ['霁川古城', '客栈前台', '预订的是江景房，到店后被换到背街的房间，也不肯退差价。'],
] as const

const filed = (number: number, status: 1 | 2 | 3): Complaint => {
  const [area, complaintType, complaintContent] = grievances[number % grievances.length]!
  const place = scenicAreas.find(({ name }) => name === area)!
  const ago = number * 3 + 1
  return {
    id: `${7700 + number}`,
    status,
    complaintType,
    complaintContent,
    complaintTime: moment(-ago, '15:12:40'),
    happenLocation: place.name,
    latitude: place.latitude,
    longitude: place.longitude,
    userName: '林疏桐',
    phone: '13800001001',
    image: number % 3 ? [] : [picture(`scenery/${number}-town.jpg`), picture(`scenery/${number}-bridge.jpg`)],
    otherInfo: JSON.stringify({ dataType: 0, data: {} }),
    ...(status > 1 && {
      operateTime: moment(1 - ago, '10:05:00'),
      operateContent: '您好，我们已核实情况，并约谈了相关人员。感谢您的监督。',
    }),
    ...(status > 2 && { evaluateTime: moment(2 - ago, '20:30:00'), evaluateLevel: (number % 5) + 1 }),
  }
}

/** By visitor, the newest first. */
const complaints = state<Record<string, Complaint[]>>('complaints', () => ({
  1001: [
    filed(0, 1),
    filed(1, 2),
    filed(2, 3),
    // Taken down by phone, with half of the fields missing.
    { ...filed(3, 2), happenLocation: '', image: null, otherInfo: null },
    ...Array.from({ length: 19 }, (_, index) => filed(index + 4, 3)),
  ],
  // This visitor has reached today's limit for complaints.
  1003: Array.from({ length: 5 }, (_, index) => ({ ...filed(40 + index, 1), complaintTime: minutes(-index) })),
}))

const MAX_PER_DAY = 5
const hasFiledEnough = (id: string) =>
  (complaints.value[id] ?? []).filter(({ complaintTime }) => complaintTime.startsWith(day())).length >= MAX_PER_DAY

const findComplaint = (visitorId: string, id: string) =>
  complaints.value[visitorId]?.find((one) => one.id === `${id}`) ?? refuse('投诉记录不存在')

export default [
  app.post<never>('/complaint/isComplaintForbidden', ({ guest }) => {
    const data = Boolean(guest && hasFiledEnough(guest.id))
    const message = data ? `每天最多提交${MAX_PER_DAY}次投诉，请明天再来` : ''
    return Response.json({ errorCode: '00000', message, data })
  }),
  app.post<null, NewComplaint>('/complaint/create', ({ params, visitor }) => {
    const { happenLocation, complaintType, complaintContent, userName, phone } = params
    if (![happenLocation, complaintType, complaintContent, userName, phone].every((text) => text?.trim())) {
      refuse('请将投诉信息填写完整')
    }
    const mine = complaints.value[visitor.id] ?? []
    const complaint: Complaint = { ...params, id: `${Date.now()}`, status: 1, complaintTime: moment() }
    complaints.value[visitor.id] = [complaint, ...mine]
    return null
  }),
  app.post<{ records: Complaint[]; total: number }, PageQuery>('/complaint/queryForPage', ({ params, visitor }) =>
    page(complaints.value[visitor.id] ?? [], params),
  ),
  app.post<Complaint, { id: string }>('/complaint/queryForDetail', ({ params, visitor }) =>
    findComplaint(visitor.id, params.id),
  ),
  app.post<null, { id: string; evaluateLevel: number }>('/complaint/evaluate', ({ params, visitor }) => {
    const complaint = findComplaint(visitor.id, params.id)
    if (complaint.status !== 2) refuse('该投诉当前不能评价')
    if (![1, 2, 3, 4, 5].includes(params.evaluateLevel)) refuse('请选择满意度')
    Object.assign(complaint, { status: 3, evaluateTime: moment(), evaluateLevel: params.evaluateLevel })
    return null
  }),

  /** For tests: the operator has handled the newest complaint of a visitor. */
  web.post<null, { visitorId: string; operateContent: string }>('sandbox/complaint', ({ params }) => {
    const [newest] = complaints.value[params.visitorId] ?? []
    Object.assign(newest ?? refuse('没有投诉'), {
      status: 2,
      operateTime: moment(),
      operateContent: params.operateContent,
    })
    return null
  }),
]
