import type { DictionaryEntry } from '@/utils/dictionary'
import { app, refuse } from './server'

/** The lists that the operator keeps for its forms, by their codes. */
const dictionaries: Record<string, string[]> = {
  manage_type: ['酒店民宿', '餐饮美食', '景区景点', '旅行社', '土特产品', '文创礼品', '租车包车', '休闲娱乐'],
}

const entries = (names: string[]): DictionaryEntry[] =>
  names.map((dataName, index) => ({ dataName, dataValue: `${index + 1}` }))

export default [
  app.get<DictionaryEntry[], { dictCode: string }>('/getDataListByCode', ({ params }) =>
    entries(dictionaries[params.dictCode] ?? refuse('字典不存在')),
  ),
]
