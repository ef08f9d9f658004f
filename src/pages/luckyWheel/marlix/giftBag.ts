import { useBlockBackBriefly } from '@/kit/page'
import { getStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { config, mxGet } from '@/utils/marlix/client'
import { orFindPrize } from '../games'
import type { PlayResponse, PlayCheck } from '../games'
import { gamePath, identity } from '../prizes'

/** The gift bag has its own endpoints, with other parameters than those of the games. */

function member() {
  const { mxUserInfo, userInfo } = useStore()
  return { memberId: mxUserInfo.memberId, openid: userInfo.openId || getStorage<string>('openid') || '' }
}

/** Loads whether the member may have the bag now, and if not, why. */
export const checkBag = async (code: string): Promise<PlayCheck> =>
  (await mxGet<PlayCheck | null>(gamePath('ifcanplay'), { ...identity, code, ...member() })) ?? {}

/** Takes the bag. Its coupons are added to the member's own. */
export function useTakeBag(): (code: string) => Promise<PlayResponse> {
  const blockBack = useBlockBackBriefly()
  return (code) => {
    const { name: username, memberToken } = useStore().mxUserInfo
    const { hotelGroupCode, hotelCode } = config
    const query = { ...identity, code, ...member(), username, memberToken, hotelGroupCode, hotelCode }
    const openBag = () => mxGet<PlayResponse | null>(gamePath('gamestart'), query)
    return orFindPrize(code, () => blockBack(openBag), '没有收到结果，若已领取会在优惠券列表里')
  }
}
