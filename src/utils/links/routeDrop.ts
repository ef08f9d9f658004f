import { top } from '@/kit/nav'
import { showToast } from '@/kit/ui'

/** Loads the code for links. This happens when the app is idle, or at the first tap. */
export const prepareLinks = () => import('./contentLinks')

let newest = 0

/**
 * Opens the page that a link of the operator's content points to, on top of the current page or in its place. `type` is
 * the kind of the content, `query` nearly always "id=" and its id. Resolves when the page is there; never rejects.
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
  // The visitor may have left the page while the code was loading, or have tapped something else.
  if (top.value !== page || mine !== newest) return
  if (links) await links.openLink(type, query, push)
  else showToast('网络异常，请稍后重试')
}

/** A link in a record of the back end. */
export interface ContentLink {
  type?: string | null
  sourceId?: string | null
}

/** The query of a record's link; empty if there is no link. One kind always opens the same page, and needs no id. */
export const queryOf = ({ type, sourceId }: ContentLink): string =>
  sourceId || type === 'questionnaire-look' ? `id=${encodeURIComponent(sourceId ?? '')}` : ''

/** Opens the link of a record, if there is one. */
export const followLink = (link: ContentLink | null | undefined): Promise<void> =>
  routeDrop(link?.type, link && queryOf(link))

/** Prefetches what the link needs, while the visitor still sees that it was tapped. */
export async function prepareLink(type: string | null | undefined, query: string | null | undefined): Promise<void> {
  // Errors are ignored here: the page or the tap itself will show them.
  if (type && query)
    await prepareLinks()
      .then((links) => links.prepareLink(type, query))
      .catch(() => {})
}
