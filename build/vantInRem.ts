import type { Plugin } from 'postcss'

/**
 * Vant's lengths fit a window of 375 px and would stay small on wider phones. In rem they grow with the window. `src`
 * is left out: it holds the icon font as text, in which "9px" may occur.
 */
export function vantInRem(): Plugin {
  return {
    postcssPlugin: 'vant-in-rem',
    Declaration(declaration) {
      if (declaration.prop === 'src' || !declaration.source?.input.file?.includes('/vant/')) return
      declaration.value = declaration.value.replace(/(\d*\.?\d+)px/g, (length, px) =>
        +px > 1 ? `${+px / 50}rem` : length,
      )
    },
  }
}
