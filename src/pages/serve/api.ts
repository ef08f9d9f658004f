import type { ServiceGroup } from '@/components/services'
import { $http } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'

export const fetchServices = (areaCode: string) =>
  $http.load<ServiceGroup[]>('/application-group/queryForList', { areaCode }).then(listOf<ServiceGroup>)
