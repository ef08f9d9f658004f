import { expect, it } from 'vitest'
import { formatRedeemCode } from './platformCoupons'
import { shownCodes } from './writeOffCodes'

it.each([
  ['ABCDEFGHIJ', 'ABCD EFGH IJ'],
  ['ABCDEFGH', 'ABCD EFGH'],
  ['ab cdefg', 'abcd efg'],
  ['\tAB CD\u3000', 'ABCD'],
  ['', ''],
])('groups the redeem code %j as %j', (typed, shown) => {
  expect(formatRedeemCode(typed)).toBe(shown)
})

it('returns codes as texts or pictures, and leaves out entries without a code', () => {
  const codes = [
    { code: 'A1', status: '1' },
    { code: '/9j/4AA', codeType: '2', status: 0, assistCode: 'B2' },
    null,
    { code: '' },
  ]
  expect(shownCodes(codes)).toEqual([
    { text: 'A1', picture: '', used: true, assistCode: undefined },
    { text: '', picture: 'data:image/jpeg;base64,/9j/4AA', used: false, assistCode: 'B2' },
  ])
  expect(shownCodes({} as never)).toEqual([])
})
