/*
 * Checks how a questionnaire's answers are looked up, searched for gaps and turned into strings
 * for submission. `setAnswer` writes into a plain object, which `withAnswers` then reads together
 * with the questions' saved answers.
 */
import { expect, it } from 'vitest'
import { findUnanswered, setAnswer, withAnswers } from './answers'
import type { Answers } from './answers'
import type { Question } from './api'

const options = ['A', 'B', 'C'].map((optionVal) => ({ optionName: optionVal, optionVal }))
const several: Question = { itemTitle: '去了哪里', itemType: 1, multipleFlag: 1, fillFlag: 1, optionList: options }
const note: Question = { itemTitle: '留言', itemType: 2, fillFlag: 0 }
const name: Question = { itemTitle: '称呼', itemType: 2, fillFlag: 1 }

it.each<[string, Question[], number]>([
  ['finds a list in which nothing is ticked', [note, { ...several, answerVal: '' }], 1],
  ['accepts a space as an answer', [{ ...name, answerVal: ' ' }], -1],
  ['ignores an optional question', [note, { ...several, answerVal: 'A,C' }], -1],
])('%s', (_, questions, found) => {
  // No new answers are passed, so the saved `answerVal` decides. In the first row `note` is
  // skipped as optional, which leaves `several` at index 1.
  expect(findUnanswered(questions, {})).toBe(found)
})

it('returns the questions unchanged, with their answers as strings', () => {
  const answers: Answers = {}
  const saved = { ...several, answerVal: 'A,C' }
  // Stored under the key `1 称呼`. Once `note` stands at index 1, its key `1 留言` finds nothing.
  setAnswer(name, 1, answers, '周闻')
  setAnswer(several, 2, answers, ['C', 'B'])
  expect(withAnswers([saved, name, several, note], answers)).toEqual([
    saved,
    { ...name, answerVal: '周闻' },
    { ...several, answerVal: 'C,B' },
    { ...note, answerVal: '' },
  ])
  // The operator has replaced `name` with another question in the meantime.
  expect(withAnswers([saved, note], answers)[1]!.answerVal).toBe('')
})
