import DOMPurify from 'dompurify'

/**
 * The tags and attributes that editors may use. Everything else is removed: scripts, frames and forms with their
 * content, unknown tags and attributes, and URLs that are neither web addresses, nor phone numbers, nor links of the
 * app. Classes are removed too, as the app's own styles would apply to them.
 */
const tags = `a abbr address article aside audio b blockquote br caption center cite code col colgroup dd del details
  dfn div dl dt em figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i img ins kbd label li main mark nav ol p
  picture pre q rp rt ruby s samp section small source span strike strong sub summary sup table tbody td tfoot th thead
  time tr tt u ul var video wbr`
const attributes = `align alt author autoplay bgcolor border cellpadding cellspacing cite color colspan controls
  data-name data-poster data-type data-value datetime dir face height href id lang loop muted open poster rowspan size
  span src start style title type valign width`

const config = {
  ALLOWED_TAGS: tags.split(/\s+/),
  ALLOWED_ATTR: attributes.split(/\s+/),
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
  // A link of the app is a kind and a query, such as "scenic?id=12": no scheme at all.
  ALLOWED_URI_REGEXP: /^(?:https?:|tel:|(?![a-z][a-z\d+.-]*:))/i,
  RETURN_DOM_FRAGMENT: true,
} as const

// A separate instance, as the hook is for these texts only.
const purify = DOMPurify(window)

purify.addHook('afterSanitizeAttributes', (element) => {
  const { style } = element as HTMLElement
  // A text must neither lie over the app nor run out of the screen.
  if (style?.position && style.position !== 'relative') style.removeProperty('position')
  if (style?.whiteSpace === 'nowrap') style.removeProperty('white-space')
  if (style?.whiteSpace === 'pre') style.whiteSpace = 'pre-wrap'
  // Without it, screen readers read out the URL.
  if (element.nodeName === 'IMG' && !element.hasAttribute('alt')) element.setAttribute('alt', '')
})

/** Turns HTML of the back end into elements that can do no harm. */
export function cleanHtml(html: string): DocumentFragment {
  // Texts made for mini programs have a tag of their own for what is a span everywhere else.
  return purify.sanitize(html.replace(/<(\/?)text\b/gi, '<$1span'), config)!
}
