/** The text of a record that the operator may have written with an editor for web pages. */
export function plainText(html: string | null | undefined): string {
  if (!html || !/[<&]/.test(html)) return html ?? ''
  // Nothing in a parsed document loads or runs.
  return new DOMParser().parseFromString(html, 'text/html').body.textContent?.trim() ?? ''
}
