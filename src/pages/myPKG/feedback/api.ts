import { findBan } from '@/utils/findBan'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import type { PageQuery } from '@/utils/usePagedList'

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

export const createSuggestion = (suggestion: { suggestionContent: string; image: string[] }) =>
  $http.ask('/suggestion/create', suggestion)

export const fetchSuggestions = ({ pageNo, pageSize }: PageQuery) =>
  $http.load<Page<Suggestion>>('/suggestion/queryForPage', { pageNo, pageSize })
