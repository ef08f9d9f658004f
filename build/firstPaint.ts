import { posix } from 'node:path'
import { build } from 'vite'
import type { Plugin, ResolvedConfig, Rolldown } from 'vite'

/**
 * Lets `index.html` paint before the app's code has loaded. It contains the scripts of `src/start/`, so that the home
 * data is requested before that code. It also contains the styles, which would otherwise cost a round trip.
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

/** Whether an HTML file is the app's own. The journeys have others too. */
export const isStartPage = ({ root }: ResolvedConfig, filename: string) =>
  posix.relative(root, filename) === 'index.html'

/** Bundles a script of `src/start/` with everything that it imports. */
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
        // Includes only what the script uses of the modules that it shares with the app.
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
