import type { Plugin } from 'vite'

/**
 * Vant's popups are closed by a tap on the overlay behind them, or on a cross: buttons without a name. Its dialogs have
 * their title in `aria-labelledby`, which takes an id.
 */
const changes = [
  [
    'popup/Popup',
    'role: props.closeOnClickOverlay ? "button" : void 0,',
    '$& "aria-label": props.closeOnClickOverlay ? "关闭" : void 0,',
  ],
  ['popup/Popup', '"role": "button",', '$& "aria-label": "关闭",'],
  ['dialog/Dialog', '"aria-labelledby": title', '"aria-label": title'],
] as const

/** Gives Vant's popups and dialogs labels for screen readers. */
export function vantNames(): Plugin {
  return {
    name: 'vant-names',
    transform: {
      filter: { id: /vant\/es\/(popup\/Popup|dialog\/Dialog)\.mjs/ },
      handler(code, id) {
        let named = code
        for (const [file, before, after] of changes) {
          if (!id.includes(file)) continue
          if (!code.includes(before)) this.error(`Vant writes its ${file} in another way now`)
          named = named.replace(before, after)
        }
        return named
      },
    },
  }
}
