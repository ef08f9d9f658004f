import { $imgBaseUrl } from '@/utils/globalMethods/pictures'
import type { Reward } from '../prizes'

/** A part of the wheel: a prize, or none. */
export interface Slice {
  reward?: Reward
  name: string
  img: string
}

const picture = (name: string) => `${$imgBaseUrl}/luckyWheel/${name}.png`
const thanks = (): Slice => ({ name: '谢谢参与', img: picture('none') })

/** Prizes, and always an even number of slices, of which the last is none; gift bags aren't on the wheel. */
export function slicesOf(rewards: readonly Reward[]): Slice[] {
  if (!rewards.length) return []
  const slices = rewards
    .filter(({ prizeType }) => [1, 2, 3].includes(Number(prizeType)))
    .map((reward): Slice => ({ reward, name: reward.name, img: picture(`prize${reward.prizeLevelNo ?? ''}`) }))
  slices.push(thanks())
  if (slices.length % 2) slices.splice(Math.floor(slices.length / 2), 0, thanks())
  return slices
}
