import type { Page } from '@playwright/test'

/**
 * Makes a script fail to load until the returned function is called. After that, an `import()` that has failed keeps
 * failing, as in many browsers. Since version 156, Chromium itself retries.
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
