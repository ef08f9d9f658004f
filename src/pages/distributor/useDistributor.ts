import { computed, shallowRef } from 'vue'
import { useClose } from '@/kit/page'
import { useStore } from '@/store'
import { getStorage } from '@/utils/marlix/storage'
import { useMembersOnly } from '@/utils/visitor/onShowSignedIn'
import { setVisitorStorage } from '@/utils/visitor/visitorStorage'
import { fetchDistributorRecord } from './api'
import type { DistributorRecord, Identity } from './api'

/**
 * The visitor's record as a distributor: first the one stored on the phone, and after `load` the vendor's. `load`
 * resolves with whether the visitor is a distributor, and rejects if the request fails.
 */
export function useDistributor() {
  const remembered = () => getStorage<DistributorRecord>('distributionUser') || undefined
  const record = shallowRef(remembered())
  const distributor = computed(() => record.value?.distributorBase ?? {})
  const distributorId = computed(() => distributor.value.id ?? '')
  /** Commissions are in points, not in yuan. */
  const inPoints = computed(() => distributor.value.commissionsMode === 'Point')
  /** Hotel staff may only withdraw money if the operator lets them. */
  const mayWithdraw = computed(
    () => `${distributor.value.roleType}` !== '1' || (getStorage<string>('isShowYdWithdrawal') || 'T') === 'T',
  )

  async function load(asWhom?: Partial<Identity>): Promise<boolean> {
    const { memberId } = useStore().mxUserInfo
    const response = await fetchDistributorRecord(asWhom)
    if (!response?.distributorBase?.id) return false
    // Another visitor may have signed in since.
    if (useStore().mxUserInfo.memberId !== memberId) throw undefined
    setVisitorStorage('distributionUser', response)
    record.value = response
    return true
  }

  return { record, distributor, distributorId, inPoints, mayWithdraw, load }
}

/**
 * As `useDistributor`, for the pages of the centre: if the visitor isn't a distributor, `load` redirects them to the
 * centre's home page, which opens the application form or its status.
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

/** Runs whenever the page comes to the front for a member, as only members can promote anything. */
export const onShowMember = (run: () => unknown) => useMembersOnly('分销仅对会员开放', run)

/**
 * Whether the visitor has come as a distributor of another merchant, "T" or "F". A page's query sets this for all pages
 * that follow.
 */
export function noteMerchant({ isMerchant }: { isMerchant?: string }): string {
  if (isMerchant) setVisitorStorage('isMerchant', isMerchant)
  return isMerchant || getStorage<string>('isMerchant') || 'F'
}
