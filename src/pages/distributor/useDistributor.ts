import { computed, shallowRef } from 'vue'
import { useClose } from '@/kit/page'
import { useStore } from '@/store'
import { getStorage } from '@/utils/marlix/storage'
import { useMembersOnly } from '@/utils/onShowSignedIn'
import { setVisitorStorage } from '@/utils/visitorStorage'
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
    setVisitorStorage('distributionUser', answer)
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

/** Runs whenever the page comes to the front for a member: only they can promote anything. */
export const onShowMember = (run: () => unknown) => useMembersOnly('分销仅对会员开放', run)

/**
 * Whether the visitor has come as a distributor of another merchant, "T" or "F". A page's query says so for all pages
 * that follow.
 */
export function noteMerchant({ isMerchant }: { isMerchant?: string }): string {
  if (isMerchant) setVisitorStorage('isMerchant', isMerchant)
  return isMerchant || getStorage<string>('isMerchant') || 'F'
}
