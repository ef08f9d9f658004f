import type { BuiltPage } from '@/components/plexa/records'
import { picture } from '../server'
import { widget } from './widgets'

const options = (...labels: string[]) => labels.map((label, index) => ({ label, id: `${index + 1}` }))

export const questionnaire: BuiltPage = {
  id: '7201',
  title: '春茶季游客问卷',
  description: '占用您一分钟。\n您的回答会决定明年茶园开放哪几条路。',
  configure: { backgroundImage: picture('view/24-tea.jpg') },
  widgetList: [
    widget('FormRadioWidget', {
      label: '您这次和谁一起来？',
      field: 'companion',
      required: true,
      options: options('家人和孩子', '朋友', '同事', '自己'),
    }),
    widget('FormCheckboxWidget', {
      label: '哪些项目您愿意再来一次？（可多选）',
      field: 'again',
      options: options('采茶制茶', '云海日出', '竹海徒步', '温泉民宿'),
    }),
    widget('FormRateWidget', { label: '给这次旅行打个分', field: 'score', required: true }),
    widget('FormDateWidget', { label: '您打算哪天再来？', field: 'nextVisit' }),
    widget('FormInputWidget', { label: '怎么称呼您？', field: 'name' }),
    widget('FormTextareaWidget', { label: '还有什么想对我们说的？', field: 'words' }),
  ],
}
