import type { Plugin, Rolldown } from 'vite'

/**
 * Writes the styles of all lazily loaded code into its scripts. A page then takes one request instead of two, and never
 * appears without its styles on a weak signal. The styles for the start stay with `index.html`.
 */
export function stylesInScripts(): Plugin {
  return {
    name: 'styles-in-scripts',
    apply: 'build',
    enforce: 'post',
    generateBundle(_, bundle) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      // The app has one entry, but the journeys have several. Code that one of them loads at the start may be lazily
      // loaded in another.
      const starts = chunks.filter(({ isEntry }) => isEntry).map((entry) => startChunks(entry, bundle))
      for (const chunk of chunks) {
        const files = [...(chunk.viteMetadata?.importedCss ?? [])]
        // The HTML files already link to their styles, so no script has to load any.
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

/** The chunks that an HTML file loads at the start. */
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
 * Returns the styles as a JavaScript expression. The files that they refer to are in the script's folder. A URL that
 * begins with `%23` refers to a part of a drawing inside the styles themselves.
 */
const toScript = (styles: string) =>
  JSON.stringify(styles.trim()).replace(
    /url\((?:\\")?(?!data:|#|%23|https?:)([^)\\]+)(?:\\")?\)/g,
    (_, file: string) => `url("+new URL(${JSON.stringify(file)},import.meta.url)+")`,
  )
