import { expect, it } from 'vitest'
import { progressOf } from './progress'

it.each([
  ['at the top level', { mbLevelName: '山川会员', exp: 9, upgradeCondition: null }, [1, '您已到达最高等级']],
  ['below the next level', { mbLevelName: '初见会员', exp: 40, upgradeCondition: 100 }, [0.4, '距离升级还差60经验值']],
  ['past the next level', { mbLevelName: '初见会员', exp: 120, upgradeCondition: 100 }, [1, '距离升级还差-20经验值']],
  ['if the next level’s condition is missing', { mbLevelName: '初见会员', exp: 40 }, undefined],
  ['without a level', { exp: 40, upgradeCondition: null }, undefined],
])('returns the progress of a member %s', (_, member, progress) => {
  const found = progressOf({ mbUserId: '1', ...member })
  expect(found && [found.share, found.text]).toEqual(progress)
})
