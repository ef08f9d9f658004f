import { builtinEnvironments } from 'vitest/runtime'
import type { Environment } from 'vitest/runtime'

const browser = builtinEnvironments['happy-dom']

/**
 * The window of the unit tests stays until their process ends. Otherwise work that a test has left pending would fail:
 * the response to its last request may still show a toast.
 */
export default {
  ...browser,
  async setup(global, options) {
    // Since version 25 Node has its own storage, which the window's doesn't replace.
    delete global.localStorage
    delete global.sessionStorage
    await browser.setup(global, options)
    return { teardown() {} }
  },
} satisfies Environment
