import { computed, markRaw, nextTick, reactive, shallowReactive, shallowRef } from 'vue'
import type { Component } from 'vue'
import { report } from './errors'
import { decodeQuery, withQuery } from './query'
import type { Query } from './query'
import { readSession, writeSession } from './session'

/**
 * The stack of open pages. The browser's history follows it.
 *
 * Each operation changes the stack and the screen at once. The page's file then loads inside its frame, and the
 * matching step in the browser's history is queued. Every history entry holds the whole stack, so `adopt` handles back,
 * forward, a reload and a duplicated tab alike.
 */

/** A page's settings in the route table, `src/pages.ts`. */
export interface PageWindow {
  title?: string
  /** The page renders its own title bar and reaches under the status bar. */
  ownBar?: boolean
  barText?: 'white'
  barColor?: string
  /** The page can be pulled down to reload its content. */
  refresh?: boolean
  /** Only areas inside the page scroll. */
  noScroll?: boolean
  background?: string
  /** A tab page: it is switched to instead of opened, and kept alive. Android's back button leaves the app there. */
  tab?: boolean
  /** The page is needed even without a network, for example to show a ticket's code at the gate. */
  offline?: boolean
  /**
   * The page shows a record of the visitor's own, such as an order: always, or only if its URL has this query key. It
   * closes when another visitor signs in.
   */
  own?: true | string
  /** A map or video page that may be rendered natively. This app renders it like any other page. */
  native?: boolean
}

/** Members of the page object, through which pages share data and functions. Features add their own. */
export interface PageMembers {
  /** The content of the tapped card, so that the page can show it at once. Missing after a reload. */
  preview: { name: string; picture?: string }
  /** The host of a third-party web page inside this page: the title bar shows whose it is. */
  host: string
  /** The visitor has allowed the web page inside this page to use their location. */
  mayLocate: boolean
}

export interface Page extends Partial<PageMembers> {
  /** Without a leading "/" and without the query: "pages/home/main". */
  readonly route: string
  readonly options: Record<string, string>
  title: string
  /** The colour of the title and of the status bar's text. Black if `undefined`. */
  barText: 'white' | undefined
  /** How far the page is scrolled, in px. */
  scrollTop: number
}

/** The events that a page sends to the page that opened it, with their arguments. Features add their own. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageEvents {}
export type Listeners = { [E in keyof PageEvents]?: (...args: PageEvents[E]) => void }
export type Hook = 'show' | 'hide' | 'reachBottom' | 'refresh' | 'scroll' | 'back' | 'uncover'
type Run = (...args: never[]) => unknown

export interface Entry {
  /** `id` is unique to this instance; `key` is saved in the browser's history. */
  readonly id: symbol
  readonly key: number
  readonly url: string
  readonly window: PageWindow
  readonly page: Page
  readonly listeners: Listeners
  readonly hooks: Partial<Record<Hook, Set<Run>>>
  readonly ready: Promise<Page>
  readonly settle: { resolve: (page: Page) => void; reject: (reason: unknown) => void }
  component?: Component
  error?: unknown
  loading: boolean
  mounted: boolean
  shown: boolean
  /** The page shows a web page in a frame: see `holdFrame`. */
  framed?: boolean
  scroller?: HTMLElement
}

export interface PageFile {
  default: Component
  /** Requests the data that the page shows first. Call this when the page is about to be opened. */
  prefetch?: (query: Record<string, string>) => unknown
}

export interface NavOptions {
  home: string
  pages: Record<string, PageWindow>
  /** Loads the file of a page, by its route. */
  load: (route: string) => Promise<PageFile>
}

interface SavedStack {
  pages: [key: number, url: string][]
  /** This history entry only repeats the one before it: see `interceptBack`. */
  held?: boolean
  /** Set if the page shows a web page in a frame: `history.length` before the frame's own steps. See `holdFrame`. */
  framed?: number
}

/** The session value in which `closeOwn` saves `lastKey`: `own` pages with keys up to that one are closed. */
const CLOSED_OWN = 'closedOwnPages'

let options: NavOptions
// Keys are times. If the clock was set back, a new page must not look like a closed one.
let lastKey = readSession<number>(CLOSED_OWN) ?? 0

const stack = shallowRef<readonly Entry[]>([])
/** All pages in the document, in the order of their creation: moving a page would lose its scroll position. */
export const mountedEntries = shallowRef<readonly Entry[]>([])
export const top = computed(() => stack.value[stack.value.length - 1])

