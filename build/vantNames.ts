import type { Plugin } from 'vite'

/**
 * Names for screen readers: Vant's popups are closed by a tap on the overlay behind them, or on a cross, which are buttons
 * without a name. Its dialogs have their title in `aria-labelledby`, which takes an id.
 */
const changes: Record<string, [before: string, after: string][]> = {
  Popup: [
    [
      'role: props.closeOnClickOverlay ? "button" : void 0,',
      '$& "aria-label": props.closeOnClickOverlay ? "关闭" : void 0,',
    ],
    ['"role": "button",', '$& "aria-label": "关闭",'],
  ],
  Dialog: [['"aria-labelledby": title', '"aria-label": title']],
}

export function vantNames(): Plugin {
  return {
    name: 'vant-names',
    transform: {
      filter: { id: /vant\/es\/(popup\/Popup|dialog\/Dialog)\.mjs/ },
      handler(code, id) {
        let named = code
        for (const [before, after] of changes[/(\w+)\.mjs/.exec(id)![1]!]!) {
          if (!code.includes(before)) this.error(`Vant writes ${id} in another way now`)
          named = named.replace(before, after)
        }
        return named
      },
    },
  }
}
