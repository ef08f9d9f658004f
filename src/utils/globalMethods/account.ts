import { getPages, open } from '@/kit/nav'
import { showDialog } from '@/kit/ui'
import { useStore } from '@/store'
import { $getPage } from './pages'

declare module '@/kit/nav' {
  interface PageMembers {
    /** A sign-in prompt is open on this page. */
    _goLoginShow: boolean
  }
}

/**
 * Asks the visitor to sign in, and opens the sign-in page if they agree. After the sign-in that page returns to this
 * one, or opens the `redirect` route with its query. Resolves when the visitor agrees and rejects when they don't.
 * If they sign in in another tab, the prompt closes, and the promise resolves.
 * Prompts once per page: while a prompt or the sign-in page is open, the promise never settles.
 */
export function $goLogin(redirect = ''): Promise<void> {
  const store = useStore()
  // Some are asked to sign in again, such as visitors who have just become members.
  const wasSignedIn = Boolean(store.token)
  const hasSignedIn = () => !wasSignedIn && Boolean(store.token)
  return prompt({ title: '请先登录', content: '请点击确定跳转登录页面' }, '/pages/login/main', redirect, hasSignedIn)
}

/** Like `$goLogin`, for the session of the staff. */
export function $checkGoLogin(redirect = ''): Promise<void> {
  const store = useStore()
  const texts = { title: '登录提示', content: '核销功能需要登录系统账号才能使用' }
  return prompt(texts, '/pages/checkedPKG/login/main', redirect, () => Boolean(store.checkToken))
}

function prompt(
  texts: { title: string; content: string },
  route: string,
  redirect: string,
  hasSignedIn: () => boolean,
): Promise<void> {
  // The sign-in page, or a text opened from it, is in front: the caller's response has come late.
  const isAsking = getPages()
    .slice(-2)
    .some((open) => `/${open.route}` === route)
  const page = $getPage()
  if (!page || page._goLoginShow || isAsking) return new Promise(() => {})
  page._goLoginShow = true
  const answer = showDialog({ ...texts, isObsolete: hasSignedIn }).then((agreed) => {
    page._goLoginShow = false
    // The visitor has signed in in another tab.
    if (hasSignedIn()) return
    if (!agreed) throw undefined
    void open(route, redirect ? { redirect } : {})
  })
  // Most callers ignore the outcome.
  answer.catch(() => {})
  return answer
}
