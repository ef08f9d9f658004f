import { $http } from './http'
import { listOf } from './oddAnswers'

/** An entry of the lists that the operator keeps for its forms, such as the kinds of business. */
export interface DictionaryEntry {
  dataName: string
  dataValue: string
}

/** The entries of a list, by its code. Some are kept by another service than the app's own: then name its address. */
export const fetchDictionary = (dictCode: string, service = ''): Promise<DictionaryEntry[]> =>
  $http.get<DictionaryEntry[]>(`${service}/getDataListByCode?dictCode=${dictCode}`).then(({ data }) => listOf(data))
