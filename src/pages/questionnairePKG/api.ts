import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { ListResponse } from '@/utils/requests/oddAnswers'

/** The operator's questionnaires. For those built in the page editor, see `components/plexa`. */
const USER = `${settings.TQV_API}/questionnaire-user`

type Flag = 0 | 1

export interface Question {
  itemTitle: string
  /** 1: with options to choose from. All others are answered with a text. */
  itemType: number
  /** Several options may be chosen. */
  multipleFlag?: Flag | null
  /** An answer is required. */
  fillFlag?: Flag | null
  optionList?: { optionName: string; optionVal: string }[] | null
  /** A text, the value of an option, or the values of several, separated by commas. */
  answerVal?: string | null
}

export interface Questionnaire {
  questionnaireName: string
  /** 1: the visitor has submitted it. */
  status?: number | null
  /** -1 closed, 0 not yet open, 1 open, 2 over. */
  questionnaireStatus: number
  /** The other required fields: an organisation, a travel agency, the time of the event. */
  orgFillFlag?: Flag | null
  travelAgencyFillFlag?: Flag | null
  timeFillFlag?: Flag | null
  itemList?: Question[] | null
}

export interface AnswerSheet {
  questionnaireId: string
  orgId: string
  travelAgencyId: string
  eventStartTime: string
  eventEndTime: string
  itemList: Question[]
}

export const isSubmitted = ({ status }: Questionnaire): boolean => Number(status) === 1

export const fetchQuestionnaire = (questionnaireId: string): Promise<Questionnaire> =>
  $http.load(`${USER}/userQuestionnaireDetail`, { questionnaireId })

/** Reports to the operator that the visitor has begun to answer. Nothing depends on the response. */
export const noteBeginning = (questionnaireId: string): void =>
  void $http
    .post(`${USER}/answerQuestionnaire`, { questionnaireId }, { custom: { hideToast: true } })
    .catch(() => undefined)

/** Shows no message for a refusal: the caller does. */
export const submitAnswers = (sheet: AnswerSheet): Promise<unknown> =>
  $http.ask(`${USER}/submitQuestionnaire`, sheet, { custom: { hideToast: true } })

export interface Submitted {
  questionnaireId: string
  questionnaireName: string
  submitTime?: string | null
}

export const fetchSubmitted = async (): Promise<Submitted[]> =>
  listOf(await $http.ask<ListResponse<Submitted>>(`${USER}/userQuestionnaireList`, {}))

interface OrganisationPart {
  orgId: string
  title: string
}
/** A work unit or a trade union, with its parts. */
export interface Organisation extends OrganisationPart {
  children?: OrganisationPart[] | null
}

export const fetchOrganisations = async (orgName: string): Promise<Organisation[]> =>
  listOf(await $http.ask<ListResponse<Organisation>>('/questionnaire-org/treeListForSelect', { orgName }))

export interface TravelAgency {
  id: string
  name: string
}

export const fetchTravelAgencies = async (name: string): Promise<TravelAgency[]> =>
  listOf(await $http.ask<ListResponse<TravelAgency>>('/questionnaire-travel-agency/queryForList', { name }))
