import { beforeAll, expect, it, vi } from 'vitest'
import coupons from '../../../sandbox/shopCoupons'
import { answerFetch, signInAnew } from '../../../sandbox/server/testing'
import { relaunch } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import DiscountsCode from '../coupons/DiscountsCode.vue'
import { formatRedeemCode } from '../coupons/platformCoupons'
import { shownCodes } from './writeOffCodes'

beforeAll(() => startPages({ '/pages/shop/main': DiscountsCode }))

it.each([
  ['ABCDEFGHIJ', 'ABCD EFGH IJ'],
  ['ABCDEFGH', 'ABCD EFGH'],
  ['ab cdefg', 'abcd efg'],
  ['\tAB CD\u3000', 'ABCD'],
  ['ＡＢ１２3', 'AB12 3'],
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

it('says that a coupon may have arrived if the app was closed before the response, and only then', async () => {
  answerFetch(...coupons)
  await signInAnew()
  async function redeem(code: string) {
    await relaunch('/pages/shop/main')
    const input = document.querySelector('input')!
    input.value = code
    input.dispatchEvent(new Event('input'))
    button('验证兑换码').click()
  }
  const waitForToast = (text: string) => vi.waitFor(() => expect(layer.toast.value?.message).toBe(text))

  await redeem('JICHUAN2026')
  await waitForToast('领取成功')
  await redeem('JICHUAN2026')
  await waitForToast('该兑换码已使用')
  expect(layer.dialogs).toEqual([])

  const send = fetch
  const closeApp = vi.fn(() => new Promise(() => {}))
  vi.stubGlobal('fetch', (...request: Parameters<typeof fetch>) => send(...request).then(closeApp))
  await redeem('LUXI50')
  await vi.waitFor(() => expect(closeApp).toHaveBeenCalled())
  expect(JSON.stringify(localStorage)).not.toContain('LUXI50')
  vi.stubGlobal('fetch', send)
  await redeem('LUXI50')
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.content).toContain('可能已经领取'))
})
