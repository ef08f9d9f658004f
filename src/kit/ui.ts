import { computed, createApp, shallowReactive, shallowRef, watch } from 'vue'
import { report } from './errors'
import { interceptBack, mountedEntries, on, top } from './nav'
import type { Entry } from './nav'

/**
 * Toasts, dialogs, action sheets and the loading overlay, for any part of the code. `UiLayer.vue` renders them. It
 * loads with the first of them, or when the app is idle. On a slow connection that takes time: until then,
 * `PageStack.vue` shows `notice` over the page, so that every tap has a visible result.
 */

export interface DialogOptions {
  title?: string
  content?: string
  showCancel?: boolean
  cancelText?: string
  confirmText?: string
  /** The dialog is cancelled as soon as this is true. */
  isObsolete?: () => boolean
}

export interface ToastOptions {
  icon?: 'none' | 'success' | 'fail'
  /** In ms. Long messages are shown for longer. */
  duration?: number
  /** Blocks taps on the page while the toast is shown. */
  mask?: boolean
}

interface Toast extends Required<Omit<ToastOptions, 'duration'>> {
  message: string
}

/** A dialog or an action sheet. It belongs to a page: it is hidden while that page is covered, and closes with it. */
interface Question<T> {
  page: Entry | undefined
  answer: (value: T) => void
}
export interface Dialog extends Question<boolean> {
  options: DialogOptions
}
export interface ActionSheet extends Question<number | undefined> {
  actions: readonly string[]
  title?: string
}

interface Loading {
  /** The overlay is only shown on this page. */
  page: Entry | undefined
  text: string
  mask: boolean
}

export const layer = {
  toast: shallowRef<Toast>(),
  dialogs: shallowReactive<Dialog[]>([]),
  sheets: shallowReactive<ActionSheet[]>([]),
  loadings: shallowReactive<Loading[]>([]),
}

const isDrawn = shallowRef(false)

export const notice = computed(() => {
  if (isDrawn.value) return undefined
  const [loading] = layer.loadings.filter(({ page }) => !page || page === top.value).reverse()
  return layer.toast.value?.message ?? loading?.text
})

let drawn: Promise<unknown> | undefined

/** Loads `UiLayer.vue`. Called when the app is idle, so that the first dialog doesn't wait for the network. */
export function prepareUi(): Promise<unknown> {
  drawn ??= import('./UiLayer.vue')
    .then(({ default: UiLayer }) => {
      createApp(UiLayer).mount(document.body.appendChild(document.createElement('div')))
      isDrawn.value = true
    })
    .catch((error) => {
      // Forget the failure, so that the next call retries.
      drawn = undefined
      throw error
    })
  return drawn
}

function draw() {
  prepareUi().catch((error) => {
    report(error)
    // The visitor can't see the dialogs: cancel them, so that their callers don't wait forever.
    for (const { answer } of [...layer.dialogs]) answer(false)
    for (const { answer } of [...layer.sheets]) answer(undefined)
  })
}

function ask<T, Q extends Question<T>>(
  list: Q[],
  question: Omit<Q, keyof Question<T>>,
  refusal: T,
  page = top.value,
  isObsolete = () => false,
): Promise<T> {
  return new Promise((resolve) => {
    const entry = { ...question, page, answer } as Q
    const ends: (() => void)[] = [watch(isObsolete, (isTrue) => isTrue && answer(refusal), { flush: 'sync' })]
    if (page)
      ends.push(
        on('back', () => (answer(refusal), true), page),
        watch(mountedEntries, (pages) => pages.includes(page) || answer(refusal), { flush: 'sync' }),
      )
    function answer(value: T) {
      const at = list.indexOf(entry)
      if (at < 0) return
      list.splice(at, 1)
      ends.forEach((end) => end())
      resolve(value)
    }
    list.push(entry)
    if (page && page === top.value) interceptBack()
    if (page && !mountedEntries.value.includes(page)) answer(refusal)
    else draw()
  })
}

const READING_MS_PER_CHARACTER = 100
/** Servers also report errors in messages that nobody reads to their end. */
const MAX_READING_MS = 8000

/** For how long a toast is shown: long enough to read it, even if its text comes from the back end. */
export const toastMs = (message: string, duration = 1500): number =>
  Math.max(duration, Math.min(message.length * READING_MS_PER_CHARACTER, MAX_READING_MS))

/** Shows a short message, by default without an icon. It replaces the previous one. */
export function showToast(message: string, options: ToastOptions = {}): void {
  const { icon = 'none', duration, mask = false } = options
  const toast = { message, icon, mask }
  layer.toast.value = toast
  setTimeout(() => layer.toast.value === toast && (layer.toast.value = undefined), toastMs(message, duration))
  draw()
}

/** Shows a modal dialog on a page, by default the one in front. True on confirm, false on cancel or any other close. */
export function showDialog(options: DialogOptions, page?: Entry): Promise<boolean> {
  return ask(layer.dialogs, { options }, false, page, options.isObsolete)
}

/** Resolves with the index of the chosen action, or with `undefined`. */
export function showActionSheet(actions: readonly string[], title?: string): Promise<number | undefined> {
  return ask<number | undefined, ActionSheet>(layer.sheets, { actions, title }, undefined)
}

export interface LoadingOptions {
  /** Blocks taps on the page. */
  mask?: boolean
  /** The page that shows the overlay, by default the one in front. */
  page?: Entry
}

/**
 * Shows the loading overlay. All callers share one. It closes when the last of them has ended it, and is hidden while
 * another page is in front. Returns a function that ends it for this caller.
 */
export function showLoading(text = '加载中…', { mask = false, page = top.value }: LoadingOptions = {}): () => void {
  const loading = { page, text, mask }
  layer.loadings.push(loading)
  draw()
  return () => {
    const at = layer.loadings.indexOf(loading)
    if (at >= 0) layer.loadings.splice(at, 1)
  }
}

/** Shows the loading overlay until the work is done. */
export async function whileLoading<T>(work: Promise<T>, text?: string, options?: LoadingOptions): Promise<T> {
  const done = showLoading(text, options)
  try {
    return await work
  } finally {
    done()
  }
}
