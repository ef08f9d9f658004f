import { onBeforeUnmount, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { emit } from '@/kit/events'
import { onBack, useClose, useDialog } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import type { Envelope } from '@/utils/http'
import { refusalOf } from '@/utils/tellFailure'
import { useSubmit } from '@/utils/useSubmit'
import type { Choices } from './useChoices'
import { failedOf } from './useUploads'
import type { Upload } from './useUploads'
import '../marks'

interface Publishing {
  choices: Choices
  /** What the visitor still has to fill in, in words. Uploads on their way count as there. */
  missing: () => string | false | undefined
  /** Whether uploads are on their way. */
  waiting: Readonly<Ref<boolean>>
  uploads: () => readonly Upload[]
  /** Resolves with "earlier", and nothing is sent, where an earlier version of the note waits for its review. */
  save: (asNew: boolean) => Promise<'same' | 'earlier'>
  /** Runs when the note is saved. */
  forget: () => void
  /** Stands where the back end says no without a word. */
  failure: string
}

/** Publishes a note once its uploads have arrived, tells of its review and leads back. */
export function usePublishing({ choices, missing, waiting, uploads, save, forget, failure }: Publishing) {
  const store = useStore()
  const { sending, submit } = useSubmit()
  const close = useClose()
  const ask = useDialog()

  const whoIsIn = () => store.userInfo.id ?? ''
  /** Whose note is to be published once all has arrived. */
  const awaitedBy = ref<string>()
  const isAwaited = () => awaitedBy.value !== undefined
  async function leave() {
    const texts = { title: '游记还没有发布', content: '图片或视频仍在上传，离开后将保存为草稿，不会自动发布' }
    const leaves = await ask({ ...texts, confirmText: '仍要离开', cancelText: '继续等待' })
    // It may be on its way by now.
    if (leaves && isAwaited()) await close()
  }
  onBack(() => (void leave(), true), isAwaited)
  let left = false
  onBeforeUnmount(() => {
    left = true
    if (isAwaited() && awaitedBy.value === whoIsIn()) showToast('游记还没有发布，已保存为草稿')
  })

  /** Waits for the uploads. False where one fails meanwhile: the visitor decides whether the note goes without it. */
  async function arrive(): Promise<boolean> {
    const before = failedOf(uploads())
    const hasFailed = () => failedOf(uploads()).some((one) => !before.includes(one))
    awaitedBy.value = whoIsIn()
    const isSettled = () => !waiting.value || hasFailed()
    await new Promise<void>((resolve) => watch(isSettled, () => resolve(), { once: true }))
    awaitedBy.value = undefined
    if (!hasFailed()) return true
    showToast('有图片或视频未上传成功，请重试或删除', { duration: 2500 })
    return false
  }

  /** Says what is missing. */
  function isComplete(): boolean {
    const text = missing()
    if (text) showToast(text)
    return !text
  }

  /** True where the back end has the note. */
  async function send(): Promise<boolean> {
    try {
      const sendIn = (asNew = false) => whileLoading(save(asNew), '保存中...', { mask: true })
      if ((await sendIn()) === 'same') return true
      const texts = { title: '游记已提交过', content: '修改前的版本已提交审核。修改后的内容可以作为新的一篇游记发布' }
      if (!(await ask({ ...texts, confirmText: '另发一篇', cancelText: '暂不发布' }))) return false
      await sendIn(true)
      return true
    } catch (error) {
      const { errorCode } = (error ?? {}) as Partial<Envelope<unknown>>
      if (!errorCode || refusalOf(error)) throw error
      await ask({ title: '上传失败', content: failure, showCancel: false })
      return false
    }
  }

  const publish = () =>
    submit(async () => {
      if (!isComplete()) return
      if (waiting.value && !(await arrive())) return
      // Who has left meanwhile finds the note as a draft.
      if (left || !isComplete() || !(await send())) return
      forget()
      if (Number(choices.author.data?.officialAccount) !== 1)
        await ask({
          title: '上传成功',
          content: '请耐心等待运营人员审核，审核通过后才可在小程序中展示',
          showCancel: false,
          confirmText: '我知道了',
        })
      await close()
      emit('myResetData')
    })

  return { sending, publish }
}
