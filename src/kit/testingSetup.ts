import { afterAll, vi } from 'vitest'

// Code that a test has started to load, such as that of the first toast, must not arrive after the test file is done.
afterAll(() => vi.dynamicImportSettled())

// By default `vi.waitFor` gives up after one second, which a busy machine can take for an import alone.
const { waitFor } = vi
vi.waitFor = (expected, options = 10_000) => waitFor(expected, options)
