import { computed, markRaw, nextTick, reactive, shallowReactive, shallowRef } from 'vue'
import type { Component } from 'vue'
import { report } from './errors'
import { decodeQuery, withQuery } from './query'
import type { Query } from './query'
import { readSession, writeSession } from './session'

/**
 * The stack of open pages, and the browser's history that follows it.
 *
 * An operation changes the stack and the screen at once; the page's file loads inside its frame,
 * and the browser's step joins a queue. Every history entry holds the whole stack that it shows,
 * so back, forward, reload and a duplicated tab all come down to `adopt`.
 */

/** What a page's window looks like; see `src/pages.ts`. */
export interface PageWindow {
  title?: string
  /** The page draws its own title bar and reaches under the status bar. */
  ownBar?: boolean
  barText?: 'white'
  barColor?: string
  /** The page can be pulled down to load anew. */
  refresh?: boolean
  /** Only areas inside the page scroll. */
  noScroll?: boolean
  background?: string
  /** One of the tab pages: opened by switching, kept alive, and Android's back button leaves the app there. */
  tab?: boolean
  /** What it shows is needed without a network too, such as the code of a ticket for the gate. */
  offline?: boolean
  /**
   * It shows a record of the visitor's own, such as an order: always, or where its address names one by this key. It
   * closes when somebody else signs in.
   */
  own?: true | string
  /** A map or video page that a phone may draw itself. This app draws it like any other. */
  native?: boolean
}

/** What pages share with one another through their page object; features add their own members. */
export interface PageMembers {
  /** What the tapped card has already shown: the page shows it at once. Missing after a reload. */
  preview: { name: string; picture?: string }
  /** The host of a stranger's web page that the page shows: its title bar says whose it is. */
  host: string
  /** The visitor lets the web page that the page shows know where they are. */
  mayLocate: boolean
}

export interface Page extends Partial<PageMembers> {
  /** Without a leading "/" and without the query: "pages/home/main". */
  readonly route: string
  readonly options: Record<string, string>
  title: string
  /** The colour of the title, and of the time that the phone writes beside it. Black where it isn't given. */
  barText: 'white' | undefined
  /** How far the page is scrolled, in px. */
  scrollTop: number
}

/** What a page tells the one that has opened it, with its arguments; features add their own, as with `PageMembers`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageEvents {}
export type Listeners = { [E in keyof PageEvents]?: (...args: PageEvents[E]) => void }
export type Hook = 'show' | 'hide' | 'reachBottom' | 'refresh' | 'scroll' | 'back' | 'uncover'
type Run = (...args: never[]) => unknown

export interface Entry {
  /** Of this very page; the `key` comes back with the browser's history. */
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
  /** It shows a web page: see `holdFrame`. */
  framed?: boolean
  scroller?: HTMLElement
}

export interface PageFile {
  default: Component
  /** Asks for what the page will show first, for whoever knows that it is about to be opened. */
  prefetch?: (query: Record<string, string>) => unknown
}

export interface NavOptions {
  home: string
  pages: Record<string, PageWindow>
  /** Fetches the file of a page, by its route. */
  load: (route: string) => Promise<PageFile>
}

interface SavedStack {
  pages: [key: number, url: string][]
  /** The entry only repeats the one below: see `interceptBack`. */
  held?: boolean
  /** A web page in a frame is shown, and so long was the browser's history before it went on: see `holdFrame`. */
  framed?: number
}

/** The last key that a page had when `closeOwn` was called. */
const CLOSED_OWN = 'closedOwnPages'

let options: NavOptions
// A clock that was set back must not make a new page look like a closed one.
let lastKey = readSession<number>(CLOSED_OWN) ?? 0

const stack = shallowRef<readonly Entry[]>([])
/** Every page that is in the document, in the order of their making: moving a page would lose its scroll position. */
export const live = shallowRef<readonly Entry[]>([])
export const top = computed(() => stack.value[stack.value.length - 1])

/** The open pages, bottom first. */
export const getPages = (): Page[] => stack.value.map((entry) => entry.page)

/** Whether right below the page in front lies this one: of the same route, with the same in its query. */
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

/* ---------- a page's life ---------- */

/** Adds a hook to a page, the top one by default. Returns what removes it. */
export function on(hook: Hook, run: Run, entry = top.value): () => void {
  const runs = (entry!.hooks[hook] ??= new Set())
  runs.add(run)
  return () => runs.delete(run)
}

