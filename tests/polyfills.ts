import type { Page } from '@playwright/test'

/** What the app uses of it is added there by `src/start/polyfills.ts`. */
export const added = ['Array.prototype.at', 'Array.prototype.findLast', 'Object.hasOwn', 'HTMLElement.prototype.inert']

/** What many phones don't have, and nothing adds there. A package that begins to use it breaks the app for them. */
export const missing = [
  ...['structuredClone', 'crypto.randomUUID', 'AbortSignal.any', 'AbortSignal.timeout', 'URL.canParse', 'URL.parse'],
  ...['findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'].map((name) => `Array.prototype.${name}`),
  ...['Array.fromAsync', 'Object.groupBy', 'Map.groupBy', 'Promise.try', 'Promise.withResolvers', 'RegExp.escape'],
  ...['difference', 'intersection', 'isSubsetOf', 'union'].map((name) => `Set.prototype.${name}`),
  ...['drop', 'filter', 'find', 'map', 'some', 'take', 'toArray'].map((name) => `Iterator.prototype.${name}`),
]

/** The browser forgets these as soon as a document begins. */
export const forget = (page: Page, paths: string[]) =>
  page.addInitScript((all) => {
    for (const path of all) {
      const names = path.split('.')
      const name = names.pop()!
      const owner = names.reduce<object | undefined>((from, key) => from && Reflect.get(from, key), window)
      if (owner) Reflect.deleteProperty(owner, name)
    }
  }, paths)
