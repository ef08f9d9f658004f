import type { DictionaryEntry } from '@/utils/forms/dictionary'
import { app, features, refuse } from './server'

/** The lists that the operator keeps for its forms, by their codes. */
const dictionaries: Record<string, string[]> = {
  manage_type: ['酒店民宿', '餐饮美食', '景区景点', '旅行社', '土特产品', '文创礼品', '租车包车', '休闲娱乐'],
  guide_age: ['60后', '70后', '80后', '90后', '00后'],
}

/** The lists of the feature services. */
const memberDictionaries: Record<string, string[]> = {
  education: ['初中及以下', '高中', '大专', '本科', '硕士及以上'],
  annual_income: ['5万以下', '5万-10万', '10万-20万', '20万-50万', '50万以上'],
}

const entries = (names: string[]): DictionaryEntry[] =>
  names.map((dataName, index) => ({ dataName, dataValue: `${index + 1}` }))

export default [
  features.get<DictionaryEntry[], { dictCode: string }>('/sys/getDataListByCode', ({ params }) =>
    entries(memberDictionaries[params.dictCode] ?? refuse('字典不存在')),
  ),
  app.get<DictionaryEntry[], { dictCode: string }>('/getDataListByCode', ({ params }) =>
    entries(dictionaries[params.dictCode] ?? refuse('字典不存在')),
  ),
]
