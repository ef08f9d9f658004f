import { findBan } from '@/utils/findBan'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { addOnce, matches } from '@/utils/lostAnswers'
import { listOf } from '@/utils/oddAnswers'

/** What many have asked before, with the operator's answer. */
export interface CommonProblem {
  problem: string
  answer: string
}

/** What a visitor has written to the operator. */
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

/** The same among what the visitor has written lately: the newest one, which may have its answer already. */
export async function findWritten({ suggestionContent, image }: NewSuggestion): Promise<Suggestion | undefined> {
  const newest = listOf(await fetchSuggestions({ pageNo: 1, pageSize: 10 }))
  return newest.find((one) => matches(one, { suggestionContent, image }))
}

/** Writes to the operator, unless the same waits for its answer already: the answer to an earlier try may have got lost. */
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
