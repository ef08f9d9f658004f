import { builtinEnvironments } from 'vitest/runtime'
import type { Environment } from 'vitest/runtime'

const browser = builtinEnvironments['happy-dom']

/**
 * The unit tests' window stays until their process ends. Taken away earlier, it would fail what a test has left under
 * way: the answer to its last request may still draw a toast.
 */
export default {
  ...browser,
  async setup(global, options) {
    await browser.setup(global, options)
    return { teardown() {} }
  },
} satisfies Environment
