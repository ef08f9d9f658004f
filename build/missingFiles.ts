import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/**
 * The preview answers 404 for scripts and styles that aren't there, as any web server must, and not with the start page:
 * a page of an older release can then tell that its files are gone.
 */
export function missingFiles(): Plugin {
  return {
    name: 'missing-files',
    configurePreviewServer({ config, middlewares }) {
      const folder = join(config.root, config.build.outDir, 'assets')
      middlewares.use('/assets', ({ url = '' }, response, next) => {
        if (existsSync(join(folder, decodeURIComponent(new URL(url, 'http://localhost').pathname)))) return next()
        response.statusCode = 404
        response.end()
      })
    },
  }
}