/** The open pages, bottom first. */
export const getPages = (): Page[] => stack.value.map((entry) => entry.page)

/** Whether the page directly below the one in front has this URL's route and its query values. */
export function isBelow(url: string): boolean {
  const below = stack.value[stack.value.length - 2]
  const [, query = ''] = url.split('?')
  return (
    below !== undefined &&
    routeOf(below.url) === routeOf(url) &&
    Object.entries(decodeQuery(query)).every(([key, value]) => below.page.options[key] === value)
  )
}

/** Every route that can be opened. */
export const getRoutes = (): string[] => Object.keys(options.pages)

const routeOf = (url: string) => url.split('?')[0]!
const absolute = (url: string) => (url.startsWith('/') ? url : `/${url}`)
const isTab = (url: string) => Boolean(options.pages[routeOf(url)]?.tab)

/* ---------- a page's life cycle ---------- */

/** Adds a hook to a page, by default to the top one. Returns a function that removes it. */
export function on(hook: Hook, run: Run, entry = top.value): () => void {
  const runs = (entry!.hooks[hook] ??= new Set())
  runs.add(run)
  return () => runs.delete(run)
}

/** Runs a page's hooks. If one throws, its error is reported and the others still run. */
export function runHooks(entry: Entry, hook: Hook, ...args: unknown[]): unknown[] {
  return [...(entry.hooks[hook] ?? [])].map((run) => runHook(run, ...args))
}

function runHook(run: Run, ...args: unknown[]): unknown {
  try {
    return (run as (...args: unknown[]) => unknown)(...args)
  } catch (error) {
    report(error)
  }
}

function updateShown(entry: Entry) {
  const shown = entry === top.value && entry.mounted && document.visibilityState !== 'hidden'
  if (shown === entry.shown) return
  entry.shown = shown
  runHooks(entry, shown ? 'show' : 'hide')
}

function createEntry(url: string, listeners: Listeners = {}, key = Math.max(lastKey + 1, Date.now())): Entry {
  lastKey = Math.max(lastKey, key)
  const route = routeOf(url)
  const window = options.pages[route]!
  let settle!: Entry['settle']
  const ready = new Promise<Page>((resolve, reject) => (settle = { resolve, reject }))
  // Most callers don't wait for the page; that must not count as an unhandled rejection.
  ready.catch(() => {})
  const page: Page = reactive({
    route: route.slice(1),
    options: decodeQuery(url.slice(route.length + 1)),
    title: window.title ?? '',
    barText: window.barText,
    scrollTop: 0,
  })
  return shallowReactive({
    id: Symbol(url),
    key,
    url,
    window,
    page,
    listeners,
    hooks: {},
    ready,
    settle,
    loading: false,
    mounted: false,
    shown: false,
  })
}

/** Page files that have loaded. Their pages are rendered at once, without an empty frame before them. */
const files = new Map<string, PageFile>()

async function fetchFile(route: string): Promise<PageFile> {
  const file = await options.load(route)
  files.set(route, file)
  return file
}

/** Loads the page's file; its frame shows the outcome. */
export async function loadEntry(entry: Entry): Promise<void> {
  if (entry.loading || entry.component) return
  entry.loading = true
  entry.error = undefined
  const route = `/${entry.page.route}`
  try {
    entry.component = markRaw((files.get(route) ?? (await fetchFile(route))).default)
  } catch (error) {
    report(error)
    failEntry(entry, error)
  } finally {
    entry.loading = false
  }
}

/**
 * Shows an error in place of the page. `open` and its like reject with `undefined`, as if the visitor had cancelled:
 * what their caller did before, such as placing an order, has succeeded.
 */
export function failEntry(entry: Entry, error: unknown): void {
  entry.mounted = false
  // Run the `hide` hooks, to end what the `show` hooks have started.
  updateShown(entry)
  entry.component = undefined
  entry.error = error
  entry.settle.reject(undefined)
}

export function mountedEntry(entry: Entry): void {
  entry.mounted = true
  updateShown(entry)
  entry.settle.resolve(entry.page)
}

/** Whether an element is scrolled to its end, or nearly so: it's time to load more. */
export const isAtEnd = ({ scrollTop, clientHeight, scrollHeight }: Element): boolean =>
  scrollTop + clientHeight >= scrollHeight - 50

