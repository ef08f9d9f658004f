/*
 * Checks that picture paths of many shapes, even an empty one, give well-formed SVG that comes out
 * identical a second time, and that special characters in an invoice's title survive as text.
 */
import { expect, test } from 'vitest'
import { invoicePicture } from './invoices/paper'
import { drawPicture } from './pictures'

/**
 * DOMParser doesn't throw on broken XML but returns a document that contains a parsererror
 * element.
 */
const parses = (svg: string) => !new DOMParser().parseFromString(svg, 'image/svg+xml').querySelector('parsererror')

test.each([
  ['a plain number', 'scenic/12.jpg'],
  ['a long number', 'goods/1788231145302392834.png'],
  ['no number', 'route/the-old-road.jpg'],
  ['no folder', 'logo.png'],
  ['no name', ''],
  ['letters of any kind', 'food/酸汤鱼 & <b>"1"</b>%.jpg'],
  ['an unknown icon', 'icon/xyz.png'],
  ['an unknown weather code', 'weather/999.png'],
])('draws a complete picture for a path with %s, the same each time', (_, address) => {
  const picture = drawPicture(address)
  expect(picture).toMatch(/^<svg.*<\/svg>$/s)
  expect(picture).not.toMatch(/NaN|undefined/)
  expect(parses(picture)).toBe(true)
  // drawPicture itself keeps no cache, so this compares two separate drawings.
  expect(drawPicture(address)).toBe(picture)
})

test('shows the title of an invoice with all its characters', () => {
  const title = '购买方：茶与山 & <script>'
  const picture = new DOMParser().parseFromString(invoicePicture([title]), 'image/svg+xml')
  expect(picture.querySelector('text:last-of-type')?.textContent).toBe(title)
})
