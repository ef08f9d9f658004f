import type {
  AnswerSheet,
  Organisation,
  Question,
  Questionnaire,
  Submitted,
  TravelAgency,
} from '@/pages/questionnairePKG/api'
import { listOf } from '@/utils/requests/oddAnswers'
import { app, features, refuse, state, web } from './server'
import { moment } from './world'

const choice = (itemTitle: string, options: string, more: Partial<Question> = {}): Question => ({
  itemTitle,
  itemType: 1,
  fillFlag: 1,
  optionList: options.split(' ').map((optionName, index) => ({ optionName, optionVal: 'ABCDEFGH'[index]! })),
  ...more,
})
const several = { multipleFlag: 1, fillFlag: 0 } as const
const text = (itemTitle: string, fillFlag: 0 | 1 = 0): Question => ({ itemTitle, itemType: 2, fillFlag })

/** Questions about the visit, which most questionnaires have. */
const aboutVisit = [
  choice('您这次和谁一起来霁川？', '家人和孩子 朋友 同事 自己'),
  choice('您去了哪些地方？', '云隐山 霁川古城 禾岭梯田 松泉古镇 其他', { multipleFlag: 1 }),
  choice('您从哪里知道霁川的？', '朋友推荐 短视频 旅行社 路过', several),
  text('最难忘的是什么？', 1),
  text('哪里还能做得更好？'),
]

const open = { status: 0, questionnaireStatus: 1 }
const questionnaires: Record<string, Questionnaire> = {
  9701: { ...open, questionnaireName: '霁川游客满意度调查', itemList: aboutVisit },
  9702: {
    ...open,
    questionnaireName: '职工疗休养活动登记',
    orgFillFlag: 1,
    travelAgencyFillFlag: 1,
    timeFillFlag: 1,
    itemList: [
      text('有什么需要我们准备的？'),
      choice('参加人数', '10人以下 10至30人 30人以上'),
      choice('想安排哪些活动？', '采茶制茶 竹海徒步 温泉 古城夜游', { multipleFlag: 1 }),
      text('带队人怎么称呼？', 1),
    ],
  },
  9703: { questionnaireName: '古城夜市意见征集', questionnaireStatus: -1, itemList: aboutVisit },
  9704: { questionnaireName: '秋日梯田摄影问卷', questionnaireStatus: 2, itemList: aboutVisit },
  9705: { questionnaireName: '冰雪季需求调查', questionnaireStatus: 0, itemList: aboutVisit },
  9706: { ...open, questionnaireName: '还没有题目的问卷', itemList: null },
  // A malformed record, as an import may leave it: a `null`, a question without options, a number as a string.
  9707: {
    ...open,
    questionnaireName: '停车体验小调查',
    itemList: [null, { itemTitle: '您停了多久？', itemType: '1', optionList: null }, text('说说您的感受')],
  } as unknown as Questionnaire,
}

interface Sheet extends Submitted {
  visitor: string
  sheet: AnswerSheet
}

/** The submitted questionnaires, the newest first. 9704 ended after this visitor had submitted it. */
const sheets = state<Sheet[]>('questionnaireSheets', () => [
  {
    visitor: '1001',
    questionnaireId: '9704',
    questionnaireName: questionnaires[9704]!.questionnaireName,
    submitTime: moment(-40, '19:12:36'),
    sheet: {
      questionnaireId: '9704',
      orgId: '',
      travelAgencyId: '',
      eventStartTime: '',
      eventEndTime: '',
      itemList: aboutVisit.map((question, index) => ({
        ...question,
        answerVal: ['A', 'A,C', '', '日出时梯田里的云。\n等了两个早晨，值得。', ''][index],
      })),
    },
  },
])

