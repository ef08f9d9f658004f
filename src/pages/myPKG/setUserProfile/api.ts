import { settings } from '@/settings'
import type { UserInfo } from '@/store'
import { $http } from '@/utils/requests/http'

/** The page shows a message itself if this fails. */
export const updateProfile = (profile: Pick<UserInfo, 'id' | 'avatar' | 'nick'>) =>
  $http.ask(`${settings.MEMBERS}/merchant/auth/updateUserInfo`, profile, { custom: { hideToast: true } })
