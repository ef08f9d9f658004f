/*
 * Checks that a coupon is neither lost nor given twice when a response goes missing, and that
 * lists don't keep coupons an order has used. Each test signs in first and then moves between the
 * coupon pages by address, so what a page shows after such a move has to agree with what the back
 * end recorded before.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('a redeem code gives a coupon, which links to the goods that accept it', async ({ page, journey }) => {
  await journey.signIn('13800001002')
  await page.goto('/#/pages/couponPKG/couponPackage/main')
  await expect(page.getByText('暂无优惠券')).toBeVisible()
  await button(page, '兑换优惠码').tap()
  const code = page.getByPlaceholder('输入兑换码')
  await code.fill('WRONG')
  await button(page, '验证兑换码').tap()
  await expect(page.getByText('兑换码不存在')).toBeVisible()
  // The field groups its input by four characters, so five letters come back as "WRON G".
  await expect(code).toHaveValue('WRON G')
  // The response is lost, and a second attempt is refused.
  await code.fill('luxi50')
  await journey.fault({ path: '/product/couponActivity/getCouponByCode', kind: 'lost' })
  // The first pass meets the lost response and expects no refusal. In the second the code is
  // already used, so the refusal appears, and the hint that the coupon may have arrived has to be
  // there both times.
  for (const refusal of [undefined, '该兑换码已使用']) {
    await button(page, '验证兑换码').tap()
    if (refusal) await expect(page.getByText(refusal)).toBeVisible()
    await expect(page.getByText('优惠券可能已经领取')).toBeVisible()
    await button(page, '确定').tap()
  }
  await page.getByRole('button', { name: '关闭' }).tap()
  await button(page, '去使用').tap()
  await page.getByRole('button', { name: /已售/ }).first().tap()
  await expect(page).toHaveURL(/shopDetail\/main\?id=(3008|3013)&mchId=900&subMchId=/)
})

test('a coupon is claimed only once, even if the response is lost', async ({ page, journey }) => {
  await journey.signIn('13800001002')
  await page.goto('/#/pages/couponPKG/promoCode/main?id=7402')
  await journey.fault({ path: '/product/couponActivity/getCouponByIdWhenLogin', kind: 'lost' })
  await button(page, '立刻领取').tap()
  await expect(page.getByText('已领取')).toBeVisible()
  await page.goto('/#/pages/couponPKG/couponPackage/main')
  await expect(button(page, '兑换优惠码')).toBeVisible()
  // Counts visible matches, so a copy of the text in a hidden part of the page doesn't spoil the
  // count.
  await expect(page.getByText('茶农助力券').filter({ visible: true })).toHaveCount(1)
})

test('coupons that an order has used are gone when the visitor returns to them', async ({ page, journey }) => {
  await journey.signIn()
  for (const [list, coupon] of [
    ['couponPackage/main', '九折最高减12元'],
    ['myCpList/main?tabIndex=1', '霁川好物满减券'],
  ] as const) {
    await page.goto(`/#/pages/couponPKG/${list}`)
    const shown = page.getByText(coupon).filter({ visible: true })
    await expect(shown).toHaveCount(1)
    // The checkout preselects the best coupon.
    await page.goto('/#/pages/myPKG/order/order-pay?id=3001&mchId=900&skuId=1')
    await expect(page.getByRole('button', { name: coupon })).toBeVisible()
    await button(page, '提交订单').tap()
    // Cancelling comes after the order has been submitted, so the coupon counts as used even
    // though nothing was paid.
    await button(page, '取消').tap()
    await page.goBack()
    // Wait for a loaded list first: a count of zero would also hold on a page that is still empty.
    await expect(button(page, '去使用').first()).toBeVisible()
    await expect(shown).toHaveCount(0)
  }
})
