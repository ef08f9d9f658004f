import type { Plugin } from 'vite'

/** The beginning of Vite's own function around `import()`. */
const VITE_FUNCTION = 'export const __vitePreload ='
/** Gives that name to ours, as the rest of Vite's helper may call it. The build leaves out the unused function. */
const OUR_FUNCTION = `import { importFetched as __vitePreload } from '/src/kit/chunks.ts'
export { __vitePreload }
const unused =`

/** Makes every `import()` of the built app go through `src/kit/chunks.ts` instead of Vite's own function. */
export function chunks(): Plugin {
  let isReplaced = false
  return {
    name: 'chunks',
    apply: 'build',
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          // Vite leaves out a file that has no dependencies.
          resolveDependencies: (file, others, { hostType }) =>
            hostType === 'js' ? [...new Set([file, ...others])] : others,
        },
      },
    }),
    buildStart: () => void (isReplaced = false),
    transform: {
      filter: { id: /^\0vite\/preload-helper\.js$/ },
      handler(code) {
        isReplaced = code.includes(VITE_FUNCTION)
        return code.replace(VITE_FUNCTION, OUR_FUNCTION)
      },
    },
    buildEnd(error) {
      if (!error && !isReplaced) this.error('Vite puts another function around import() now')
    },
  }
}
