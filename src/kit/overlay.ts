import { createApp } from 'vue'
import type { Component } from 'vue'
import { on, top } from './nav'

/**
 * For what lies over the page in front without being part of it: "back" closes it before the page,
 * and it goes when another page opens. Returns what ends this; call it once the thing has closed.
 */
export function closeWithPage(close: () => void): () => void {
  const page = top.value
  if (!page) return () => {}
  const takeBack = on('back', () => (close(), true), page)
  // The page is hidden too while the visitor looks at another app; that is no reason to close anything.
  const leave = on('hide', () => top.value !== page && close(), page)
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
