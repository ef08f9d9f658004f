import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'
import { emulator } from './phoneFrame.ts'

/** Written to the folder of the built app, for operators who set up a web server. */
const FILE = 'content-security-policy.txt'

/**
 * The content security policy: only the app's own scripts, but pictures and data from anywhere. There is no
 * `default-src` or `frame-src`, as they would block links into other apps, and calls, inside the web view.
 */
const policy = (scripts: readonly string[]) =>
  [
    `script-src 'self' 'wasm-unsafe-eval' ${[...new Set(scripts.map(hash))].join(' ')}`,
    "style-src 'self' 'unsafe-inline'",
    'img-src * data: blob:',
    'media-src * data: blob:',
    "font-src 'self' data:",
    'connect-src * data: blob:',
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
    "frame-ancestors 'self' https://localhost capacitor://localhost",
  ].join('; ')

const hash = (script: string) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`

/** Writes the policy to a file. It allows the scripts inside the built HTML files. The preview sends it as a header. */
export function contentPolicy(): Plugin {
  return {
    name: 'content-policy',
    enforce: 'post',
    generateBundle(_, bundle) {
      const pages = Object.values(bundle).filter(({ fileName }) => fileName.endsWith('.html'))
      const scripts = pages.flatMap((page) =>
        page.type === 'asset'
          ? [...String(page.source).matchAll(/<script>(.*?)<\/script>/gs)].map(([, text]) => text!)
          : [],
      )
      this.emitFile({ type: 'asset', fileName: FILE, source: policy([...scripts, emulator]) })
    },
    configurePreviewServer({ config, middlewares }) {
      const file = resolve(config.root, config.build.outDir, FILE)
      middlewares.use(({ headers }, response, next) => {
        // Read each time, as the app may have been rebuilt.
        if (headers.accept?.includes('text/html'))
          response.setHeader('content-security-policy', readFileSync(file, 'utf8'))
        next()
      })
    },
  }
}