const organisations: Organisation[] = [
  {
    orgId: '501',
    title: '霁川市总工会',
    children: [
      { orgId: '5011', title: '机关工会' },
      { orgId: '5012', title: '教育工会' },
      { orgId: '5013', title: '卫生工会' },
    ],
  },
  { orgId: '502', title: '云隐茶业集团', children: [{ orgId: '5021', title: '采摘一队' }] },
  { orgId: '503', title: '霁川市第一中学', children: [] },
  { orgId: '504', title: '松泉供电所', children: null },
]

const orgIds = organisations.flatMap(({ orgId, children }) => [orgId, ...listOf(children).map((part) => part.orgId)])

const agencies: TravelAgency[] = ['霁川国际旅行社', '云隐山假期旅行社', '松泉之旅', '古城青年旅行社'].map(
  (name, index) => ({ id: `${601 + index}`, name }),
)

const find = (id: string) => questionnaires[id] ?? refuse('问卷不存在')
const findSheet = (visitor: string, id: string) =>
  sheets.value.find((one) => one.visitor === visitor && one.questionnaireId === `${id}`)?.sheet

function check(asked: Questionnaire, sheet: AnswerSheet): void {
  if (asked.questionnaireStatus !== 1) refuse('问卷已结束')
  if (asked.orgFillFlag && !orgIds.includes(sheet.orgId)) refuse('请选择单位')
  if (asked.travelAgencyFillFlag && !agencies.some(({ id }) => id === sheet.travelAgencyId)) refuse('请选择旅行社')
  if (asked.timeFillFlag && !(sheet.eventStartTime && sheet.eventStartTime < sheet.eventEndTime)) refuse('活动时间有误')
  if (sheet.itemList.some(({ fillFlag, answerVal }) => fillFlag === 1 && !answerVal)) refuse('请完成必填项')
}

/** The operator's questionnaires for visitors. */
export default [
  features.post<Questionnaire, { questionnaireId: string }>(
    '/questionnaire-user/userQuestionnaireDetail',
    ({ params, visitor }) => {
      const sheet = findSheet(visitor.id, params.questionnaireId)
      const questionnaire = find(params.questionnaireId)
      return sheet ? { ...questionnaire, status: 1, itemList: sheet.itemList } : questionnaire
    },
  ),
  features.post<null, { questionnaireId: string }>('/questionnaire-user/answerQuestionnaire', ({ params, visitor }) => {
    if (!findSheet(visitor.id, params.questionnaireId)) find(params.questionnaireId)
    return null
  }),
  features.post<null, AnswerSheet>('/questionnaire-user/submitQuestionnaire', ({ params, visitor }) => {
    const questionnaire = find(params.questionnaireId)
    if (findSheet(visitor.id, params.questionnaireId)) refuse('您已提交过该问卷')
    check(questionnaire, params)
    const { questionnaireId } = params
    const { questionnaireName } = questionnaire
    sheets.value.unshift({
      visitor: visitor.id,
      questionnaireId,
      questionnaireName,
      submitTime: moment(),
      sheet: params,
    })
    return null
  }),
  features.post<Submitted[]>('/questionnaire-user/userQuestionnaireList', ({ visitor }) =>
    sheets.value
      .filter((one) => one.visitor === visitor.id)
      .map(({ questionnaireId, questionnaireName, submitTime }) => ({
        questionnaireId,
        questionnaireName,
        submitTime,
      })),
  ),

  app.post<Organisation[], { orgName: string }>('/questionnaire-org/treeListForSelect', ({ params }) =>
    organisations.filter(({ title, children }) =>
      [title, ...listOf(children).map((part) => part.title)].some((name) => name.includes(params.orgName)),
    ),
  ),
  app.post<TravelAgency[], { name: string }>('/questionnaire-travel-agency/queryForList', ({ params }) =>
    agencies.filter(({ name }) => name.includes(params.name)),
  ),

  /** For tests: the submitted questionnaires, the newest first. */
  web.get<AnswerSheet[]>('sandbox/questionnaireSheets', () => sheets.value.map(({ sheet }) => sheet)),
]
