import { jAlert3 } from '@/utils/globalMethods/messages'
import type { MxAnswer } from '@/utils/marlix/client'
import { activateDistributor, fetchApplicationState, findDistributorByUser, unbindUser } from './api'

/** The pages to which members go whose application hasn't been accepted, or no longer counts. */
const statusPages: Record<string, string> = {
  W: '/pages/distributor/applyTips?isSuccess=T',
  H: '/pages/distributor/applyTips?isSuccess=X',
  X: '/pages/distributor/applyTips?isSuccess=F',
}

/**
 * The door of the distribution centre. `findWay` first does what the link to the page asks for, until the vendor has
 * answered that, and resolves with the page that belongs in place of the centre, if any. `load` loads the distributor.
 */
export function useEntrance(load: () => Promise<boolean>) {
  let link: Record<string, string> = {}

  /** Only the vendor's own no is one: an answer that never came is asked for again next time. */
  const accepts = ({ result }: MxAnswer<unknown>) => result === 1

  async function activate(distributorId: string): Promise<boolean> {
    const answer = await activateDistributor(distributorId)
    link = {}
    if (!accepts(answer) && answer.msg) jAlert3(answer.msg)
    return accepts(answer)
  }

  async function bind(userId: string): Promise<void> {
    const bound = accepts(await findDistributorByUser(userId))
    if (!bound && !accepts(await unbindUser(userId))) jAlert3('您现在还不是分销员，请先申请成为分销员')
    link = {}
  }

  async function findWay(): Promise<string | undefined> {
    const isActivated = link.sta === 'A' && (await activate(link.distributorId ?? ''))
    // The status page has just asked. Where the vendor's two answers differ, the distributor's record decides.
    const isAccepted = link.accepted === 'T'
    if (isAccepted) link = {}
    if (!isActivated && !isAccepted) {
      // Without an answer the distributor's record tells enough.
      const page = statusPages[await fetchApplicationState().catch(() => '')]
      if (page) return page
      if (link.userId) await bind(link.userId)
    }
    return (await load()) ? undefined : '/pages/distributor/distributorApply'
  }

  return { findWay, arrive: (query: Record<string, string>) => (link = query) }
}
