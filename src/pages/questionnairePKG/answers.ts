import { partsOf, textOf } from '@/utils/oddAnswers'
import type { Question, Questionnaire } from './api'

/** One text, or the values of the options that are ticked. */
export type Answer = string | string[]

/** What a visitor has answered so far. What is missing stands as the back end has it. */
export type Answers = Record<string, Answer>

export const isChoice = ({ itemType }: Question): boolean => Number(itemType) === 1
export const isMultiple = (question: Question): boolean => isChoice(question) && Number(question.multipleFlag) === 1

/** Under what an answer is kept. An answer never comes to another question, if the operator changes some meanwhile. */
const keyOf = ({ itemTitle }: Question, index: number) => `${index} ${itemTitle}`

export function answerTo(question: Question, index: number, answers: Answers = {}): Answer {
  const { answerVal } = question
  return answers[keyOf(question, index)] ?? (isMultiple(question) ? partsOf(answerVal) : textOf(answerVal))
}

export function setAnswer(question: Question, index: number, answers: Answers, answer: Answer): void {
  answers[keyOf(question, index)] = answer
}

/** The first required question without an answer; -1 where there is none. */
export const findUnanswered = (questions: Question[], answers: Answers): number =>
  questions.findIndex(
    (question, index) => Number(question.fillFlag) === 1 && !answerTo(question, index, answers).length,
  )

/** The questions as they go back, each with its answer as a text. */
export const withAnswers = (questions: Question[], answers: Answers): Question[] =>
  questions.map((question, index) => ({ ...question, answerVal: `${answerTo(question, index, answers)}` }))

/** Something that was chosen on a page of its own. */
export interface Choice {
  id: string
  name: string
}

/** What some questionnaires ask for above their questions. */
export interface Head {
  organisation: Choice | null
  agency: Choice | null
  eventStartTime: string
  eventEndTime: string
}

export const isHeadComplete = (asked: Questionnaire, head: Head): boolean =>
  (Number(asked.orgFillFlag) !== 1 || Boolean(head.organisation?.id)) &&
  (Number(asked.travelAgencyFillFlag) !== 1 || Boolean(head.agency?.id)) &&
  (Number(asked.timeFillFlag) !== 1 || Boolean(head.eventStartTime && head.eventEndTime))
