import { expect, it } from 'vitest'
import { closeGaps, listOf, partsOf, textOf } from './oddAnswers'
import type { ListAnswer } from './oddAnswers'

const entry = { id: '1' }

it.each<[unknown, unknown[]]>([
  [[entry, null, undefined], [entry]],
  [{ records: [entry, null] }, [entry]],
  [{ datas: [entry] }, [entry]],
  [{ records: entry }, []],
  [entry, []],
  ['暂无', []],
  [null, []],
])('of %j the list is %j', (answer, list) => {
  expect(listOf(answer as ListAnswer<object>)).toEqual(list)
})

it('closes the gaps between the records of an answer', () => {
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
])('of %j the text is "%s" and its parts are %j', (value, text, parts) => {
  expect(textOf(value)).toBe(text)
  expect(partsOf(value, ';')).toEqual(parts)
})
