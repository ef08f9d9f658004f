import { existsSync } from 'node:fs'
import { join, resolve } from 'node:path'
import type { Plugin } from 'vite'

/**
 * Makes the preview serve scripts and styles as any web server should. Their names change with their content, so
 * browsers may keep them for good. A missing file is a 404 rather than the start page. Otherwise a page of an older
 * release couldn't tell that its files are gone.
 */
export function assetFiles(): Plugin {
  return {
    name: 'asset-files',
    configurePreviewServer({ config, middlewares }) {
      const folder = resolve(config.root, config.build.outDir, 'assets')
      middlewares.use('/assets', ({ url = '' }, response, next) => {
        if (existsSync(join(folder, decodeURIComponent(new URL(url, 'http://localhost').pathname)))) {
          response.setHeader('cache-control', 'public, max-age=31536000, immutable')
          return next()
        }
        response.writeHead(404, { 'cache-control': 'no-store' }).end()
      })
    },
  }
}
