/** Returns the plain text of a record's field that the operator may have written in an HTML editor. */
export function plainText(html: string | null | undefined): string {
  if (!html || !/[<&]/.test(html)) return html ?? ''
  // Nothing in a parsed document loads or runs.
  return new DOMParser().parseFromString(html, 'text/html').body.textContent?.trim() ?? ''
}
