import { ref } from 'vue'
import type { Ref } from 'vue'
import { open } from '@/kit/nav'
import { useWhileLoading } from '@/kit/page'
import { sleep } from '@/kit/turns'
import { showToast } from '@/kit/ui'
import { useSubmit } from '@/utils/forms/useSubmit'
import { appShare } from '@/utils/links/share'
import { recoverIfLost, reloadIfFailed } from '@/utils/requests/lostAnswers'
import type { PlatformMember } from '../platformMember'
import { completeTask, fetchTasks } from './api'
import type { MemberTask } from './api'

const [PROFILE, SIGN_IN, SHOPPING, SHARE] = [1, 2, 3, 4]

const isCounted = async (member: PlatformMember, { id }: MemberTask): Promise<true | undefined> =>
  (await fetchTasks(member)).some((task) => task.id === id && task.alreadyAllComplete) || undefined

/**
 * The actions of the task buttons. Points and experience are credited a moment after a task is completed; then `reload`
 * runs.
 */
export function useMemberTasks(member: Readonly<Ref<PlatformMember | undefined>>, reload: () => Promise<unknown>) {
  const hasSignedIn = ref(false)
  const { submit } = useSubmit()
  const whileLoading = useWhileLoading()

  /** Completes a task. Blocks all others until the new figures are loaded, so that no task counts twice. */
  const complete = (task: MemberTask, showDone: () => void, pauseMs: number) =>
    submit(async () => {
      const who = member.value
      if (task.alreadyAllComplete || !who) return
      const completing = recoverIfLost(
        () => completeTask(who, task),
        () => isCounted(who, task),
      )
      // A task that can be repeated may have been counted after all, or this one was completed on another phone.
      await reloadIfFailed(whileLoading(completing, '提交中…', { mask: true }), reload)
      showDone()
      await sleep(pauseMs)
      await reload()
    })

  function start(task: MemberTask): void {
    switch (Number(task.taskType)) {
      case PROFILE:
        return void open('/pages/myPKG/memberInfo/main')
      case SIGN_IN:
        if (task.alreadyAllComplete) return showToast('任务已完成，请下次再来!', { duration: 2000 })
        return void complete(task, () => (hasSignedIn.value = true), 2500)
      case SHOPPING:
        return void open('/pages/shop/main')
      case SHARE: {
        const thank = () => showToast('分享成功', { icon: 'success', duration: 2000 })
        return void appShare({ callBack: () => void complete(task, thank, 2000) })
      }
    }
  }

  return { start, hasSignedIn }
}
