import { posix } from 'node:path'
import { build } from 'vite'
import type { Plugin, ResolvedConfig, Rolldown } from 'vite'

/**
 * Lets `index.html` paint by itself. The scripts of `src/start/` are written into it, so that the home data is on its way
 * before the app's code; and so are the styles, which would cost a round trip.
 */
export function firstPaint(): Plugin {
  let config: ResolvedConfig
  return {
    name: 'first-paint',
    configResolved: (resolved) => void (config = resolved),
    transformIndexHtml: {
      order: 'post',
      async handler(html, { filename, bundle }) {
        if (!isStartPage(config, filename)) return html
        const scripts = { '<!-- lost code -->': 'lostCode', '<!-- start script -->': 'script' }
        let written = inlineStyles(html, bundle)
        for (const [place, name] of Object.entries(scripts)) {
          const code = await bundleScript(config, name)
          written = written.replace(place, () => `<script>${code}</script>`)
        }
        return written
      },
    },
  }
}

/** The app's own page; the journeys have more. */
export const isStartPage = ({ root }: ResolvedConfig, filename: string) =>
  posix.relative(root, filename) === 'index.html'

/** A script of `src/start/` with all that it imports. */
export async function bundleScript(
  { root, mode, resolve, build: { target } }: ResolvedConfig,
  name: string,
): Promise<string> {
  const { output } = (await build({
    configFile: false,
    root,
    mode,
    logLevel: 'warn',
    resolve: { alias: resolve.alias },
    build: {
      target,
      write: false,
      rollupOptions: {
        input: `src/start/${name}.ts`,
        output: { format: 'iife' },
        // Of the modules that it shares with the app only what it uses.
        treeshake: { moduleSideEffects: (id) => id.includes('/core-js/') },
      },
    },
  })) as Rolldown.RolldownOutput
  return output[0].code.trim()
}

const stylesheet = /<link rel="stylesheet"[^>]* href="\.\/([^"]+)">/g

function inlineStyles(html: string, bundle: Rolldown.OutputBundle | undefined): string {
  if (!bundle) return html
  return html.replace(stylesheet, (link, name: string) => {
    const file = bundle[name]
    if (file?.type !== 'asset') return link
    const folder = posix.dirname(name)
    const styles = String(file.source).replace(/url\((?!["']?(?:data:|#|%23|\/))(["']?)/g, `url($1./${folder}/`)
    return `<style>${styles}</style>`
  })
}