/** Shows the given stack. Tab pages that aren't in it stay alive, unless `keepTabs` is false. */
function show(next: readonly Entry[], keepTabs = true): void {
  const before = top.value
  const after = next[next.length - 1]!
  const kept = mountedEntries.value.filter((entry) => next.includes(entry) || (keepTabs && entry.window.tab))
  const closed = mountedEntries.value.filter((entry) => !kept.includes(entry))
  stack.value = next
  if (before && before !== after) {
    // A field that keeps the focus would keep the keyboard open over the next page.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    updateShown(before)
  }
  mountedEntries.value = [...kept, ...next.filter((entry) => !kept.includes(entry))]
  rejectClosed(closed)
  // Let closed pages unmount before the next one is set up.
  void (closed.length ? nextTick(() => loadEntry(after)) : loadEntry(after))
  // The page only becomes visible again once the frames have been rendered.
  void nextTick(() => updateShown(after))
}

/**
 * Resets the pages with these keys, as a reload would: nothing that they show or hold is kept. The page in front stays
 * as it is; the others are rendered again when they are uncovered.
 */
export function resetPages(keys: readonly number[]): void {
  const old = mountedEntries.value.filter((entry) => keys.includes(entry.key) && entry !== top.value)
  const renewed = new Map(old.map((entry) => [entry, createEntry(entry.url, {}, entry.key)]))
  const exchange = (entry: Entry) => renewed.get(entry) ?? entry
  stack.value = stack.value.map(exchange)
  mountedEntries.value = mountedEntries.value.map(exchange)
  rejectClosed(old)
}

/**
 * Closes all pages that show a visitor's own records, except for the one in front. The browser's "back" and "forward"
 * don't bring them back either.
 */
export function closeOwn(): void {
  writeSession(CLOSED_OWN, lastKey)
  const rest = stack.value.filter((entry) => entry === top.value || !isClosedOwn(entry.key, entry.url))
  if (rest.length < stack.value.length) show(rest)
}

function isClosedOwn(key: number, url: string): boolean {
  const own = options.pages[routeOf(url)]?.own
  if (!own || key > (readSession<number>(CLOSED_OWN) ?? 0)) return false
  return own === true || Boolean(decodeQuery(url.slice(routeOf(url).length + 1))[own])
}

/** Rejects with `undefined`, as if the visitor had cancelled: a page that closes before it has opened hasn't failed. */
function rejectClosed(entries: readonly Entry[]): void {
  for (const { settle } of entries) settle.reject(undefined)
}

/* ---------- the browser's history ---------- */

const snapshot = (): SavedStack => ({ pages: stack.value.map((entry) => [entry.key, entry.url]) })
const saved = () => (history.state as SavedStack | null)?.pages
const isHeld = () => Boolean((history.state as SavedStack | null)?.held)
const same = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)
const addressOf = (state: SavedStack) => `#${state.pages[state.pages.length - 1]![1]}`

let queue = Promise.resolve()
let waiting = 0
let finishStep: (() => void) | undefined

function settleHistory(change: (state: SavedStack) => void | Promise<void>): void {
  const state = snapshot()
  waiting++
  queue = queue
    .then(() => change(state))
    .catch(report)
    .then(() => {
      // If the visitor has moved through the history in the meantime, the browser's entry wins.
      if (--waiting === 0 && !same(saved(), snapshot().pages)) adopt()
    })
}

/** Moves the browser to the history entry of this depth. A frame's steps in between may require several attempts. */
async function travel(depth: number): Promise<void> {
  for (let tries = 0; tries < 5; tries++) {
    const distance = depth - (saved()?.length ?? depth) || (isHeld() ? -1 : 0)
    if (!distance) return
    await step(distance)
  }
}

/** Whether a page has shown another document in a frame, whose steps are mixed with ours in the browser's history. */
let hasFrames = false
/** Call this when a page shows another document in a frame. */
export const expectFrameSteps = () => void (hasFrames = true)

/**
 * Moves through the browser's history and waits for its `popstate` event. If the event comes after the time limit, the
 * move is repeated and may leave the app. Steps within a frame cause no event, so the limit is shorter once there has
 * been a frame.
 */
async function step(distance: number): Promise<void> {
  await new Promise<void>((resolve) => {
    finishStep = resolve
    setTimeout(resolve, hasFrames ? 500 : 2000)
    go(distance)
  })
  finishStep = undefined
}

/** Newer browsers can count the app's own steps alone, and so skip all steps of a frame at once. */
function go(distance: number): void {
  const { navigation } = window as Partial<Window>
  const there = hasFrames && navigation?.entries()[navigation.currentEntry!.index + distance]
  if (!there) return history.go(distance)
  const { committed, finished } = navigation!.traverseTo(there.key)
  // If the move fails, `travel` retries it.
  for (const end of [committed, finished]) end?.catch(() => {})
}

