import { top } from '@/kit/nav'
import { showToast } from '@/kit/ui'

/** The links' code comes when the app is idle, or with the first tap. */
export const prepareLinks = () => import('./contentLinks')

let newest = 0

/**
 * Opens the page that a link of the operator's content points at, on top of the current page or in its place: `type` is
 * the kind of the content, `query` nearly always "id=" and its id. Settles when the page is there; never rejects.
 */
export async function routeDrop(
  type: string | null | undefined,
  query: string | null | undefined,
  push = true,
): Promise<void> {
  if (!type || !query) return
  const page = top.value
  const mine = ++newest
  const links = await prepareLinks().catch(() => undefined)
  // The visitor may have gone elsewhere while the code was on its way, or have tapped something else.
  if (top.value !== page || mine !== newest) return
  if (links) await links.openLink(type, query, push)
  else showToast('网络异常，请稍后重试')
}

/** What records of the back end point at. */
export interface ContentLink {
  type?: string | null
  sourceId?: string | null
}

/** The query of a record's link; empty where it points at nothing. One kind is always the same page. */
export const queryOf = ({ type, sourceId }: ContentLink): string =>
  sourceId || type === 'questionnaire-look' ? `id=${encodeURIComponent(sourceId ?? '')}` : ''

/** Opens what a record points at, if anything. */
export const followLink = (link: ContentLink | null | undefined): Promise<void> =>
  routeDrop(link?.type, link && queryOf(link))

/** Fetches what the link will need, while the visitor still sees that it was tapped. */
export async function prepareLink(type: string | null | undefined, query: string | null | undefined): Promise<void> {
  // What goes wrong here the page will tell, or the tap itself.
  if (type && query)
    await prepareLinks()
      .then((links) => links.prepareLink(type, query))
      .catch(() => {})
}
