import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** An entry of the vendor's lists of codes. */
export interface VendorCode {
  code: string
  descript: string
}

export interface HotelBrand {
  id: string
  name: string
}

export const fetchBrands = (): Promise<HotelBrand[]> =>
  $http
    .ask<VendorCode[]>(`${settings.TQV_API}/marlixDictInfo/queryForList`)
    .then((entries) => listOf(entries).map(({ code, descript }) => ({ id: code, name: descript })))
