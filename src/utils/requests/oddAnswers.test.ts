import { expect, it } from 'vitest'
import { closeGaps, listOf, partsOf, textOf } from './oddAnswers'
import type { ListResponse } from './oddAnswers'

const entry = { id: '1' }

it.each<[unknown, unknown[]]>([
  [[entry, null, undefined], [entry]],
  [{ records: [entry, null] }, [entry]],
  [{ datas: [entry] }, [entry]],
  [{ records: entry }, []],
  [entry, []],
  ['暂无', []],
  [null, []],
])('reads %j as the list %j', (answer, list) => {
  expect(listOf(answer as ListResponse<object>)).toEqual(list)
})

it('removes the gaps between the records of a response', () => {
  const answer = { lines: [null, [], { codes: [entry, null], path: [1, null, 2] }], days: [null, [entry]], none: null }
  expect(closeGaps(answer)).toEqual({
    lines: [{ codes: [entry], path: [1, null, 2] }],
    days: [null, [entry]],
    none: null,
  })
})

it.each<[unknown, string, string[]]>([
  ['a;b;', 'a;b;', ['a', 'b']],
  [['a', null, 'b'], '', ['a', 'b']],
  [7, '7', ['7']],
  [{ a: 'b' }, '', []],
  [null, '', []],
])('reads %j as the text "%s" and as the parts %j', (value, text, parts) => {
  expect(textOf(value)).toBe(text)
  expect(partsOf(value, ';')).toEqual(parts)
})
