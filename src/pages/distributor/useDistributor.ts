import { computed, shallowRef } from 'vue'
import { onShow, useClose, useDialog } from '@/kit/page'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { getStorage, setStorage } from '@/utils/marlix'
import { fetchDistributorRecord } from './api'
import type { DistributorRecord, Identity } from './api'

/**
 * The visitor as a distributor: the record that the phone remembers, at once, and the vendor's after `load`. Resolves
 * with whether they are one; rejects where the vendor doesn't say.
 */
export function useDistributor() {
  const remembered = () => getStorage<DistributorRecord>('distributionUser') || undefined
  const record = shallowRef(remembered())
  const distributor = computed(() => record.value?.distributorBase ?? {})
  const distributorId = computed(() => distributor.value.id ?? '')
  /** Commissions are counted in points, not in yuan. */
  const inPoints = computed(() => distributor.value.commissionsMode === 'Point')
  /** Staff of a hotel may take out money only where the operator lets them. */
  const mayWithdraw = computed(
    () => `${distributor.value.roleType}` !== '1' || (getStorage<string>('isShowYdWithdrawal') || 'T') === 'T',
  )

  async function load(asWhom?: Partial<Identity>): Promise<boolean> {
    const { memberId } = useStore().mxUserInfo
    const answer = await fetchDistributorRecord(asWhom)
    if (!answer?.distributorBase?.id) return false
    // Somebody else may have signed in meanwhile.
    if (useStore().mxUserInfo.memberId !== memberId) throw undefined
    setStorage('distributionUser', answer)
    record.value = answer
    return true
  }

  return { record, distributor, distributorId, inPoints, mayWithdraw, load }
}

/**
 * The same for the pages of the centre: `load` leads who is no distributor to its home, which knows how their application
 * stands.
 */
export function useDistributorOrLeave() {
  const visitor = useDistributor()
  const close = useClose()

  async function load(asWhom?: Partial<Identity>): Promise<boolean> {
    const isDistributor = await visitor.load(asWhom)
    if (!isDistributor) await close('/pages/distributor/distributorIndex')
    return isDistributor
  }

  return { ...visitor, load }
}

/**
 * Runs whenever the page comes to the front for a member of the vendor. Who isn't signed in is asked to, and who has an
 * account without a membership reads why that isn't enough.
 */
export function useMemberShow(run: () => unknown, reason = '分销仅对会员开放'): void {
  const store = useStore()
  const close = useClose()
  const ask = useDialog()
  onShow(async () => {
    if (store.mxUserInfo.memberId) return run()
    if (!store.token) return $goLogin().catch(() => close())
    const agreed = await ask({
      title: '提示',
      content: `${reason}，您的账号还不是会员`,
      confirmText: '了解会员',
    })
    await close(agreed ? '/pages/member/main' : undefined)
  })
}

/**
 * Whether the visitor has come as a distributor of another merchant, "T" or "F". A page's query says so for all pages
 * that follow.
 */
export function noteMerchant({ isMerchant }: { isMerchant?: string }): string {
  if (isMerchant) setStorage('isMerchant', isMerchant)
  return isMerchant || getStorage<string>('isMerchant') || 'F'
}
