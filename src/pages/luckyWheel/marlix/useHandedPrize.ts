import { shallowRef } from 'vue'
import { usePageKey } from '@/kit/page'
import { readSession, writeSession } from '@/kit/session'
import { getStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { draftKey } from '@/utils/visitor/drafts'
import type { PrizeRecord, Reward } from '../prizes'

/**
 * The prize that this page was opened for, also after a reload, and when other pages show other prizes. It contains the
 * winner's address, so it is stored with the drafts and deleted with them at sign-out.
 */
export function useHandedPrize() {
  const key = draftKey(useStore().userInfo.id ?? '', `prize/${usePageKey()}`)
  const handed = readSession<PrizeRecord | Reward>(key) ?? getStorage<PrizeRecord | Reward>('prize-detail')
  writeSession(key, handed)

  /** Missing for a prize that hasn't been won. */
  const record = shallowRef(handed && 'prize' in handed ? handed : undefined)
  const prize = handed && ('prize' in handed ? handed.prize : handed)

  function change(changes: Partial<PrizeRecord>) {
    record.value = { ...record.value!, ...changes }
    writeSession(key, record.value)
  }
  return { prize, record, change }
}
