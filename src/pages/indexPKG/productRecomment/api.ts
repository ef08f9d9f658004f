import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** A label under which the operator recommends products of an area. */
export interface BizLabel {
  id: string
  name: string
}

export const fetchLabels = (areaCode?: string) =>
  $http.load<BizLabel[]>('/bizLabel/queryForBizLabels', { status: 1, areaCode }).then(listOf<BizLabel>)
