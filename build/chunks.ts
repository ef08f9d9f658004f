import type { Plugin } from 'vite'

const HELPER = '\0vite/preload-helper.js'

/** Makes every `import()` of the built app go through `src/kit/chunks.ts` instead of Vite's own helper. */
export function chunks(): Plugin {
  let isUsed = false
  return {
    name: 'chunks',
    apply: 'build',
    enforce: 'pre',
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
    buildStart: () => void (isUsed = false),
    load(id) {
      if (id !== HELPER) return
      isUsed = true
      return `export { importFetched as __vitePreload } from '/src/kit/chunks.ts'`
    },
    buildEnd(error) {
      if (!error && !isUsed) this.error('Vite puts another helper around import() now')
    },
  }
}
