import { createApp, watch } from 'vue'
import type { Component } from 'vue'
import { CodeGone, hasServer, reloadFor } from './chunks'
import { interceptBack, on, top } from './nav'
import type { Entry } from './nav'
import { showDialog, showToast, whileLoading } from './ui'

let isOffered = false

/**
 * Offers to reload the app if this error says that a release has removed some code. Returns false for other errors. Forms
 * come back as drafts.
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
 * Loads what is to lie over the page in front. Nothing where the visitor has gone on meanwhile, or where this page is
 * waiting for something of the kind already: a second tap opens nothing else. Rejects where loading has failed, unless
 * that is because of a release: then it offers to reload the app.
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
 * For what lies over the page in front without being part of it: "back" closes it before the page,
 * and it goes when another page opens. Returns what ends this; call it once the thing has closed.
 * `hook`: 'uncover' where it lies over dialogs and popups too.
 */
export function closeWithPage(close: () => void, hook: 'back' | 'uncover' = 'back'): () => void {
  const page = top.value
  const takeBack = on(hook, () => (close(), true), page)
  // Not the page's own "hide": one whose code hasn't come is never shown, and so never hidden.
  const leave = watch(top, () => close(), { flush: 'sync' })
  interceptBack()
  return () => {
    takeBack()
    leave()
  }
}

/**
 * Lays a component over the whole app until it emits `choose` or `cancel`. Resolves with what was chosen, or with
 * nothing when the visitor changed their mind.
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
