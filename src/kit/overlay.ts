import { createApp, watch } from 'vue'
import type { Component } from 'vue'
import { CodeGone, hasServer, reloadFor } from './chunks'
import { interceptBack, on, top } from './nav'
import type { Entry } from './nav'
import { showDialog, showToast, whileLoading } from './ui'

let isOffered = false

/**
 * Offers to reload the app if the error means that a release has removed some code. Returns false for other errors.
 * Forms are restored from their drafts.
 */
export function offerReload(error: unknown): boolean {
  if (!(error instanceof CodeGone)) return false
  if (!isOffered) void askForReload(error)
  return true
}

async function askForReload(reason: CodeGone): Promise<void> {
  isOffered = true
  const isAccepted = await showDialog({ content: '应用已更新，重新加载后可继续使用', confirmText: '重新加载' })
  isOffered = false
  if (!isAccepted) return
  if (await whileLoading(hasServer())) reloadFor(reason)
  else showToast('网络不给力，请稍后再试')
}

let awaited: { page: Entry | undefined } | undefined

/**
 * Loads something that will open over the page in front. Resolves with `undefined` if the visitor has left the page
 * by then, or if something is already being loaded for this page, as a second tap must open nothing else. Rejects if
 * loading fails, unless a release has removed the code: then it offers to reload the app.
 */
export async function loadForPage<T>(load: () => Promise<T>): Promise<T | undefined> {
  const page = top.value
  if (awaited && awaited.page === page) return undefined
  const mine = (awaited = { page })
  const isHere = () => awaited === mine && page === top.value
  try {
    const loaded = await whileLoading(load())
    return isHere() ? loaded : undefined
  } catch (error) {
    if (!isHere()) return undefined
    if (!offerReload(error)) throw error
    return undefined
  } finally {
    if (awaited === mine) awaited = undefined
  }
}

/**
 * For something that covers the page in front without being part of it: "back" closes it before the page, and opening
 * another page closes it too. Returns a function to call once it has closed. `hook`: 'uncover' if it covers dialogs and
 * popups too.
 */
export function closeWithPage(close: () => void, hook: 'back' | 'uncover' = 'back'): () => void {
  const page = top.value
  const stopListening = on(hook, () => (close(), true), page)
  // Don't use the page's `hide` hook: a page whose code hasn't loaded is never shown, and so never hidden.
  const leave = watch(top, () => close(), { flush: 'sync' })
  interceptBack()
  return () => {
    stopListening()
    leave()
  }
}

/**
 * Shows a component over the whole app until it emits `choose` or `cancel`. Resolves with the choice, or with
 * `undefined` if the visitor cancels.
 */
export function letChoose<T>(chooser: Component, props: object = {}): Promise<T | undefined> {
  return new Promise((resolve) => {
    const room = document.body.appendChild(document.createElement('div'))
    const app = createApp(chooser, { ...props, onChoose: close, onCancel: () => close() })
    const release = closeWithPage(() => close())
    function close(chosen?: T) {
      release()
      app.unmount()
      room.remove()
      resolve(chosen)
    }
    app.mount(room)
  })
}
