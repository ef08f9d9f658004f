import type { Page } from '@playwright/test'

/** Features that older browsers lack, and that `src/start/polyfills.ts` adds for the app. */
export const added = ['Array.prototype.at', 'Array.prototype.findLast', 'Object.hasOwn', 'HTMLElement.prototype.inert']

/** Features that many phones lack, and that nothing adds. A package that begins to use one breaks the app there. */
export const missing = [
  ...['structuredClone', 'crypto.randomUUID', 'AbortSignal.any', 'AbortSignal.timeout', 'URL.canParse', 'URL.parse'],
  ...['findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'].map((name) => `Array.prototype.${name}`),
  ...['Array.fromAsync', 'Object.groupBy', 'Map.groupBy', 'Promise.try', 'Promise.withResolvers', 'RegExp.escape'],
  ...['difference', 'intersection', 'isSubsetOf', 'union'].map((name) => `Set.prototype.${name}`),
  ...['drop', 'filter', 'find', 'map', 'some', 'take', 'toArray'].map((name) => `Iterator.prototype.${name}`),
]

/** Removes these features from the browser before each document loads. */
export const forget = (page: Page, paths: string[]) =>
  page.addInitScript((all) => {
    for (const path of all) {
      const names = path.split('.')
      const name = names.pop()!
      const owner = names.reduce<object | undefined>((from, key) => from && Reflect.get(from, key), window)
      if (owner) Reflect.deleteProperty(owner, name)
    }
  }, paths)
