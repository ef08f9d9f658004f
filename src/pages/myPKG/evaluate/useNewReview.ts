import { reactive } from 'vue'
import { useDialog } from '@/kit/page'
import { whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { useAddOnce } from '@/utils/forms/useAddOnce'
import { useDraft } from '@/utils/forms/useDraft'
import { RequestFailure } from '@/utils/requests/http'
import { isAwaited, saveComment, writeReview } from './api'
import type { ReviewSubject, ScoringItem } from './api'

/** The form for a new review. Its draft is kept until the vendor has the review, which is saved only once. */
export function useNewReview(subject: ReviewSubject) {
  const form = reactive({
    commentContent: '',
    pictures: [] as string[],
    commentScore: 5,
    /** By the codes of the scoring items. */
    itemScores: {} as Record<string, number>,
    /** Set if the review was sent without a response. "awaited": the vendor's orders show whether it was saved. */
    lost: '' as '' | 'awaited' | 'unclear',
  })
  const isSaved = async ({ lost } = form) => lost === 'awaited' && !(await isAwaited(subject))
  const name = `review/${subject.orderNo || subject.goodsId}`
  const { restored, startOver, forget } = useDraft(name, form, { isSaved })

  const ask = useDialog()
  const addOnce = useAddOnce()
  const store = useStore()

  async function send(items: readonly ScoringItem[]) {
    // Send the review even if the vendor refuses to list the orders.
    const canTell = await isAwaited(subject).catch((error) => {
      if (error instanceof RequestFailure) throw error
      return false
    })
    const lost = canTell ? 'awaited' : 'unclear'
    const scores = items.map(({ code }) => ({ code, score: form.itemScores[code] ?? 5 }))
    const review = writeReview(subject, { ...form, items: scores }, store.userInfo)
    form.lost = lost
    try {
      await saveComment(review)
    } catch (error) {
      if (!(error instanceof RequestFailure)) form.lost = ''
      throw error
    }
    return true
  }

  /** Resolves once the vendor has the review. Rejects if it refuses, or if the visitor decides not to resend it. */
  async function save(items: readonly ScoringItem[]): Promise<void> {
    const content = '上次提交的评价可能已经发布，确定再提交一次吗？'
    if (form.lost === 'unclear' && !(await ask({ content }))) throw undefined
    const findOutcome = async () => (await isSaved()) || undefined
    await whileLoading(
      addOnce(name, () => send(items), findOutcome),
      '处理中…',
      { mask: true },
    )
    forget()
  }

  return { form, restored, startOver, save }
}
