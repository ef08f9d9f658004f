import type { VendorCode } from '@/pages/hotelPKG/brands'
import { features } from './server'

/** The brands that the hotel search filters by. */
export const hotelBrands: VendorCode[] = [
  { code: 'LANYUN', descript: '揽云' },
  { code: 'WANGCHUAN', descript: '望川' },
  { code: 'SONGJIAN', descript: '松间堂' },
  { code: 'LUMING', descript: '鹿鸣' },
  { code: 'TINGZHU', descript: '听竹轩' },
  { code: 'YUETING', descript: '月汀湖畔度假' },
  { code: 'OTHER', descript: '其他' },
]

export default [features.post<VendorCode[]>('/marlixDictInfo/queryForList', () => hotelBrands)]
