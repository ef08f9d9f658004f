import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'

/** An offer inside a scenic area that isn't included in its tickets. */
export interface PlayProjectDetail {
  name: string
  /** Shown as it is. */
  createTime?: string | null
  /** HTML. */
  description?: string | null
}

export const fetchProject = (id: string) =>
  $http.ask<PlayProjectDetail>(`${settings.TQV_API}/scenic/secondSale/queryForDetail`, { id })