/**
 * Call this when something opens that "back" should close. If only one page is open, the browser's "back" would go to
 * the site before the app. So this adds a second history entry for the page: "back" then only causes a `popstate`
 * event.
 */
export function interceptBack(): void {
  if (stack.value.length > 1) return
  settleHistory((state) => {
    if (!isHeld() && same(saved(), state.pages)) history.pushState({ ...state, held: true }, '', addressOf(state))
  })
}

/**
 * For the installed app: lets the phone's "back" go back within the web page that the page in front shows in a frame.
 * The browser reports no steps within a frame, but it reports when "back" goes beyond the history entry that this adds:
 * then the frame has no steps left. Call the returned function when the frame is removed.
 */
export function holdFrame(): () => void {
  const entry = top.value!
  entry.framed = true
  presses = 0
  settleHistory((state) => {
    history.pushState(state, '', addressOf(state))
    history.replaceState({ ...state, framed: history.length }, '', addressOf(state))
  })
  return () => (entry.framed = false)
}

/** How many times the phone's "back" has gone back in a frame since the visitor last touched its web page. */
let presses = 0

function stepBackInFrame(): boolean {
  const { framed = 0 } = (history.state as SavedStack | null) ?? {}
  if (waiting || !top.value!.framed || !framed) return false
  // Some web pages redirect forward again. After as many presses as the frame has steps, let "back" leave the page. The
  // first press doesn't rely on their number: if the web page has loaded while the app was busy, `history.length` lags
  // behind the frame's steps.
  if (presses && presses >= history.length - framed) return false
  presses++
  // Take the focus from the frame. The next touch of the web page then causes a `blur` event, which resets `presses`.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  history.back()
  return true
}

const push = (state: SavedStack) => history.pushState(state, '', addressOf(state))

async function travelAndReplace(state: SavedStack): Promise<void> {
  await travel(state.pages.length)
  if (!same(saved(), state.pages)) history.replaceState(state, '', addressOf(state))
}

/** Shows the stack of the browser's current history entry, or the page whose URL was typed in. */
function adopt(): void {
  const pages = saved()
  if (pages) {
    const open = pages.filter((page) => !isClosedOwn(...page))
    const entries = open.map(([key, url]) => reusable(key, url) ?? createEntry(url, {}, key))
    show(entries.length ? entries : [reusable(0, options.home) ?? createEntry(options.home)])
    if (open.length < pages.length) settleHistory(travelAndReplace)
    return
  }
  const typed = absolute(location.hash.slice(1) || options.home)
  const url = options.pages[routeOf(typed)] ? typed : (top.value?.url ?? options.home)
  if (url !== top.value?.url) {
    const entry = reusable(0, url) ?? createEntry(url)
    show(isTab(url) ? [entry] : [...stack.value, entry])
  }
  const state = snapshot()
  history.replaceState(state, '', addressOf(state))
}

function reusable(key: number, url: string): Entry | undefined {
  return mountedEntries.value.find((entry) => entry.key === key || (isTab(url) && routeOf(entry.url) === routeOf(url)))
}

function onPopState(event: PopStateEvent): void {
  if (finishStep) return finishStep()
  if (waiting) return
  if (top.value!.framed && same(saved(), snapshot().pages)) return void pressBack()
  if (stack.value.length === 1 && !isHeld() && same(saved(), snapshot().pages)) {
    event.stopImmediatePropagation()
    if (backIsTaken()) settleHistory(() => step(1))
    else history.back()
    return
  }
  const depth = saved()?.length
  if (depth && depth < stack.value.length && backIsTaken()) {
    // Vant closes popups on this event too, and would close one more.
    event.stopImmediatePropagation()
    settleHistory(() => travel(stack.value.length))
    return
  }
  adopt()
}

/**
 * Runs the hooks for "back", and returns whether one of them has handled it. The newest runs first and can stop the
 * others, as a dialog covers the popup that it was opened from. `uncover` hooks run before all others: they close what
 * covers everything else, and visitors must not answer a question that they can't see.
 */
function backIsTaken(): boolean {
  const { back = [], uncover = [] } = top.value!.hooks
  return [...back, ...uncover].reverse().some((run) => runHook(run) === true)
}

/* ---------- operations ---------- */

function check(url: string): void {
  if (!options.pages[routeOf(url)]) throw new Error(`There is no page ${routeOf(url)}`)
}

