import type { Plugin, ResolvedConfig } from 'vite'
import { bundleScript, isStartPage } from './firstPaint.ts'

/**
 * Browsers that aren't new load `src/start/polyfills.ts` before the app, as a separate file. `inert` is the newest
 * feature that it adds: browsers that have it skip the file.
 */
export function polyfills(): Plugin {
  let config: ResolvedConfig
  let file = '/src/start/polyfills.ts'
  return {
    name: 'polyfills',
    configResolved: (resolved) => void (config = resolved),
    async generateBundle() {
      const source = await bundleScript(config, 'polyfills')
      file = `./${this.getFileName(this.emitFile({ type: 'asset', name: 'polyfills.js', source }))}`
    },
    transformIndexHtml: (_, { filename }) =>
      isStartPage(config, filename)
        ? [
            {
              tag: 'script',
              // Module scripts run one after the other, in the order of the document.
              children: `'inert' in HTMLElement.prototype || document.write('<script type="module" src="${file}"><\\/script>')`,
              injectTo: 'head-prepend',
            },
          ]
        : [],
  }
}
