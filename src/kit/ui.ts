import { computed, createApp, shallowReactive, shallowRef, watch } from 'vue'
import { report } from './errors'
import { interceptBack, live, on, top } from './nav'
import type { Entry } from './nav'

/**
 * Toasts, dialogs, the loading overlay and action sheets, from anywhere in the code.
 * `UiLayer.vue` draws them; it comes with the first of them, or when the app is idle. On a slow line that takes its time:
 * `PageStack.vue` writes `notice` over the page until then, so that no tap stays without an answer.
 */

export interface DialogOptions {
  title?: string
  content?: string
  showCancel?: boolean
  cancelText?: string
  confirmText?: string
}

export interface ToastOptions {
  icon?: 'none' | 'success' | 'fail'
  duration?: number
  /** Keeps taps from the page meanwhile. */
  mask?: boolean
}

interface Toast extends Required<Omit<ToastOptions, 'duration'>> {
  message: string
}

/** What asks for an answer belongs to the page that was in front: it rests while that is covered and ends with it. */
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
  /** Nobody waits on another page. */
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

/** Brings the layer's code. Called when the app is idle, so that the first dialog doesn't wait for the network. */
export function prepareUi(): Promise<unknown> {
  drawn ??= import('./UiLayer.vue')
    .then(({ default: UiLayer }) => {
      createApp(UiLayer).mount(document.body.appendChild(document.createElement('div')))
      isDrawn.value = true
    })
    .catch((error) => {
      // The next who needs it tries again.
      drawn = undefined
      throw error
    })
  return drawn
}

function draw() {
  prepareUi().catch((error) => {
    report(error)
    // Nobody can see the questions, so nobody may wait for their answers.
    for (const { answer } of [...layer.dialogs]) answer(false)
    for (const { answer } of [...layer.sheets]) answer(undefined)
  })
}

function ask<T, Q extends Question<T>>(
  list: Q[],
  question: Omit<Q, keyof Question<T>>,
  refusal: T,
  page = top.value,
): Promise<T> {
  return new Promise((resolve) => {
    const asked = { ...question, page, answer } as Q
    const ends = page && [
      on('back', () => (answer(refusal), true), page),
      watch(live, (pages) => pages.includes(page) || answer(refusal), { flush: 'sync' }),
    ]
    function answer(value: T) {
      const at = list.indexOf(asked)
      if (at < 0) return
      list.splice(at, 1)
      ends?.forEach((end) => end())
      resolve(value)
    }
    list.push(asked)
    if (page && page === top.value) interceptBack()
    if (page && !live.value.includes(page)) answer(refusal)
    else draw()
  })
}

/** Shows a short message, without an icon by default. The newest replaces the one before. */
export function showToast(message: string, options: ToastOptions = {}): void {
  const { icon = 'none', duration = 1500, mask = false } = options
  const toast = { message, icon, mask }
  layer.toast.value = toast
  setTimeout(() => layer.toast.value === toast && (layer.toast.value = undefined), duration)
  draw()
}

/** A modal question of a page, the one in front by default. True on confirm; false on cancel and any other close. */
export function showDialog(options: DialogOptions, page?: Entry): Promise<boolean> {
  return ask(layer.dialogs, { options }, false, page)
}

/** Resolves with the index of the chosen action, or with nothing. */
export function showActionSheet(actions: readonly string[], title?: string): Promise<number | undefined> {
  return ask<number | undefined, ActionSheet>(layer.sheets, { actions, title }, undefined)
}

export interface LoadingOptions {
  /** Keeps taps from the page. */
  mask?: boolean
  /** The one that waits: the page in front by default. */
  page?: Entry
}

/**
 * Shows the loading overlay. However many ask, there is one, and it goes when the last has ended, or while another page is
 * in front. Returns what ends it for this caller.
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

/** Shows the loading overlay for as long as the work takes. */
export async function whileLoading<T>(work: Promise<T>, text?: string, options?: LoadingOptions): Promise<T> {
  const done = showLoading(text, options)
  try {
    return await work
  } finally {
    done()
  }
}
