import { createApp, h } from 'vue'
import { createPinia } from 'pinia'
import type { Component } from 'vue'
import { installGlobals } from '@/globals'
import { pages } from '@/pages'
import PageStack from './PageStack.vue'
import { live, runHooks, start, top } from './nav'
import type { Entry } from './nav'
import { entryKey } from './page'

const Blank: Component = { render: () => h('p') }

/**
 * Starts the app's page stack in a unit test, with blank pages but for those given. Call it once in a test file, as
 * `beforeAll(() => startPages())`: what it gives is run at the end, when there is soon no window left to draw in.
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

/** Runs what a page's setup calls, and draws nothing. A further one with the same key is that page after a reload. */
export function setUpPage<T>(setup: () => T, key = 1) {
  const entry = { key, hooks: {} } as Entry
  let made!: T
  const app = createApp({ setup: () => void (made = setup()), render: () => '' }).provide(entryKey, entry)
  app.mount(document.createElement('div'))
  // Its questions are asked.
  live.value = [...live.value, entry]
  return { ...made, close: () => app.unmount(), keepsOnBack: () => runHooks(entry, 'back').includes(true) }
}

/** Returns the topmost button with this text or label, apart from a countdown such as "(14:59)". Throws if there is none. */
export function button(text: string): HTMLButtonElement {
  const found = [...document.querySelectorAll('button')]
    .filter((one) =>
      [one.textContent?.replace(/\([\d:]+\)$/, '').trim(), one.getAttribute('aria-label')].includes(text),
    )
    .pop()
  if (!found) throw new Error(`There is no button "${text}"`)
  return found
}

/** The address of the page in front. */
export const shownUrl = (): string | undefined => top.value?.url
