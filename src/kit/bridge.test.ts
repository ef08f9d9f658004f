import { expect, it, vi } from 'vitest'
import { readBridgeMessage } from './bridge'

vi.mock('./nav', () => ({ getRoutes: () => ['/pages/home/main'] }))

const web = 'https://web.example.com'

it.each([
  ['a page of the app', web, { open: '/pages/home/main?id=1&name=%E9%9B%BE' }, '/pages/home/main?id=1&name=%E9%9B%BE'],
  ['a route without its first slash', web, { open: 'pages/home/main' }, '/pages/home/main'],
  ['another site in the same frame', 'https://evil.example.com', { open: '/pages/home/main' }, undefined],
  ['a sandboxed page', 'null', { open: '/pages/home/main' }, undefined],
  ['a page that isn’t in the route table', web, { open: '/pages/nowhere/main' }, undefined],
  ['a script', web, { open: 'javascript:alert(1)' }, undefined],
  ["a message of the web page's own", web, 'ready', undefined],
  ['no data', web, null, undefined],
])('accepts only pages of the app, and only from the web page that was opened: %s', (_, origin, data, page) => {
  expect(readBridgeMessage({ origin, data }, `${web}/map/index.html#/?id=1`)).toBe(page)
})
