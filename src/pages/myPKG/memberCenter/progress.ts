import type { PlatformMember } from '../platformMember'

/** Returns the progress to the next level, as a share from 0 to 1 and as a text. `undefined` if it isn't known. */
export function progressOf({ mbLevelName, exp, upgradeCondition }: PlatformMember) {
  if (mbLevelName && upgradeCondition === null) return { share: 1, text: '您已到达最高等级' }
  const [has, needs] = [Number(exp ?? 0), Number(upgradeCondition ?? 0)]
  if (!needs) return undefined
  return { share: Math.min(1, Math.max(0, has / needs)), text: `距离升级还差${needs - has}经验值` }
}
