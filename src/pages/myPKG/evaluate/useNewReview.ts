import { reactive } from 'vue'
import { useDialog } from '@/kit/page'
import { whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { RequestFailure } from '@/utils/http'
import { useAddOnce } from '@/utils/useAddOnce'
import { useDraft } from '@/utils/useDraft'
import { isAwaited, saveComment, writeReview } from './api'
import type { ReviewSubject, ScoringItem } from './api'

/** A review that is being written. It is kept until the vendor has it, and the vendor gets it once. */
export function useNewReview(subject: ReviewSubject) {
  const form = reactive({
    commentContent: '',
    pictures: [] as string[],
    commentScore: 5,
    /** By the items' codes. */
    itemScores: {} as Record<string, number>,
    /** Sent, but never answered. "awaited": then the vendor's list of orders tells what has come of it. */
    lost: '' as '' | 'awaited' | 'unclear',
  })
  const isSaved = async ({ lost } = form) => lost === 'awaited' && !(await isAwaited(subject))
  const name = `review/${subject.orderNo || subject.goodsId}`
  const { restored, startOver, forget } = useDraft(name, form, { isSaved })

  const ask = useDialog()
  const addOnce = useAddOnce()
  const store = useStore()

  async function send(items: readonly ScoringItem[]) {
    // Where the vendor won't tell of the orders, the review goes out all the same.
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

  /** Resolves once the vendor has the review. Rejects where it refuses, or the visitor thinks better of it. */
  async function save(items: readonly ScoringItem[]): Promise<void> {
    const content = '上次提交的评价可能已经发布，确定再提交一次吗？'
    if (form.lost === 'unclear' && !(await ask({ content }))) throw undefined
    const look = async () => (await isSaved()) || undefined
    await whileLoading(
      addOnce(name, () => send(items), look),
      '处理中…',
      { mask: true },
    )
    forget()
  }

  return { form, restored, startOver, save }
}
