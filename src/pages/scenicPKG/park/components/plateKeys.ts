export interface PlateKey {
  key: string
  disabled: boolean
}

/** Opens the list of the special last characters. */
export const SPECIAL_KEY = '字'
export const specials = ['学', '挂', '警']

const provinces = [...'京津沪渝晋蒙吉黑苏浙皖闽赣鲁豫鄂湘粤桂琼川云藏青宁新港澳台甘辽冀贵陕']
const letters = [...'QWERTYUIOPASDFGHJKLZXCVBNM']
const digits = [...'0123456789']

/** The keys for a box. Plates don't contain I, and O only as the letter of the issuing office. */
export function keysOf(box: number, limitProvince = '', limitCity = ''): PlateKey[] {
  if (box === 0) return provinces.map((key) => ({ key, disabled: !!limitProvince && !limitProvince.includes(key) }))
  if (box === 1) {
    const isOffice = (key: string) => key !== 'I' && (!limitCity || limitCity.includes(key))
    return [...digits, ...letters].map((key) => ({ key, disabled: digits.includes(key) || !isOffice(key) }))
  }
  const keys = [...digits, ...letters].map((key) => ({ key, disabled: key === 'I' || key === 'O' }))
  if (box === 6)
    keys.splice(
      keys.findIndex(({ key }) => key === 'Z'),
      0,
      { key: SPECIAL_KEY, disabled: false },
    )
  return keys
}
