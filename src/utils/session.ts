import { setStorage } from '@/kit/storage'
import { useStore } from '@/store'
import type { MxUserInfo, UserInfo } from '@/store'

/** Begins the session of the visitor with whose record a sign-in was answered. `logout` of the store ends it. */
export function beginSession(user: UserInfo): void {
  const store = useStore()
  // Somebody else may have been signed in until now.
  store.forgetVisitor()
  setStorage('openid', user.openId ?? '')
  store.setUserInfo(user)
  store.setMxUserInfo(readMember(user.mxResult))
  // Last: whoever waits for it finds the rest in its place.
  store.setToken(user.token)
}

/** The vendor's member record in its whole answer. Nothing for visitors who aren't members. */
function readMember(mxResult: string | null | undefined): Partial<MxUserInfo> {
  try {
    return (JSON.parse(mxResult || '{}') as { retVal?: MxUserInfo | null } | null)?.retVal ?? {}
  } catch {
    return {}
  }
}
