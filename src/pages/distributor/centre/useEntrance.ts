import { jAlert3 } from '@/utils/globalMethods/messages'
import type { MxResponse } from '@/utils/marlix/client'
import { RequestFailure } from '@/utils/requests/http'
import { activateDistributor, fetchApplicationState, findDistributorByUser, unbindUser } from './api'

/** The pages for members whose application is in review or refused, or who were disabled. */
const statusPages: Record<string, string> = {
  W: '/pages/distributor/applyTips?isSuccess=T',
  H: '/pages/distributor/applyTips?isSuccess=X',
  X: '/pages/distributor/applyTips?isSuccess=F',
}

/**
 * Decides what a member who opens the distribution centre sees. `findRedirect` resolves with the page that replaces the
 * centre, or with `undefined` if the member may enter. First it carries out what the link to the centre asks for, and
 * repeats that on later calls until there is a response. `load` loads the distributor.
 */
export function useEntrance(load: () => Promise<boolean>) {
  let link: Record<string, string> = {}

  /** Whether the vendor agrees. If its response is lost, the request rejects instead, and is repeated next time. */
  const accepts = ({ result }: MxResponse<unknown>) => result === 1

  async function activate(distributorId: string): Promise<boolean> {
    const response = await activateDistributor(distributorId)
    link = {}
    if (!accepts(response) && response.msg) jAlert3(response.msg)
    return accepts(response)
  }

  async function bind(userId: string): Promise<void> {
    const bound = accepts(await findDistributorByUser(userId))
    if (!bound && !accepts(await unbindUser(userId))) jAlert3('您现在还不是分销员，请先申请成为分销员')
    link = {}
  }

  async function findRedirect(): Promise<string | undefined> {
    const isActivated = link.sta === 'A' && (await activate(link.distributorId ?? ''))
    // The status page has just found the member's record as a distributor. It counts, whatever the application's state.
    const isAccepted = link.accepted === 'T'
    if (isAccepted) link = {}
    let failure: unknown
    if (!isActivated && !isAccepted) {
      // If this fails, the distributor's record is enough.
      const page = statusPages[await fetchApplicationState().catch((error: unknown) => ((failure = error), ''))]
      if (page) return page
      if (link.userId) await bind(link.userId)
    }
    if (await load()) return undefined
    // Without a response, the member may have applied already: don't show them an empty form.
    if (failure instanceof RequestFailure) throw failure
    return '/pages/distributor/distributorApply'
  }

  return { findRedirect, setLink: (query: Record<string, string>) => (link = query) }
}
