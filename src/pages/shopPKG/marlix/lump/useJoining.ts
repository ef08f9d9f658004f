import { showToast } from '@/kit/ui'
import { useStore } from '@/store'
import type { MxUserInfo } from '@/store'
import { destinationTime } from '@/utils/dates'
import { useSubmit } from '@/utils/forms/useSubmit'
import { $goLogin } from '@/utils/globalMethods/account'
import { whileHere } from '@/utils/globalMethods/pages'
import { getCurrentCard, refreshMemberInfo } from '@/utils/marlix/member'
import { isShopSwitchOn } from '@/utils/marlix/options'
import { listOf, partsOf, textOf } from '@/utils/requests/oddAnswers'
import type { GroupBuy } from './api'
import type { Group } from './groups'

/** Lets a visitor join a group, or says why they can't. `now`: the vendor's time in ms. */
export function useJoining(now: () => number) {
  const store = useStore()
  const { submit } = useSubmit()

  /** Whether the visitor's card has one of the levels. */
  async function hasLevel(levels: string[]): Promise<boolean> {
    if (!(await isShopSwitchOn('is_open_memberLV_limit'))) return true
    if (!store.mxUserInfo.memberId) {
      // Signing in again wouldn't make the visitor a member.
      if (store.token) showToast('会员等级不符合')
      else void $goLogin()
      return false
    }
    // Without a response the level is unknown.
    const member = await refreshMemberInfo()
    if (!member) showToast('会员信息加载失败，请稍后再试')
    else if (levels.includes(`${levelOf(member)}`)) return true
    else showToast('会员等级不符合')
    return false
  }

  /** The level of the card that the member has chosen, which also decides on prices. */
  function levelOf({ cardListDto, cardLevel }: Partial<MxUserInfo>): string | undefined {
    const chosen = getCurrentCard()
    const card = listOf(cardListDto).find(({ cardNo }) => cardNo === chosen?.cardNo) ?? chosen
    return card?.cardLevel ?? cardLevel
  }

  return (buy: GroupBuy, group: Group, go: () => void) =>
    submit(async () => {
      // Some groups are only for certain levels.
      const levels = partsOf(buy.goods.shopGoodsConfig?.memberLevelLimit)
      if (levels.length && !(await whileHere(hasLevel(levels)))) return
      if (now() < destinationTime(textOf(buy.groupGoods.groupStartTime))) return showToast('即将开始')
      const { openId } = store.userInfo
      if (openId && group.members.some(({ openid }) => openid === openId)) return showToast('您当前已在团中')
      go()
    })
}
