import { $http } from '../requests/http'
import { listOf } from '../requests/oddAnswers'

/** An entry of the lists that the operator keeps for its forms, such as the kinds of business. */
export interface DictionaryEntry {
  dataName: string
  dataValue: string
}

/** Loads the entries of a list by its code. Some lists belong to another service than the app's own: pass its URL. */
export const fetchDictionary = (dictCode: string, service = ''): Promise<DictionaryEntry[]> =>
  $http.get<DictionaryEntry[]>(`${service}/getDataListByCode?dictCode=${dictCode}`).then(({ data }) => listOf(data))
