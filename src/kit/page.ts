import { computed, inject, nextTick, onBeforeMount, onBeforeUnmount, onUnmounted, ref, watch } from 'vue'
import type { InjectionKey, Ref } from 'vue'
import { back, interceptBack, isAtEnd, on, replace, top } from './nav'
import type { Entry, Hook, Page, PageEvents, PageMembers } from './nav'
import { readSession, writeSession } from './session'
import { showDialog, showToast, whileLoading } from './ui'
import type { DialogOptions } from './ui'

/** What a page's setup calls. Components inside a page may call them too. */

export const entryKey: InjectionKey<Entry> = Symbol('page')

function useEntry(): Entry {
  const entry = inject(entryKey)
  if (!entry) throw new Error('Only pages and the components inside them have a page')
  return entry
}

function addHook(hook: Hook, run: (...args: never[]) => unknown): void {
  onBeforeUnmount(on(hook, run, useEntry()))
}

/** The page object. Members given here are shared: refs and functions that other pages read, write and call. */
export function usePage(members?: { [K in keyof PageMembers]?: PageMembers[K] | Ref<PageMembers[K]> }): Page {
  return Object.assign(useEntry().page, members)
}

/** Calls the listeners that the opening page gave. After a reload there are none: send what matters through a store. */
export function useOpener(): <E extends keyof PageEvents>(event: E, ...args: PageEvents[E]) => void {
  const { listeners } = useEntry()
  return (event, ...args) => listeners[event]?.(...args)
}

/** What tells this page from others of the same address. It outlives a reload. */
export const usePageKey = (): number => useEntry().key

/**
 * Closes this page, for when its work is done; with an address, that page takes its place.
 * If the visitor has left it meanwhile, nothing else is closed.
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
 * For a page that must not do its work twice: `finish` notes that it is done, and `finished` is true where the browser's
 * "forward" has brought it back.
 */
export function useFinished(): { finished: boolean; finish: () => void } {
  const name = `finished/${useEntry().key}`
  return { finished: Boolean(readSession(name)), finish: () => writeSession(name, true) }
}

/**
 * Asks a question of this page, for when what it is about has taken its time: `showDialog` asks one of the page that is
 * in front by now. It waits while the visitor is on another page; once this one is closed, the answer is no.
 */
export function useDialog(): (options: DialogOptions) => Promise<boolean> {
  const entry = useEntry()
  return (options) => showDialog(options, entry)
}

/** The loading overlay of this page, for work that begins after a wait: who has gone on meanwhile isn't kept from the next. */
export function useWhileLoading(): typeof whileLoading {
  const page = useEntry()
  return (work, text, options) => whileLoading(work, text, { ...options, page })
}

/** Runs once, when all of the setup exists, before the page is drawn. */
export function onLoad(run: (query: Record<string, string>) => unknown): void {
  const { page } = useEntry()
  onBeforeMount(() => run(page.options))
}

/** The page is in front: after its opening, when it is uncovered, and when the app comes to the front. */
export const onShow = (run: () => unknown) => addHook('show', run)
export const onHide = (run: () => unknown) => addHook('hide', run)
/** The visitor comes to the page, or back to it from another one; not when only the app comes to the front. */
export function onEnter(run: () => unknown): void {
  let away = true
  onHide(() => (away = document.visibilityState !== 'hidden'))
  onShow(() => away && run())
}
/** The page was closed. `onHide` has run before. */
export const onUnload = (run: () => unknown) => onUnmounted(run)
/** Tells whether the page, or the part of it that asks, is still there: what began on it may end after it was closed. */
export function useIsOpen(): () => boolean {
  let isOpen = true
  onUnmounted(() => (isOpen = false))
  return () => isOpen
}
export const onReachBottom = (run: () => unknown) => addHook('reachBottom', run)
/** Pulled down. The indicator stays until the returned promise has settled. */
export const onRefresh = (run: () => unknown) => addHook('refresh', run)
export const onScroll = (run: (scrollTop: number) => unknown) => addHook('scroll', run)
/** "Back" was pressed; true keeps the page. `isOpen`: while there is something that it can close. */
export function onBack(run: () => boolean | void, isOpen = () => true): void {
  const entry = useEntry()
  addHook('back', () => isOpen() && run())
  watch(
    () => isOpen() && top.value === entry,
    (holds) => holds && interceptBack(),
    { immediate: true },
  )
}

/** "Back" closes this popup first. */
export function closeOnBack(open: Ref<boolean>): void {
  onBack(
    () => {
      open.value = false
      return true
    },
    () => open.value,
  )
}

/** "Back" keeps the page while this lasts, and says why: nobody leaves half-way. */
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
 * "Back" keeps the page while this work lasts, or until it calls `answered`: who left meanwhile would find everything as it
 * was, and send the same again.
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

/** Most answers are there long before. Without a signal a request takes a minute to fail. */
const PATIENCE_MS = 10_000

/**
 * `useBlockBack` for what is neither lost nor done twice where the visitor leaves: they had better see what comes of it, but
 * nobody is kept for long.
 */
export function useBlockBackBriefly(): <T>(work: () => Promise<T>) => Promise<T> {
  const blockBack = useBlockBack()
  return (work) =>
    blockBack((answered) => {
      const timer = setTimeout(answered, PATIENCE_MS)
      return work().finally(() => clearTimeout(timer))
    })
}

/**
 * Whether another page lies over this one. Popups hide by themselves then, if their `show` is a `v-model`; where it is
 * not, it has to count this in.
 */
export function useCovered(): Readonly<Ref<boolean>> {
  const entry = useEntry()
  return computed(() => top.value !== entry)
}

/** Scrolls the page to an offset in px, once it is drawn. */
export function usePageScroll(): (top: number, animated?: boolean) => Promise<void> {
  const entry = useEntry()
  return async (top, animated = true) => {
    await nextTick()
    entry.scroller?.scrollTo({ top, behavior: animated ? 'smooth' : 'auto' })
  }
}

/** Tells whether the page, as it is drawn now, has nothing more below. False while it is covered. */
export function usePageEnd(): () => boolean {
  const entry = useEntry()
  return () => Boolean(entry.scroller?.clientHeight) && isAtEnd(entry.scroller!)
}
