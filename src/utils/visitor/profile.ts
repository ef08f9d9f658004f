import { useClose } from '@/kit/page'
import { sleep } from '@/kit/turns'
import { showToast, whileLoading } from '@/kit/ui'
import type { ToastOptions } from '@/kit/ui'
import { settings } from '@/settings'
import { useStore } from '@/store'
import type { UserInfo } from '@/store'
import { useSubmit } from '@/utils/forms/useSubmit'
import { $http, RequestFailure } from '@/utils/requests/http'
import { tellFailure } from '@/utils/requests/tellFailure'

/** A visitor's public profile, and how it is changed. */

/** Shown if there is no introduction. */
export const NO_PROFILE = '快做个介绍吧~'

/** The first birthday that visitors can choose. A later one would replace the birthdays of the oldest. */
export const FIRST_BIRTHDAY = new Date(1900, 0, 1)

type Profile = Pick<UserInfo, 'avatar' | 'nick' | 'sex' | 'displaySexLabel' | 'birthday' | 'profile'>

const path = (name: string) => `${settings.MEMBERS}/merchant/auth/${name}`

export const sendAccount = (account: { id: string } & Partial<Pick<Profile, 'avatar' | 'nick'>>) =>
  $http.ask(path('updateUserInfo'), account)
export const sendPublicData = (data: Partial<Omit<Profile, 'avatar' | 'nick'>>) =>
  $http.ask(path('updateUserPublicData'), data)

interface Saving {
  send: () => Promise<unknown>
  /** The changes to the session's record after a success. */
  changes: Partial<Profile>
  message: string
  toast?: ToastOptions
  /** Closes the page this many ms after a success. Otherwise it stays open. */
  closeAfter?: number
}

/** Saves a part of the profile. If that fails, the page stays open with all that was typed. */
export function useProfileSaving() {
  const store = useStore()
  const close = useClose()
  const { sending, submit } = useSubmit()

  const save = ({ send, changes, message, toast, closeAfter }: Saving) =>
    submit(async () => {
      try {
        await whileLoading(send(), '保存中', { mask: true })
      } catch (error) {
        if (error instanceof RequestFailure) showToast('网络错误')
        else tellFailure(error, '保存失败，请重试')
        return
      }
      store.updateUserInfo(changes)
      showToast(message, toast)
      if (closeAfter === undefined) return
      await sleep(closeAfter)
      await close()
    })

  return { sending, save }
}
