import { onShow, useClose, useDialog } from '@/kit/page'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'

/** Runs whenever the page comes to the front for a visitor. Who isn't signed in is asked to, and goes back on a no. */
export function useVisitorShow(run: () => unknown): void {
  const store = useStore()
  const close = useClose()
  onShow(() => (store.token ? run() : $goLogin().catch(() => close())))
}

/**
 * Runs whenever the page comes to the front for a member of the vendor. Who isn't signed in is asked to, and who has an
 * account without a membership reads why that isn't enough: "签到仅对会员开放".
 */
export function useMembersOnly(reason: string, run: () => unknown): void {
  const store = useStore()
  const close = useClose()
  const ask = useDialog()
  onShow(async () => {
    if (store.mxUserInfo.memberId) return run()
    if (!store.token) return $goLogin().catch(() => close())
    const agreed = await ask({
      title: '提示',
      content: `${reason}，您的账号还不是会员`,
      confirmText: '了解会员',
    })
    await close(agreed ? '/pages/member/main' : undefined)
  })
}
