import { createApp, watch } from 'vue'
import type { Component } from 'vue'
import { holdBack, on, top } from './nav'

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
  holdBack()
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
