import { computed, inject, nextTick, onBeforeMount, onBeforeUnmount, onUnmounted, ref, watch } from 'vue'
import type { InjectionKey, Ref } from 'vue'
import { back, interceptBack, isAtEnd, on, replace, top } from './nav'
import type { Entry, Hook, Page, PageEvents, PageMembers } from './nav'
import { readSession, writeSession } from './session'
import { showDialog, showToast, whileLoading } from './ui'
import type { DialogOptions } from './ui'

/** Functions for a page's setup. Components inside a page may call them too. */

export const entryKey: InjectionKey<Entry> = Symbol('page')

function useEntry(): Entry {
  const entry = inject(entryKey)
  if (!entry) throw new Error('Only pages and the components inside them have a page')
  return entry
}

function addHook(hook: Hook, run: (...args: never[]) => unknown): void {
  onBeforeUnmount(on(hook, run, useEntry()))
}

/** Returns the page object. `members` are shared: refs and functions that other pages read, write and call. */
export function usePage(members?: { [K in keyof PageMembers]?: PageMembers[K] | Ref<PageMembers[K]> }): Page {
  return Object.assign(useEntry().page, members)
}

/** Returns a function that calls the opener's listeners. They are lost in a reload: use a store for important data. */
export function useOpener(): <E extends keyof PageEvents>(event: E, ...args: PageEvents[E]) => void {
  const { listeners } = useEntry()
  return (event, ...args) => listeners[event]?.(...args)
}

/** Identifies this page among others with the same URL. Stays the same after a reload. */
export const usePageKey = (): number => useEntry().key

/**
 * Returns a function that closes this page when its work is done, or replaces it with the page at `url`. It does
 * nothing if the visitor has left the page.
 */
export function useClose(): (url?: string) => Promise<void> {
  const entry = useEntry()
  return async (url) => {
    if (top.value !== entry) return
    if (url) void replace(url)
    else await back()
  }
}

/**
 * For a page that must not do its work twice. `finish` saves that the work is done. `finished` is true if the browser's
 * "forward" has brought the page back after that.
 */
export function useFinished(): { finished: boolean; finish: () => void } {
  const name = `finished/${useEntry().key}`
  return { finished: Boolean(readSession(name)), finish: () => writeSession(name, true) }
}

/**
 * Returns a `showDialog` for this page, for use after a wait: `showDialog` itself takes the page that is in front by
 * then. The dialog is hidden while another page covers this one. It resolves with `false` if this page is closed.
 */
export function useDialog(): (options: DialogOptions) => Promise<boolean> {
  const entry = useEntry()
  return (options) => showDialog(options, entry)
}

/** Returns a `whileLoading` for this page, for use after a wait: it doesn't block a page that has been opened since. */
export function useWhileLoading(): typeof whileLoading {
  const page = useEntry()
  return (work, text, options) => whileLoading(work, text, { ...options, page })
}

/** Runs once, after the setup and before the page is rendered. */
export function onLoad(run: (query: Record<string, string>) => unknown): void {
  const { page } = useEntry()
  onBeforeMount(() => run(page.options))
}

/** Runs when the page comes to the front: after opening, when it is uncovered, and when the app comes to the front. */
export const onShow = (run: () => unknown) => addHook('show', run)
export const onHide = (run: () => unknown) => addHook('hide', run)
/** Runs when the visitor opens the page or returns from another one, but not when only the app comes to the front. */
export function onEnter(run: () => unknown): void {
  let away = true
  onHide(() => (away = document.visibilityState !== 'hidden'))
  onShow(() => away && run())
}
/** Runs when the page has closed, after `onHide`. */
export const onUnload = (run: () => unknown) => onUnmounted(run)
/** Returns a function that says whether the page or component is still open, as its work may outlast it. */
export function useIsOpen(): () => boolean {
  let isOpen = true
  onUnmounted(() => (isOpen = false))
  return () => isOpen
}
export const onReachBottom = (run: () => unknown) => addHook('reachBottom', run)
/** Runs when the page is pulled down. The indicator stays until the returned promise has settled. */
export const onRefresh = (run: () => unknown) => addHook('refresh', run)
export const onScroll = (run: (scrollTop: number) => unknown) => addHook('scroll', run)
/** Runs when "back" is pressed. Return true to keep the page open. `isOpen`: whether there is something to close. */
export function onBack(run: () => boolean | void, isOpen = () => true): void {
  const entry = useEntry()
  addHook('back', () => isOpen() && run())
  watch(
    () => isOpen() && top.value === entry,
    (holds) => holds && interceptBack(),
    { immediate: true },
  )
}

/** "Back" closes this popup before the page. */
export function closeOnBack(open: Ref<boolean>): void {
  onBack(
    () => {
      open.value = false
      return true
    },
    () => open.value,
  )
}

/** Blocks "back" while `busy` is true, and shows the reason, so that visitors don't leave half-way. */
export function blockBackWhile(busy: Ref<boolean>, reason = '正在提交，请稍候'): void {
  onBack(
    () => {
      showToast(reason)
      return true
    },
    () => busy.value,
  )
}

/**
 * Blocks "back" until the work is done or calls `answered`. Otherwise a visitor could leave, find everything unchanged,
 * and send it again.
 */
export function useBlockBack(): <T>(work: (answered: () => void) => Promise<T>) => Promise<T> {
  const busy = ref(false)
  blockBackWhile(busy)
  return async (work) => {
    const answered = () => void (busy.value = false)
    busy.value = true
    try {
      return await work(answered)
    } finally {
      answered()
    }
  }
}

/** Most responses arrive much sooner. Without a signal, a request takes a minute to fail. */
const MAX_BLOCK_MS = 10_000

/**
 * `useBlockBack` for work that is neither lost nor done twice if the visitor leaves. They had better see the outcome,
 * but "back" is blocked for `MAX_BLOCK_MS` at most.
 */
export function useBlockBackBriefly(): <T>(work: () => Promise<T>) => Promise<T> {
  const blockBack = useBlockBack()
  return (work) =>
    blockBack((answered) => {
      const timer = setTimeout(answered, MAX_BLOCK_MS)
      return work().finally(() => clearTimeout(timer))
    })
}

/**
 * Whether another page covers this one. Popups then hide by themselves if their `show` is a `v-model`. Otherwise their
 * `show` must be false while this is true.
 */
export function useCovered(): Readonly<Ref<boolean>> {
  const entry = useEntry()
  return computed(() => top.value !== entry)
}

/** Scrolls the page to an offset in px, once the page has been updated. */
export function usePageScroll(): (top: number, animated?: boolean) => Promise<void> {
  const entry = useEntry()
  return async (top, animated = true) => {
    await nextTick()
    entry.scroller?.scrollTo({ top, behavior: animated ? 'smooth' : 'auto' })
  }
}

/** Returns a function that says whether the page is scrolled to its current end. False while another page covers it. */
export function usePageEnd(): () => boolean {
  const entry = useEntry()
  return () => Boolean(entry.scroller?.clientHeight) && isAtEnd(entry.scroller!)
}
