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

it('has a page for every route', () => {
  const files = import.meta.glob('./pages/**/*.vue')
  expect(Object.keys(pages).filter((route) => !files[`.${route}.vue`])).toEqual([])
})