/** Runs a page's hooks. One that fails is reported and doesn't keep the others from running. */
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

/** Files that have arrived. Their pages are drawn at once, without an empty frame before them. */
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
    failEntry(entry, error)
  } finally {
    entry.loading = false
  }
}

/** Shows the page's failure in place of the page. */
export function failEntry(entry: Entry, error: unknown): void {
  entry.mounted = false
  // Whatever the page has begun when it was shown ends now.
  updateShown(entry)
  entry.component = undefined
  entry.error = error
  entry.settle.reject(error)
}

export function mountedEntry(entry: Entry): void {
  entry.mounted = true
  updateShown(entry)
  entry.settle.resolve(entry.page)
}

/** The last lines are in sight, or nearly so: what comes next should load. */
export const isAtEnd = ({ scrollTop, clientHeight, scrollHeight }: Element): boolean =>
  scrollTop + clientHeight >= scrollHeight - 50

/** Brings the screen to the given stack. Tab pages outlive their turn unless everything starts anew. */
function show(next: readonly Entry[], keepTabs = true): void {
  const before = top.value
  const after = next[next.length - 1]!
  const kept = live.value.filter((entry) => next.includes(entry) || (keepTabs && entry.window.tab))
  const closed = live.value.filter((entry) => !kept.includes(entry))
  stack.value = next
  if (before && before !== after) {
    // A field that keeps the focus would keep the keyboard open over the next page.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    updateShown(before)
  }
  live.value = [...kept, ...next.filter((entry) => !kept.includes(entry))]
  rejectClosed(closed)
  // Pages that close are gone before the next one begins.
  void (closed.length ? nextTick(() => loadEntry(after)) : loadEntry(after))
  // The page is visible again only once the frames have been drawn.
  void nextTick(() => updateShown(after))
}

/**
 * Lets the pages with these keys begin anew, as a reload does: nothing that they show or hold stays. The one in front
 * goes on as it is; the others are drawn when they are uncovered.
 */
export function renew(keys: readonly number[]): void {
  const old = live.value.filter((entry) => keys.includes(entry.key) && entry !== top.value)
  const renewed = new Map(old.map((entry) => [entry, createEntry(entry.url, {}, entry.key)]))
  const exchange = (entry: Entry) => renewed.get(entry) ?? entry
  stack.value = stack.value.map(exchange)
  live.value = live.value.map(exchange)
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
let arrive: (() => void) | undefined

function settleHistory(step: (state: SavedStack) => void | Promise<void>): void {
  const state = snapshot()
  waiting++
  queue = queue
    .then(() => step(state))
    .catch(report)
    .then(() => {
      // The visitor may have moved the browser meanwhile: then it is right.
      if (--waiting === 0 && !same(saved(), snapshot().pages)) adopt()
    })
}

/** Moves the browser to the entry of the given depth. A frame's own steps lie in between, so it may take several tries. */
async function travel(depth: number): Promise<void> {
  for (let tries = 0; tries < 5; tries++) {
    const distance = depth - (saved()?.length ?? depth) || (isHeld() ? -1 : 0)
    if (!distance) return
    await step(distance)
  }
}

/** A page has shown another document in a frame, whose steps lie among ours in the browser's history. */
let hasFrames = false
/** Call where a page shows another document in a frame. */
export const expectFrameSteps = () => void (hasFrames = true)

/**
 * A step that the browser answers only after the wait is taken twice, and may leave the app; but of a frame's own steps it
 * never tells, so once there was a frame there is less patience.
 */
async function step(distance: number): Promise<void> {
  await new Promise<void>((resolve) => {
    arrive = resolve
    setTimeout(resolve, hasFrames ? 500 : 2000)
    go(distance)
  })
  arrive = undefined
}

/** Newer browsers can go by the app's own steps alone, and pass all that a frame has made at once. */
function go(distance: number): void {
  const { navigation } = window as Partial<Window>
  const there = hasFrames && navigation?.entries()[navigation.currentEntry!.index + distance]
  if (!there) return history.go(distance)
  const { committed, finished } = navigation!.traverseTo(there.key)
  // Where that fails, `travel` tries again.
  for (const end of [committed, finished]) end?.catch(() => {})
}

/**
 * For when something opens that "back" shall close. Below the only page of a stack lies another site, and the browser
 * would just go there. So it gets one more entry for the same page, and its "back" comes to us.
 */
export function interceptBack(): void {
  if (stack.value.length > 1) return
  settleHistory((state) => {
    if (!isHeld() && same(saved(), state.pages)) history.pushState({ ...state, held: true }, '', addressOf(state))
  })
}

/**
 * For the installed app, where the page in front shows a web page in a frame: the phone's "back" leads back within it.
 * The browser doesn't tell of a frame's steps, but it does when they have led below this entry: the frame has no more.
 * Call what it returns when the frame goes.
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

/** How often the phone's "back" has led back in a frame since the visitor touched the web page. */
let presses = 0

function stepBackInFrame(): boolean {
  const { framed = 0 } = (history.state as SavedStack | null) ?? {}
  // Some web pages lead on again by themselves: nobody gets out of them with more steps than there are.
  if (waiting || !top.value!.framed || !framed || presses >= history.length - framed) return false
  presses++
  // Without the focus, the window loses it with the next touch of the web page: see `start`.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  history.back()
  return true
}

async function travelAndReplace(state: SavedStack): Promise<void> {
  await travel(state.pages.length)
  if (!same(saved(), state.pages)) history.replaceState(state, '', addressOf(state))
}

/** Takes over the stack that the browser's current entry holds, or the address that somebody typed. */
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
  return live.value.find((entry) => entry.key === key || (isTab(url) && routeOf(entry.url) === routeOf(url)))
}

