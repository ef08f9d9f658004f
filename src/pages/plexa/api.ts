import type { AnswerValue } from '@/components/plexa/answers'
import { $http } from '@/utils/requests/http'

/** The answers to a questionnaire, by the fields of its questions. */
export type Answers = Record<string, AnswerValue>

export const submitAnswers = (questionnaireId: string, data: Answers) =>
  $http.ask('/questionnaireData/create', { questionnaireId, data })
