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
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      // The app is one start; the journeys have more, and what one of them begins with comes late in another.
      const starts = chunks.filter(({ isEntry }) => isEntry).map((entry) => startChunks(entry, bundle))
      for (const chunk of chunks) {
        const files = [...(chunk.viteMetadata?.importedCss ?? [])]
        // The HTML files name theirs already; no script has to load any.
        chunk.viteMetadata?.importedCss.clear()
        if (chunk.isEntry || starts.every((start) => start.has(chunk.fileName))) continue
        const styles = files.map((file) => String((bundle[file] as Rolldown.OutputAsset).source)).join('')
        if (!styles) continue
        if (!starts.some((start) => start.has(chunk.fileName))) for (const file of files) delete bundle[file]
        chunk.code = `document.head.append(Object.assign(document.createElement('style'),{textContent:${toScript(styles)}}));${chunk.code}`
      }
    },
  }
}

/** The chunks that an HTML file loads at once. */
function startChunks(entry: Rolldown.OutputChunk, bundle: Rolldown.OutputBundle): Set<string> {
  const found = new Set<string>()
  const add = (name: string) => {
    const chunk = bundle[name]
    if (chunk?.type !== 'chunk' || found.has(name)) return
    found.add(name)
    chunk.imports.forEach(add)
  }
  add(entry.fileName)
  return found
}

/**
 * The styles as an expression. Files that they name lie beside the script; `%23` names a part of a drawing that stands in
 * the styles itself.
 */
const toScript = (styles: string) =>
  JSON.stringify(styles.trim()).replace(
    /url\((?:\\")?(?!data:|#|%23|https?:)([^)\\]+)(?:\\")?\)/g,
    (_, file: string) => `url("+new URL(${JSON.stringify(file)},import.meta.url)+")`,
  )
