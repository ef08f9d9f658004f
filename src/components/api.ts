import { $http } from '@/utils/http'

/** What the shared components ask the back end. */

/** Where a scenic area's mall is, for `routeDrop`. Nothing where the area has only its own shop page. */
export const fetchScenicMall = (id: string) =>
  $http
    .post<{ type: string; sourceId: string } | null>('/scenic/queryH5MallByScenicId', { id })
    .then(({ data }) => data)
