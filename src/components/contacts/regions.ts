import { settings } from '@/settings'
import { $http, requestJson } from '@/utils/requests/http'

/** A province, city or district of the back end's tree. */
export interface RegionNode {
  data?: { code?: string; name?: string }
  child?: RegionNode[]
}

/** The country's regions, `level` deep. */
export const fetchRegions = (level: number): Promise<RegionNode[]> =>
  $http.load<RegionNode[]>('/position/getDictAreaTree', { code: '000000000000', level })

/** The names of a region's children by code, under the region's own code; "100000" is the country. */
export type Districts = Record<string, Record<string, string>>

export const fetchDistricts = (): Promise<Districts> => requestJson<Districts>('GET', settings.VENDOR_DISTRICTS)