function onPopState(event: PopStateEvent): void {
  if (arrive) return arrive()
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
 * The newest listener is asked first and may end it: a dialog lies over the popup that it was opened from. What covers
 * all of that, whenever it has come, is asked before: nobody answers a question that they don't see.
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

/** Fetches a page's code before it is needed, so that a tap shows the page at once. */
export async function prepare(url: string): Promise<PageFile> {
  check(absolute(url))
  const route = routeOf(absolute(url))
  return files.get(route) ?? fetchFile(route)
}

/**
 * Opens a page on top of the others; a tab page is switched to. Settles when the page is there.
 * `known` is what its page object holds from the start.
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
  // The second of two quick taps asks for the page that is just opening.
  if (current?.url === url && !current.mounted && !current.error) return current.ready
  const entry = createEntry(url, listeners)
  Object.assign(entry.page, known)
  show([...stack.value, entry])
  settleHistory((state) => history.pushState(state, '', addressOf(state)))
  return entry.ready
}

/** Opens a page in place of the current one. `known` as with `open`. */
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

/** Closes everything and opens the page alone. */
export function relaunch(url: string, query?: Query): Promise<Page> {
  url = withQuery(absolute(url), query)
  try {
    check(url)
  } catch (error) {
    return refuse(error)
  }
  const entry = createEntry(url)
  show([entry], false)
  settleHistory(travelAndReplace)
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

/** Closes the top `n` pages; with nothing below, goes home. */
export async function back(n = 1): Promise<void> {
  if (stack.value.length === 1) {
    await relaunch(options.home)
    return
  }
  show(stack.value.slice(0, Math.max(1, stack.value.length - n)))
  settleHistory(travelAndReplace)
  await nextTick()
}

/** The title bar's arrow. False where there is nowhere to go but out of the app. */
export const pressBack = (): boolean => backIsTaken() || leave()

/** Android's "back": as that of a browser it first leads back within the web page that a page shows. */
export const pressPhoneBack = (): boolean => backIsTaken() || stepBackInFrame() || leave()

function leave(): boolean {
  if (stack.value.length === 1 && top.value!.window.tab) return false
  void back()
  return true
}

const SAME_PLACE_PX = 50

/** Call once, before the app is mounted: the first listener of `popstate` decides. */
export function start(given: NavOptions): void {
  options = given
  window.addEventListener('popstate', onPopState)
  document.addEventListener('visibilitychange', () => updateShown(top.value!))
  window.addEventListener('blur', () => (presses = 0))
  let last: { page?: Entry; x: number; y: number } = { x: 0, y: 0 }
  document.addEventListener(
    'click',
    (event) => {
      // The second of two quick taps falls on a page that the first one has just opened. Browsers also count a quick tap
      // on something else as a second one.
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
