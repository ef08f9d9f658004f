import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname, relative, resolve } from 'node:path'
import type { Plugin } from 'postcss'
import { normalizePath } from 'vite'

const file = resolve('node_modules/.cache/vant-icon.woff2')

/**
 * Vant's icon font is embedded in the styles of nearly every control: 30 kB for pages that may show no icon. As a file
 * it is loaded with the first icon.
 */
export function vantFont(): Plugin {
  return {
    postcssPlugin: 'vant-font',
    Declaration(declaration) {
      const source = declaration.source?.input.file
      const font = /url\(data:font\/woff2;[^,]*base64,([^)]+)\)/.exec(declaration.value)?.[1]
      if (declaration.prop !== 'src' || !font || !source?.includes('/vant/')) return
      mkdirSync(dirname(file), { recursive: true })
      writeFileSync(file, Buffer.from(font, 'base64'))
      declaration.value = `url(${normalizePath(relative(dirname(source), file))}) format("woff2")`
    },
  }
}
