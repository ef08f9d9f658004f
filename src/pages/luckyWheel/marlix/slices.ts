import { $imgBaseUrl } from '@/utils/globalMethods/pictures'
import { prizeTypes } from '../prizes'
import type { Reward } from '../prizes'

/** A slice of the wheel, with or without a prize. */
export interface Slice {
  reward?: Reward
  name: string
  img: string
}

const { GOODS, COUPON, POINTS } = prizeTypes
const shownTypes: readonly number[] = [GOODS, COUPON, POINTS]

const picture = (name: string) => `${$imgBaseUrl}/luckyWheel/${name}.png`
const thanks = (): Slice => ({ name: '谢谢参与', img: picture('none') })

/** Returns an even number of slices, the last of them without a prize. Gift bags aren't on the wheel. */
export function slicesOf(rewards: readonly Reward[]): Slice[] {
  if (!rewards.length) return []
  const slices = rewards
    .filter(({ prizeType }) => shownTypes.includes(Number(prizeType)))
    .map((reward): Slice => ({ reward, name: reward.name, img: picture(`prize${reward.prizeLevelNo ?? ''}`) }))
  slices.push(thanks())
  if (slices.length % 2) slices.splice(Math.floor(slices.length / 2), 0, thanks())
  return slices
}
