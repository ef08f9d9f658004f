import { builtinEnvironments } from 'vitest/runtime'
import type { Environment } from 'vitest/runtime'

const browser = builtinEnvironments['happy-dom']

/**
 * The window of the unit tests stays until their process ends. Without it, work that a test has left pending would fail:
 * the response to its last request may still show a toast.
 */
export default {
  ...browser,
  async setup(global, options) {
    // From version 25 on, Node has its own, which the window's don't replace.
    delete global.localStorage
    delete global.sessionStorage
    await browser.setup(global, options)
    return { teardown() {} }
  },
} satisfies Environment
