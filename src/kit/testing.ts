import { createApp, h, reactive } from 'vue'
import { createPinia } from 'pinia'
import type { Component } from 'vue'
import { installGlobals } from '@/globals'
import { pages } from '@/pages'
import PageStack from './PageStack.vue'
import { mountedEntries, runHooks, start, top } from './nav'
import type { Entry } from './nav'
import { entryKey } from './page'

const Blank: Component = { render: () => h('p') }

/**
 * Starts the app's page stack in a unit test. Pages that aren't in `own` are blank. Call this once in a test file, as
 * `beforeAll(() => startPages())`: Vitest runs the returned function at the end, and so unmounts the app before its
 * window is gone.
 */
export function startPages(
  own: Record<string, Component> = {},
  home = '/pages/home/main',
  root: Component = PageStack,
): () => void {
  start({ home, pages, load: async (route) => ({ default: own[route] ?? Blank }) })
  const app = createApp(root).use(createPinia())
  installGlobals(app)
  app.mount(document.body.appendChild(document.createElement('div')))
  return () => app.unmount()
}

/** Runs a page's setup without rendering anything. A second call with the same key simulates a reload. */
export function setUpPage<T>(setup: () => T, key = 1) {
  const entry = { key, hooks: {}, page: reactive({}) } as Entry
  let made!: T
  const app = createApp({ setup: () => void (made = setup()), render: () => '' }).provide(entryKey, entry)
  app.mount(document.createElement('div'))
  // Without this, its dialogs would be cancelled at once.
  mountedEntries.value = [...mountedEntries.value, entry]
  function close() {
    mountedEntries.value = mountedEntries.value.filter((one) => one !== entry)
    app.unmount()
  }
  return { ...made, close, keepsOnBack: () => runHooks(entry, 'back').includes(true) }
}

/** Returns the topmost button with this text or label, ignoring a countdown like "(14:59)". Throws if none exists. */
export function button(text: string): HTMLButtonElement {
  const found = [...document.querySelectorAll('button')]
    .filter((one) =>
      [one.textContent?.replace(/\([\d:]+\)$/, '').trim(), one.getAttribute('aria-label')].includes(text),
    )
    .pop()
  if (!found) throw new Error(`There is no button "${text}"`)
  return found
}

/** Sends the app to the background, or brings it back to the front. */
export function setVisibility(visibility: DocumentVisibilityState): void {
  Object.defineProperties(document, {
    visibilityState: { get: () => visibility, configurable: true },
    hidden: { get: () => visibility === 'hidden', configurable: true },
  })
  document.dispatchEvent(new Event('visibilitychange'))
}

/** Returns the URL of the page in front. */
export const shownUrl = (): string | undefined => top.value?.url
