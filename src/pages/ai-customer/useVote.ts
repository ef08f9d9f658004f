import { ref } from 'vue'
import { showToast, whileLoading } from '@/kit/ui'
import { useSubmit } from '@/utils/forms/useSubmit'
import { sendVote } from './api'
import type { Vote } from './api'

declare module '@/kit/nav' {
  interface PageEvents {
    /** The visitor has rated the reply that the page shows. */
    likeEvent: [vote: { status: Vote }]
  }
}

/** Lets the visitor rate a reply once. */
export function useVote(onVoted?: (status: Vote) => void) {
  const liked = ref(false)
  const { submit } = useSubmit()

  const vote = (id: string, status: Vote) =>
    submit(async () => {
      await whileLoading(sendVote(id, status), undefined, { mask: true })
      showToast('感谢您的反馈')
      liked.value = true
      onVoted?.(status)
    })

  return { liked, vote }
}
