import type { Plugin, Rolldown } from 'vite'

/**
 * Writes the styles of everything that is loaded later into its scripts: a page is one request instead of two, and on
 * a weak signal it never stands there without its styles. Those of the start stay with `index.html`.
 */
export function stylesInScripts(): Plugin {
  return {
    name: 'styles-in-scripts',
    apply: 'build',
    enforce: 'post',
    generateBundle(_, bundle) {
      const atStart = startChunks(bundle)
      for (const chunk of Object.values(bundle)) {
        if (chunk.type !== 'chunk' || atStart.has(chunk.fileName)) continue
        const files = [...(chunk.viteMetadata?.importedCss ?? [])]
        chunk.viteMetadata?.importedCss.clear()
        const styles = files.map((file) => String((bundle[file] as Rolldown.OutputAsset).source)).join('')
        if (!styles) continue
        for (const file of files) delete bundle[file]
        chunk.code = `document.head.append(Object.assign(document.createElement('style'),{textContent:${toScript(styles)}}));${chunk.code}`
      }
    },
  }
}

/** The chunks that an HTML file loads at once. */
function startChunks(bundle: Rolldown.OutputBundle): Set<string> {
  const found = new Set<string>()
  const add = (name: string) => {
    const chunk = bundle[name]
    if (chunk?.type !== 'chunk' || found.has(name)) return
    found.add(name)
    chunk.imports.forEach(add)
  }
  for (const chunk of Object.values(bundle)) if (chunk.type === 'chunk' && chunk.isEntry) add(chunk.fileName)
  return found
}

/** The styles as an expression. Files that they name lie beside the script. */
const toScript = (styles: string) =>
  JSON.stringify(styles.trim()).replace(
    /url\((?:\\")?(?!data:|#|https?:)([^)\\]+)(?:\\")?\)/g,
    (_, file: string) => `url("+new URL(${JSON.stringify(file)},import.meta.url)+")`,
  )
