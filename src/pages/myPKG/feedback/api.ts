import { findBan } from '@/utils/findBan'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { makeSure, says } from '@/utils/lostAnswers'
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

/** Where the answer got lost, what the visitor has written lately tells whether it was taken. */
export const createSuggestion = (suggestion: { suggestionContent: string; image: string[] }) =>
  makeSure(
    () => $http.ask('/suggestion/create', suggestion).then(() => true),
    async () => {
      const { suggestionContent } = suggestion
      const written = listOf(await fetchSuggestions({ pageNo: 1, pageSize: 10 }))
      return written.some((one) => !one.replyContent && says(one, { suggestionContent })) || undefined
    },
  )

export const fetchSuggestions = ({ pageNo, pageSize }: { pageNo: number; pageSize: number }) =>
  $http.load<Page<Suggestion>>('/suggestion/queryForPage', { pageNo, pageSize })
