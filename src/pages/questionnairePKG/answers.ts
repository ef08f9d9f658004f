import { partsOf, textOf } from '@/utils/requests/oddAnswers'
import type { Question, Questionnaire } from './api'

/** A text, or the values of the chosen options. */
export type Answer = string | string[]

/** The visitor's answers so far. If one is missing, the question's saved `answerVal` counts. */
export type Answers = Record<string, Answer>

export const isChoice = ({ itemType }: Question): boolean => Number(itemType) === 1
export const isMultiple = (question: Question): boolean => isChoice(question) && Number(question.multipleFlag) === 1

/** The key of an answer. The title is part of it, because the operator may change the questions in the meantime. */
const keyOf = ({ itemTitle }: Question, index: number) => `${index} ${itemTitle}`

export function answerTo(question: Question, index: number, answers: Answers = {}): Answer {
  const { answerVal } = question
  return answers[keyOf(question, index)] ?? (isMultiple(question) ? partsOf(answerVal) : textOf(answerVal))
}

export function setAnswer(question: Question, index: number, answers: Answers, answer: Answer): void {
  answers[keyOf(question, index)] = answer
}

/** The index of the first required question without an answer, or -1. */
export const findUnanswered = (questions: Question[], answers: Answers): number =>
  questions.findIndex(
    (question, index) => Number(question.fillFlag) === 1 && !answerTo(question, index, answers).length,
  )

/** The questions as they are submitted, each with its answer as a string. */
export const withAnswers = (questions: Question[], answers: Answers): Question[] =>
  questions.map((question, index) => ({ ...question, answerVal: `${answerTo(question, index, answers)}` }))

/** A record that was chosen on a page of its own. */
export interface Choice {
  id: string
  name: string
}

/** The fields that some questionnaires have above their questions. */
export interface Head {
  organisation: Choice | null
  agency: Choice | null
  eventStartTime: string
  eventEndTime: string
}

export const isHeadComplete = (questionnaire: Questionnaire, head: Head): boolean =>
  (Number(questionnaire.orgFillFlag) !== 1 || Boolean(head.organisation?.id)) &&
  (Number(questionnaire.travelAgencyFillFlag) !== 1 || Boolean(head.agency?.id)) &&
  (Number(questionnaire.timeFillFlag) !== 1 || Boolean(head.eventStartTime && head.eventEndTime))
