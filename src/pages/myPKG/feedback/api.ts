import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { addOnce, matches } from '@/utils/requests/lostAnswers'
import { listOf } from '@/utils/requests/oddAnswers'
import { findBan } from '@/utils/visitor/findBan'

/** A frequent question with the operator's answer. */
export interface CommonProblem {
  problem: string
  answer: string
}

/** A visitor's feedback to the operator. */
export interface Suggestion {
  suggestionTime: string
  suggestionContent: string
  image?: string[] | null
  replyContent?: string | null
  replyUserName?: string | null
  replyTime?: string | null
}

export const fetchCommonProblems = () => $http.ask<CommonProblem[]>('/common-problem/queryForList', { status: 1 })

export const findSuggestionBan = () => findBan('/suggestion/isSuggestionForbidden', '您暂时不能提交反馈')

type NewSuggestion = Pick<Suggestion, 'suggestionContent'> & { image: string[] }

/** Finds the visitor's newest feedback with the same content. The operator may have replied to it already. */
export async function findWritten(suggestion: NewSuggestion): Promise<Suggestion | undefined> {
  const newest = listOf(await fetchSuggestions({ pageNo: 1, pageSize: 10 }))
  return newest.find((one) => matches(one, suggestion))
}

/**
 * Sends feedback to the operator, unless the same is already waiting for a reply: the response to an earlier attempt
 * may have been lost.
 */
export const createSuggestion = (suggestion: NewSuggestion) =>
  addOnce(
    `suggestion/${suggestion.suggestionContent}`,
    () => $http.ask('/suggestion/create', { ...suggestion }).then(() => true),
    async () => {
      const written = await findWritten(suggestion)
      return (written && !written.replyContent) || undefined
    },
  )

export const fetchSuggestions = ({ pageNo, pageSize }: { pageNo: number; pageSize: number }) =>
  $http.load<Page<Suggestion>>('/suggestion/queryForPage', { pageNo, pageSize })
