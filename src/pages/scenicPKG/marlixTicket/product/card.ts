import { withQuery } from '@/kit/query'
import { useStore } from '@/store'
import { getPosterInfo } from '@/utils/links/miniProgramCode'
import type { ShareOptions } from '@/utils/links/share'
import { getDistribution } from '@/utils/marlix/member'
import { firstPicture } from '../pictures'
import type { TicketDetail } from '../types'

/** The card and the code for sharing a ticket. Purchases through them count for the visitor who has shared them. */

const PAGE = 'pages/scenicPKG/marlixTicket/info'

async function attribution() {
  const distributor = await getDistribution()
  return { distributorOpenId: distributor?.openid, distributorId: distributor?.id }
}

/** The card for a chat. */
export async function ticketCard(ticket: TicketDetail, channelType: string): Promise<ShareOptions> {
  const { productCode, goodsShortName, goodsName, posterPicture, picture } = ticket
  return {
    title: goodsShortName || goodsName,
    imageUrl: posterPicture || firstPicture(picture),
    path: withQuery(`/${PAGE}`, {
      productCode,
      ...(await attribution()),
      shareOpenId: useStore().userInfo.openId,
      channelType: channelType || undefined,
    }),
  }
}

/** The URL of a code that opens the ticket in the operator's mini program. */
export async function ticketCode({ productCode }: TicketDetail): Promise<string | undefined> {
  const param = { productCode, ...(await attribution()), shareOpenid: useStore().userInfo.openId }
  return getPosterInfo({ page: PAGE, param: JSON.stringify(param) })
}
