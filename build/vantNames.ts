import type { Plugin } from 'vite'

/**
 * Vant's popups are closed by a tap on the overlay behind them, or on a cross: buttons without a name. This adds a
 * label for screen readers.
 */
export function vantNames(): Plugin {
  return {
    name: 'vant-names',
    transform: {
      filter: { id: /vant\/es\/popup\/Popup\.mjs/ },
      handler(code) {
        const ground = 'role: props.closeOnClickOverlay ? "button" : void 0,'
        const cross = '"role": "button",'
        if (!code.includes(ground) || !code.includes(cross)) this.error('Vant writes its popups in another way now')
        return code
          .replace(ground, `${ground} "aria-label": props.closeOnClickOverlay ? "关闭" : void 0,`)
          .replace(cross, `${cross} "aria-label": "关闭",`)
      },
    },
  }
}