function refuse(error: unknown): Promise<never> {
  const refused = Promise.reject(error)
  refused.catch(() => {})
  return refused
}

/** Loads a page's code before it is needed, so that a tap shows the page at once. */
export async function prepare(url: string): Promise<PageFile> {
  check(absolute(url))
  const route = routeOf(absolute(url))
  return files.get(route) ?? fetchFile(route)
}

/**
 * Opens a page on top of the others, or switches to it if it is a tab page. Resolves when the page is mounted. `known`:
 * members that its page object has from the start.
 */
export function open(url: string, query?: Query, listeners?: Listeners, known?: Partial<PageMembers>): Promise<Page> {
  url = withQuery(absolute(url), query)
  try {
    check(url)
  } catch (error) {
    return refuse(error)
  }
  if (isTab(url)) return switchTab(url)
  const current = top.value
  // The second of two quick taps requests the page that is already opening.
  if (current?.url === url && !current.mounted && !current.error) return current.ready
  const entry = createEntry(url, listeners)
  Object.assign(entry.page, known)
  show([...stack.value, entry])
  settleHistory(push)
  return entry.ready
}

/** Opens a page in place of the current one. `known`: as in `open`. */
export function replace(url: string, query?: Query, known?: Partial<PageMembers>): Promise<Page> {
  url = withQuery(absolute(url), query)
  try {
    check(url)
  } catch (error) {
    return refuse(error)
  }
  if (isTab(url)) return switchTab(url)
  const entry = createEntry(url)
  Object.assign(entry.page, known)
  show([...stack.value.slice(0, -1), entry])
  settleHistory(travelAndReplace)
  return entry.ready
}

/**
 * Closes all pages and opens this one alone. Only the tab page from which the visitor has come stays below a page that
 * isn't one: otherwise the browser's "back" would leave the app.
 */
export function relaunch(url: string, query?: Query): Promise<Page> {
  url = withQuery(absolute(url), query)
  try {
    check(url)
  } catch (error) {
    return refuse(error)
  }
  const entry = createEntry(url)
  const below = isTab(url) ? [] : stack.value.slice(0, 1).filter(({ window }) => window.tab)
  show([...below, entry], false)
  settleHistory((state) => (saved()?.length === below.length ? push(state) : travelAndReplace(state)))
  return entry.ready
}

/** Shows a tab page and closes every page that isn't one. */
export function switchTab(url: string): Promise<Page> {
  url = absolute(url)
  if (!isTab(url)) return refuse(new Error(`${routeOf(url)} is no tab page`))
  const entry = reusable(0, url) ?? createEntry(url)
  show([entry])
  settleHistory(travelAndReplace)
  return entry.ready
}

/** Closes the top `n` pages. If only one page is open, goes to the home page. */
export async function back(n = 1): Promise<void> {
  if (stack.value.length === 1) {
    await relaunch(options.home)
    return
  }
  show(stack.value.slice(0, Math.max(1, stack.value.length - n)))
  settleHistory(travelAndReplace)
  await nextTick()
}

/** Handles a tap on the title bar's arrow. Returns false if "back" would leave the app. */
export const pressBack = (): boolean => backIsTaken() || leave()

/** Handles Android's "back". Like a browser's, it first goes back within a web page that the page shows. */
export const pressPhoneBack = (): boolean => backIsTaken() || stepBackInFrame() || leave()

function leave(): boolean {
  if (stack.value.length === 1 && top.value!.window.tab) return false
  void back()
  return true
}

const SAME_PLACE_PX = 50

/** Call this once, before the app is mounted: its `popstate` listener must come first, to be able to stop others. */
export function start(given: NavOptions): void {
  options = given
  window.addEventListener('popstate', onPopState)
  document.addEventListener('visibilitychange', () => updateShown(top.value!))
  window.addEventListener('blur', () => (presses = 0))
  let last: { page?: Entry; x: number; y: number } = { x: 0, y: 0 }
  document.addEventListener(
    'click',
    (event) => {
      // The second of two quick taps would hit the page that the first one has just opened. Browsers also count a quick
      // tap elsewhere on the screen as a second one.
      const isNear = Math.hypot(event.clientX - last.x, event.clientY - last.y) < SAME_PLACE_PX
      if (event.detail > 1 && isNear && last.page !== top.value) {
        event.preventDefault()
        event.stopImmediatePropagation()
      }
      last = { page: top.value, x: event.clientX, y: event.clientY }
    },
    true,
  )
  adopt()
}
