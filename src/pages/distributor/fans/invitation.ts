import { useStore } from '@/store'
import { getStorage, removeStorage } from '@/utils/marlix/storage'
import { mxGet } from '@/utils/marlix/client'
import { setVisitorStorage } from '@/utils/visitorStorage'
import { identity } from '../api'

/** How visitors become the fan of a distributor who has invited them. */

export interface Binding {
  /** Nothing where only the text says how it stands. */
  picture?: 'fansSuccess' | 'fansFail'
  text: string
}

const { appid, componentAppid, hotelCode, hotelGroupCode } = identity
const operator = { appid, componentAppid, hotelCode, hotelGroupCode }

/** Remembers an invitation that was accepted, or whose answer was lost: the vendor then refuses it the next time. */
const KEY = 'developFansParams'

/**
 * Makes the visitor a fan. `invitation` is what its link carries: a switch, the distributor's id and their account's,
 * joined by commas. Rejects where no answer came: it can be sent again.
 */
export async function acceptInvitation(invitation: string): Promise<Binding> {
  const wasSent = Boolean(invitation) && getStorage(KEY) === invitation
  setVisitorStorage(KEY, invitation)
  const { openId = '', nick } = useStore().userInfo
  const { result, msg } = await mxGet('/api/distribution/developFansHFive.json', {
    distributorId: invitation.split(',')[1],
    openId,
    nickname: nick,
    ...operator,
    __custom: true,
  })
  if (result === 1) return { picture: 'fansSuccess', text: '您已经成为粉丝' }
  // Whose fan they are by now, the vendor alone knows.
  if (wasSent) return { text: msg || '您已经是粉丝了' }
  void removeStorage(KEY)
  return { picture: 'fansFail', text: msg || '您已经是别人的粉丝' }
}

/** The operator's official account at the messaging platform. */
export const fetchAccount = () =>
  mxGet<{ accountId?: string } | null>('/api/wechat/platform/wechatAccountInf', operator, true)
