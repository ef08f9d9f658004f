import { beforeEach, expect, it, vi } from 'vitest'
import marlixMember from '../../../../../sandbox/marlixMember'
import { signIn, userRecord, visitors } from '../../../../../sandbox/server'
import { resetState } from '../../../../../sandbox/server/state'
import { answerFetch } from '../../../../../sandbox/server/testing'
import vendorOptions from '../../../../../sandbox/vendorOptions'
import vendorShop from '../../../../../sandbox/vendorShop'
import { relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import { beginSession } from '@/utils/visitor/session'
import { fetchGroupBuy } from './api'
import { openGroups } from './groups'
import { useJoining } from './useJoining'

beforeEach(async () => {
  await startPages({})
  resetState()
  answerFetch(...vendorShop, ...vendorOptions, ...marlixMember)
  await relaunch('/pages/home/main')
})

it('checks the card that the member has chosen', async () => {
  const visitor = visitors.value.find((one) => one.id === '1003')!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  const { cardListDto = [] } = visitor.member!
  const [card] = cardListDto
  const gold = { ...card!, cardNo: 'gold', cardLevel: '3' }
  visitor.member!.cardListDto = [...cardListDto, gold]
  useStore().setMxUserInfo({ ...useStore().mxUserInfo, cardListDto: [...cardListDto, gold] })
  useStore().setMxMemberCardInfo(gold)
  const buy = await fetchGroupBuy('9302')
  buy.goods.shopGoodsConfig = { memberLevelLimit: '3' }
  const go = vi.fn()
  await useJoining(() => Date.now())(buy, openGroups(buy.entries, buy.groupGoods)[0]!, go)
  expect(go).toHaveBeenCalled()
})

it.each([
  ['1001', '9302', 'joins'],
  ['1003', '9302', '会员等级不符合'],
  ['1003', '9301', 'joins'],
])('checks whether visitor %s can join a group of %s: %s', async (id, campaign, expected) => {
  const visitor = visitors.value.find((one) => one.id === id)!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  const buy = await fetchGroupBuy(campaign)
  const [group] = openGroups(buy.entries, buy.groupGoods)
  const go = vi.fn()
  layer.toast.value = undefined
  await useJoining(() => Date.now())(buy, group!, go)
  expect(go.mock.calls.length ? 'joins' : layer.toast.value).toEqual(
    expected === 'joins' ? expected : expect.objectContaining({ message: expected }),
  )
})
