import { onBeforeUnmount, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { emit } from '@/kit/events'
import { onBack, useClose, useDialog } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import type { Envelope } from '@/utils/requests/http'
import { refusalOf } from '@/utils/requests/tellFailure'
import { useSubmit } from '@/utils/forms/useSubmit'
import type { Choices } from './useChoices'
import { failedOf } from './useUploads'
import type { Upload } from './useUploads'
import '../marks'

interface Publishing {
  choices: Choices
  /** The message for what the visitor still has to fill in. Pending uploads count as filled in. */
  missing: () => string | false | undefined
  /** Whether uploads are pending. */
  waiting: Readonly<Ref<boolean>>
  uploads: () => readonly Upload[]
  /** Starts the failed uploads again. */
  retryFailed: () => void
  /** Resolves with "earlier", without sending anything, if an earlier version of the note is under review. */
  save: (asNew: boolean) => Promise<'same' | 'earlier'>
  /** Runs when the note is saved. */
  forget: () => void
  /** The message if the back end refuses without a reason. */
  failure: string
}

/** Publishes a note once its uploads have finished, tells the visitor about its review and closes the page. */
export function usePublishing({ choices, missing, waiting, uploads, retryFailed, save, forget, failure }: Publishing) {
  const store = useStore()
  const { sending, submit } = useSubmit()
  const close = useClose()
  const ask = useDialog()

  const currentVisitorId = () => store.userInfo.id ?? ''
  /** The visitor whose note is to be published once its uploads have finished. */
  const awaitedBy = ref<string>()
  const isAwaited = () => awaitedBy.value !== undefined
  async function leave() {
    const texts = { title: '游记还没有发布', content: '图片或视频仍在上传，离开后将保存为草稿，不会自动发布' }
    const leaves = await ask({ ...texts, confirmText: '仍要离开', cancelText: '继续等待' })
    // The note may have been sent in the meantime.
    if (leaves && isAwaited()) await close()
  }
  onBack(() => (void leave(), true), isAwaited)
  let hasLeft = false
  onBeforeUnmount(() => {
    hasLeft = true
    if (isAwaited() && awaitedBy.value === currentVisitorId()) showToast('游记还没有发布，已保存为草稿')
  })

  async function waitForUploads(): Promise<void> {
    if (!waiting.value) return
    awaitedBy.value = currentVisitorId()
    await new Promise<void>((resolve) => watch(waiting, () => resolve(), { once: true }))
    awaitedBy.value = undefined
  }

  /** Returns false if an upload has failed and the visitor doesn't want to publish without it. */
  async function acceptsFailures(): Promise<boolean> {
    if (!failedOf(uploads()).length) return true
    const texts = { title: '有图片或视频未上传成功', content: '现在发布的游记将不包含它们' }
    return ask({ ...texts, confirmText: '仍要发布', cancelText: '暂不发布' })
  }

  /** Returns whether everything is filled in. If not, tells the visitor what is missing. */
  function isComplete(): boolean {
    const text = missing()
    // What looks missing may be the only video, whose upload has failed.
    if (text) showToast(failedOf(uploads()).length ? '有图片或视频未上传成功，请重试' : text)
    return !text
  }

  /** Returns whether the back end has the note. */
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
      retryFailed()
      if (!isComplete()) return
      await waitForUploads()
      // A visitor who has left in the meantime finds the note as a draft.
      if (hasLeft || !isComplete() || !(await acceptsFailures()) || !(await send())) return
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
