import type { Page } from '@playwright/test'

/**
 * The network loses a script until what this returns is called. As many browsers do, this one then remembers an
 * `import()` that has failed; Chromium has forgotten them since version 156.
 */
export async function loseCode(page: Page, file: RegExp): Promise<() => void> {
  let isLost = true
  const remembered = new Set<string>()
  await page.route(file, (route) => {
    const url = route.request().url()
    const isImport = route.request().resourceType() === 'script'
    if (isLost && isImport) remembered.add(url)
    return isLost || (isImport && remembered.has(url)) ? route.abort() : route.continue()
  })
  return () => void (isLost = false)
}
