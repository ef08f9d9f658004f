import type { ServiceGroup } from '@/components/layout/services'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

export const fetchServices = (areaCode: string) =>
  $http.load<ServiceGroup[]>('/application-group/queryForList', { areaCode }).then(listOf<ServiceGroup>)
