import { useStore } from '@/store'
import { getStorage, removeStorage } from '@/utils/marlix/storage'
import { mxGet } from '@/utils/marlix/client'
import { setVisitorStorage } from '@/utils/visitor/visitorStorage'
import { identity } from '../api'

/** Makes visitors fans of the distributor who has invited them. */

export interface Binding {
  /** `undefined` if there is only a text. */
  picture?: 'fansSuccess' | 'fansFail'
  text: string
}

const { appid, componentAppid, hotelCode, hotelGroupCode } = identity
const operator = { appid, componentAppid, hotelCode, hotelGroupCode }

/**
 * The storage key of an invitation that was accepted, or whose response was lost. If it is sent again, the vendor
 * refuses it.
 */
const KEY = 'developFansParams'

/**
 * Makes the visitor a fan. `invitation` is the value in the link: a switch, the distributor's id and the id of their
 * account, joined by commas. Rejects if there is no response. The invitation can then be sent again.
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
  // Only the vendor knows whose fan the visitor is: the first attempt may have succeeded.
  if (wasSent) return { text: msg || '您已经是粉丝了' }
  void removeStorage(KEY)
  return { picture: 'fansFail', text: msg || '您已经是别人的粉丝' }
}

/** The operator's official account at the messaging platform. */
export const fetchAccount = () =>
  mxGet<{ accountId?: string } | null>('/api/wechat/platform/wechatAccountInf', operator, true)
