import { ref, shallowRef } from 'vue'
import { emit } from '@/kit/events'
import { useBlockBackBriefly } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { tellFailure } from '@/utils/tellFailure'
import { useSubmit } from '@/utils/useSubmit'
import { copyTour } from '../schedule/copyTour'
import type { RouteDay } from './records'

/** What the visitor has entered in the dialog. */
export interface SaveChoice {
  name: string
  /** Holds an entry if the days go to the trip assistant too. */
  checkeds: readonly string[]
  /** Their first date; empty where none is chosen. */
  calendarDate: string
}

/**
 * Saves a tour, and then copies it to the trip assistant if the visitor wants that. Once it is saved, only the copy is
 * tried again.
 */
export function useTourSaving(options: {
  days: () => readonly RouteDay[]
  /** What keeps the tour from being saved, in the words for the visitor. */
  findFault?: () => string | undefined
  save: (choice: SaveChoice) => Promise<void>
  /** All is done: closes the page. */
  finish: () => Promise<void>
}) {
  const { sending, submit } = useSubmit()
  const blockBack = useBlockBackBriefly()
  const isSaved = ref(false)
  /** The tour is saved, but not its copy. */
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
