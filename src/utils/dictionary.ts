import { $http } from './http'
import { listOf } from './oddAnswers'

/** An entry of the lists that the operator keeps for its forms, such as the kinds of business. */
export interface DictionaryEntry {
  dataName: string
  dataValue: string
}

/** The entries of a list, by its code. */
export const fetchDictionary = (dictCode: string): Promise<DictionaryEntry[]> =>
  $http.get<DictionaryEntry[]>(`/getDataListByCode?dictCode=${dictCode}`).then(({ data }) => listOf(data))
