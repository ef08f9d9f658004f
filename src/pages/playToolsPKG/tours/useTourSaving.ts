import { ref, shallowRef } from 'vue'
import { emit } from '@/kit/events'
import { useBlockBackBriefly } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useStore } from '@/store'
import { useSubmit } from '@/utils/forms/useSubmit'
import { $goLogin } from '@/utils/globalMethods/account'
import { tellFailure } from '@/utils/requests/tellFailure'
import { copyTour } from '../schedule/copyTour'
import type { RouteDay } from './records'

/** The visitor's input in the dialog. */
export interface SaveChoice {
  name: string
  /** Has an entry if the tour is to be copied to the trip assistant. */
  checkeds: readonly string[]
  /** The first date of the copy. Empty if none is chosen. */
  calendarDate: string
}

/**
 * Saves a tour, and then copies it to the trip assistant if the visitor wants that. If only the copy fails, a retry
 * doesn't save the tour again.
 */
export function useTourSaving(options: {
  days: () => readonly RouteDay[]
  /** Returns why the tour can't be saved, as a message for the visitor. */
  findFault?: () => string | undefined
  save: (choice: SaveChoice) => Promise<void>
  /** Closes the page once all is done. */
  finish: () => Promise<void>
}) {
  const { sending, submit } = useSubmit()
  const blockBack = useBlockBackBriefly()
  const isSaved = ref(false)
  /** The tour was saved, but not copied. */
  const copyFailed = shallowRef(false)

  async function run(choice: SaveChoice): Promise<void> {
    const startDate = choice.checkeds.length ? choice.calendarDate : ''
    if (!isSaved.value) {
      await blockBack(() => options.save({ ...choice, calendarDate: startDate }))
      isSaved.value = true
      emit('dzyGetList')
    }
    if (startDate) {
      try {
        await copyTour(options.days(), startDate)
      } catch (error) {
        copyFailed.value = true
        return tellFailure(error)
      }
    }
    await finish()
  }

  async function finish(): Promise<void> {
    await options.finish()
    showToast('保存成功', { icon: 'success' })
  }

  function save(choice: SaveChoice): void {
    if (!useStore().token) return void $goLogin()
    const fault =
      (!choice.name && '请输入行程名称') ||
      (!isSaved.value && options.findFault?.()) ||
      (choice.checkeds.length && !choice.calendarDate && '请选择开始日期')
    if (fault) showToast(fault)
    else void submit(() => run(choice))
  }

  return { sending, copyFailed, save, finish }
}
