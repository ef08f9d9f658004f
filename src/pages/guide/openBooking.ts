import { open } from '@/kit/nav'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'

/** Opens the booking of a guide, for visitors who are signed in. */
export function openBooking(id: string, isBookable = true): void {
  if (!useStore().token) void $goLogin()
  else if (isBookable) void open('/pages/guide/place-order', { id })
}
