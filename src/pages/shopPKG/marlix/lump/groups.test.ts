import { expect, it } from 'vitest'
import { destinationTime } from '@/utils/dates'
import type { GroupEntry, GroupGoods } from '../records'
import { leftText, openGroups, readGroup, stateAt } from './groups'

const entry = (leaderOrderNo: string, isLeader: 'T' | 'F', facts: Partial<GroupEntry> = {}): GroupEntry => ({
  isLeader,
  leaderOrderNo,
  leaderOpenid: 'same',
  openid: `${leaderOrderNo}${isLeader}`,
  orderStatus: '3',
  state: '1',
  number: 1,
  groupNumber: 3,
  groupEndTime: '2026-05-03 12:00:00',
  ...facts,
})
const people: GroupGoods = { id: '1', groupType: '2', groupExtra: '{"priceType":2,"list":[{"groupNumber":5}]}' }
const portions: GroupGoods = { id: '1', groupType: '1', groupExtra: '{"priceType":1,"list":[{"groupNumber":5}]}' }

it('groups the entries by their leader’s order number, whatever their sequence', () => {
  const groups = openGroups(
    [
      entry('A', 'F'),
      entry('B', 'T'),
      entry('A', 'T'),
      entry('A', 'F', { orderStatus: '1' }),
      entry('unpaid', 'T', { orderStatus: '1' }),
      entry('failed', 'T', { state: 2 }),
      entry('full', 'T', { state: '3' }),
      entry('orphan', 'F'),
    ],
    people,
  )
  expect(groups.map(({ leader, members, lacking }) => [leader.leaderOrderNo, members.length, lacking])).toEqual([
    ['A', 2, 1],
    ['B', 1, 2],
  ])
})

it.each<[string, GroupEntry[], GroupGoods, string, number]>([
  ['counts portions instead of people', [entry('A', 'T', { number: 2 }), entry('A', 'F')], portions, 'open', 2],
  ['keeps a group full after a refund', [entry('A', 'T', { state: 3, orderStatus: '5' })], people, 'full', 0],
  ['finds that a group has just been filled', [entry('A', 'T', { number: '5' })], portions, 'full', 0],
  ['finds that a group has failed', [entry('A', 'T', { state: '2' })], people, 'failed', 2],
])('%s', (_, entries, goods, state, lacking) => expect(readGroup(entries, goods)).toMatchObject({ state, lacking }))

it('treats an open group as failed once its time has run out', () => {
  const group = readGroup([entry('A', 'T')], people)!
  const before = destinationTime('2026-05-02 09:56:56')
  expect([stateAt(group, before), leftText(group, before)]).toEqual(['open', '1天02:03:04'])
  expect([stateAt(group, group.end), leftText(group, group.end)]).toEqual(['failed', '0:0:0'])
})
