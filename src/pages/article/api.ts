import { $imgBaseUrl } from '@/utils/globalMethods/pictures'
import { withQuery } from '@/kit/query'
import { $http } from '@/utils/requests/http'
import { fetchLinked } from '@/utils/links/linkedRecords'
import { textOf } from '@/utils/requests/oddAnswers'

/** A text by the operator's editors. */
export interface Article {
  id?: string
  name?: string | null
  /** 0: it has been withdrawn. */
  status?: number | string | null
  /** 11: a book. Its `richText` is the URL of a PDF file. */
  articleType?: number | string | null
  /** HTML. */
  richText?: string | null
  /** HTML, shown if there is no `richText`. */
  introduction?: string | null
  /** If set, the block of widgets with the id `plexaId` is shown instead of the text. */
  plexa?: boolean | null
  plexaId?: string | null
}

/** `null` if there is no such article, or if it has been withdrawn. */
export async function fetchArticle(query: Record<string, string>): Promise<Article | null> {
  const { id, linkId } = query
  const article: Article | null | undefined = id
    ? await $http.ask<Article>('/article/queryForDetail', { id })
    : linkId
      ? await $http.ask<Article>('/article/queryForDetailByLink', { linkId })
      : await fetchRecord(query)
  return !article || `${article.status}` === '0' ? null : article
}

/**
 * Loads a notice, news or another record that can be read like an article. The link names the fields with its title and
 * its text.
 */
async function fetchRecord({ url, detailId, method, nameKey, contentKey }: Record<string, string>) {
  const query = detailId ? { id: detailId } : {}
  const record = await fetchLinked<Record<string, unknown>>(url, query, method === 'get' ? 'GET' : 'POST')
  return (
    record && { ...record, name: textOf(record[nameKey || 'name']), richText: textOf(record[contentKey || 'richText']) }
  )
}

/** The URL of the web page that shows a book. `undefined` for other articles. */
export function readerOf({ articleType, richText, name }: Article): string | undefined {
  if (`${articleType}` !== '11') return
  return withQuery(`${$imgBaseUrl}/indexPKG/e-book/pdfReader/index.html`, { url: richText, title: name || '电子书' })
}
