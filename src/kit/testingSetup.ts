import { afterAll, vi } from 'vitest'

// Code that a test has caused to load, such as that of the first toast, must not arrive when the test file is done.
afterAll(() => vi.dynamicImportSettled())

// Vitest waits one second for what a test expects, which a busy machine can take for an import alone.
const { waitFor } = vi
vi.waitFor = (expected, options = 10_000) => waitFor(expected, options)
