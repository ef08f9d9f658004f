import { expect, it } from 'vitest'
import { pages } from './pages'

const sources = import.meta.glob<string>(['./**/*.{ts,vue}', '!./**/*.test.ts', '!./pages.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

it('has a page for every route that the code names', () => {
  const named = Object.entries(sources).flatMap(([file, text]) =>
    [...text.matchAll(/['"`](\/pages\/[\w/-]+)(?=[?'"`])/g)].map(([, route]) => ({ file, route: route! })),
  )
  expect(named.length).toBeGreaterThan(30)
  expect(named.filter(({ route }) => !pages[route])).toEqual([])
})

it('has a route for every page, and a page for every route', () => {
  // Parts of pages begin with a capital.
  const files = Object.keys(import.meta.glob('./pages/**/[a-z]*.vue'))
  expect(files.map((file) => file.slice(1, -'.vue'.length)).sort()).toEqual(Object.keys(pages).sort())
})
