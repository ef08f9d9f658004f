import { onBeforeUnmount, watch } from 'vue'
import type { Ref } from 'vue'
import { emit } from '@/kit/events'
import { useClose, useDialog } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import type { Envelope } from '@/utils/http'
import { refusalOf } from '@/utils/tellFailure'
import { useSubmit } from '@/utils/useSubmit'
import type { Choices } from './useChoices'
import '../marks'

interface Publishing {
  choices: Choices
  /** What the visitor still has to fill in, in words. Uploads on their way count as there. */
  missing: () => string | false | undefined
  /** Whether uploads are on their way. */
  waiting: Readonly<Ref<boolean>>
  save: () => Promise<unknown>
  /** Runs when the note is saved. */
  forget: () => void
  /** Stands where the back end says no without a word. */
  failure: string
}

/** Publishes a note once its uploads have arrived, tells of its review and leads back. */
export function usePublishing({ choices, missing, waiting, save, forget, failure }: Publishing) {
  const { sending, submit } = useSubmit()
  const close = useClose()
  const ask = useDialog()
  let left = false
  onBeforeUnmount(() => (left = true))

  /** Says what is missing. */
  function isComplete(): boolean {
    const text = missing()
    if (text) showToast(text)
    return !text
  }

  /** True where the back end has the note. */
  async function send(): Promise<boolean> {
    try {
      await whileLoading(save(), '保存中...', { mask: true })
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
      if (waiting.value) await new Promise<void>((resolve) => watch(waiting, () => resolve(), { once: true }))
      // Who has gone back meanwhile finds the note as a draft.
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
