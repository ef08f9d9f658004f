import { getStorage } from '@/kit/storage'
import { setPhoneStorage } from '@/utils/visitor/visitorStorage'

/** The day, by the phone's clock, on which the visitor last closed the opening screen. */
const KEY = 'openingPageDate'

function today(): string {
  const date = new Date()
  const twoDigits = (value: number) => String(value).padStart(2, '0')
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

/** The opening screen is shown when the home tab first appears on a day. */
export const isOpeningDue = () => getStorage(KEY) !== today()
export const rememberOpening = () => setPhoneStorage(KEY, today())
