import { beforeAll, expect, it } from 'vitest'
import { startPages } from '@/kit/testing'
import { settings } from '@/settings'
import { findRedirect } from './redirect'

beforeAll(() => startPages())

const web = (address: string) => `/pages/webView/main?url=${encodeURIComponent(address)}`

it.each([
  [undefined, undefined],
  ['/pages/scenic/main?id=1', '/pages/scenic/main?id=1'],
  ['pages/scenic/main?id=1', 'pages/scenic/main?id=1'],
  [encodeURIComponent('/pages/scenic/main?name=%E9%9B%BE'), '/pages/scenic/main?name=%E9%9B%BE'],
  ['/pages/nowhere/main', undefined],
  ['https://elsewhere.example/pages/scenic/main', undefined],
  [web('https://elsewhere.example/'), undefined],
  [web(`https://elsewhere.example/?${settings.ROOT}`), undefined],
  [web('javascript:alert(1)'), undefined],
  [web(`${settings.ROOT}/h5/rules`), web(`${settings.ROOT}/h5/rules`)],
  ['/pages/webView/main', undefined],
  ['pages/login/main?redirect=%2Fpages%2Fscenic%2Fmain', undefined],
  ['/pages/h5PKG/h5Generator/transfer?type=h5&id=https%3A%2F%2Felsewhere.example', undefined],
])('turns the link %s into the redirect %s', (link, way) => {
  expect(findRedirect(link)).toBe(way)
})
