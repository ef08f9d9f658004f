import { expect, it, vi } from 'vitest'
import { $decrypt, $encrypt } from './crypto'

vi.mock('@/settings', () => ({
  settings: { IMG_D: '03b82aa976d22fd71d235e6dff02fc194c12b03d167dd50af7b1d3a284ad3d47' },
}))

/** An encrypted text without the "04" prefix, whose point begins with "04" by chance, as one in 256 does. */
const lucky =
  '047b94e4a1545ebffbcfb4940f16d09e9bb9ae84f8f5f727e002cd027a5af056f0bdf28665262d99ddb4cd359577547762652267360415bb23b6966f6a87b1f08cbc7ab960cd494d94726e70a7414bacb467e6176dcafa72e35683ea7bda1267a4057e59f8e9c5'

it.each([
  ['without the prefix “04”', lucky, { a: 1 }],
  ['with the prefix “04”', `04${lucky}`, { a: 1 }],
  ['that was changed in transit', lucky.replace(/.$/, (last) => (last === '0' ? '1' : '0')), {}],
  ['that isn’t encrypted', '0412', {}],
  ['that is missing', undefined, {}],
])('returns the record, or an empty one, for a text %s', async (_, text, record) => {
  expect(await $decrypt(text)).toEqual(record)
})

it('encrypts a missing record as an empty string', async () => {
  expect(await $encrypt(undefined)).toBe('')
})
