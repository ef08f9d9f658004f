import { afterAll, vi } from 'vitest'

// Code that a test has caused to load, such as that of the first toast, must not arrive when the test file is done.
afterAll(() => vi.dynamicImportSettled())
