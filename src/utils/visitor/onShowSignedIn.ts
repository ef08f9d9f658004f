import { open } from '@/kit/nav'
import { onShow, useClose, useDialog } from '@/kit/page'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'

/**
 * Runs whenever the page comes to the front for a signed-in visitor. Others are asked to sign in; if they decline, the
 * page closes.
 */
export function onShowSignedIn(run: () => unknown): void {
  const store = useStore()
  const close = useClose()
  onShow(() => (store.token ? run() : $goLogin().catch(() => close())))
}

const INTRODUCTION = '/pages/member/main'

/** Tells a visitor whose account has no membership that they need one. Resolves with whether they want to know more. */
function useExplanation(reason: string) {
  const ask = useDialog()
  return () => ask({ title: '提示', content: `${reason}，您的账号还不是会员`, confirmText: '了解会员' })
}

/**
 * Runs whenever the page comes to the front for a member of the vendor. A visitor who isn't signed in is asked to sign
 * in. One whose account has no membership is told the `reason` why they need it: "签到仅对会员开放".
 */
export function useMembersOnly(reason: string, run: () => unknown): void {
  const store = useStore()
  const close = useClose()
  const explain = useExplanation(reason)
  onShow(async () => {
    if (store.mxUserInfo.memberId) return run()
    if (!store.token) return $goLogin().catch(() => close())
    await close((await explain()) ? INTRODUCTION : undefined)
  })
}

/** Like `useMembersOnly`, for a tap: resolves with whether the visitor is a member. Others get the same dialogs. */
export function useMemberCheck(reason: string): () => Promise<boolean> {
  const store = useStore()
  const explain = useExplanation(reason)
  return async () => {
    if (store.mxUserInfo.memberId) return true
    if (!store.token) void $goLogin()
    else if (await explain()) void open(INTRODUCTION)
    return false
  }
}
