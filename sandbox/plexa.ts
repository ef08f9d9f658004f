import type { Frame } from '@/components/plexa/api'
import type { BuiltPage } from '@/components/plexa/records'
import type { Answers } from '@/pages/plexa/api'
import { exchangePage } from './plexa/exchangePage'
import { frames } from './plexa/frames'
import { lanternPage } from './plexa/lanternPage'
import { questionnaire } from './plexa/questionnaire'
import { teaPage } from './plexa/teaPage'
import { text, widget } from './plexa/widgets'
import { app, picture, refuse, state, web } from './server'

/** Short lists of widgets for the detail pages of records with `plexa` and `plexaId`. */
const blocks: BuiltPage[] = [
  {
    id: '7301',
    title: '出发前看一眼',
    widgetList: [
      text('出发前看一眼', 17, '#23283a', true, 'left'),
      text('山上比山下低八度左右，雨天石阶滑。带一件外套，穿防滑的鞋。', 14, '#5c6275', false, 'left'),
      widget('ImgWidget', {
        url: picture('banner/7-ropeway.jpg'),
        radius: 8,
        route: { type: 'plexa_wechat', sourceId: '7101' },
      }),
    ],
  },
  {
    id: '7302',
    title: '附近好住处',
    widgetList: [
      text('附近好住处', 17, '#23283a', true, 'left'),
      widget('ContentListWidget', { content: { type: 'hotel_text', ids: ['2001', '2008'] } }),
    ],
  },
]

const records: Record<string, BuiltPage[]> = {
  wechat: [teaPage, lanternPage, exchangePage],
  questionnaire: [questionnaire],
  widget: blocks,
}

const answers = state<{ questionnaireId: string; data: Answers }[]>('questionnaireAnswers', () => [])

/** The pages that the operator has composed in the editor, and the submitted questionnaires. */
export default [
  app.post<BuiltPage | null, { id: string; type: string }>('/plexa/queryForDetail', ({ params }) => {
    const found = records[params.type]?.find(({ id }) => id === `${params.id}`)
    return found ?? (params.type === 'widget' ? null : refuse('页面不存在或已下线'))
  }),

  app.post<null, { questionnaireId: string; data: Answers }>('/questionnaireData/create', ({ params }) => {
    if (params.questionnaireId !== questionnaire.id) refuse('问卷已结束')
    answers.value.push({ questionnaireId: params.questionnaireId, data: params.data })
    return null
  }),
  /** For tests: the submitted questionnaires. */
  web.get<Answers[]>('sandbox/questionnaireAnswers', () => answers.value.map(({ data }) => data)),

  web.post<{ configuration: Frame }, { id: string }>('frame/articleCard/getDetailById', ({ params }) => ({
    configuration: frames[params.id] ?? refuse('边框不存在'),
  })),
]
