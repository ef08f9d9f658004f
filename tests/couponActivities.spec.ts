/*
 * Follows coupons of one group page in the browser: a coupon grabbed as soon as it opens and then
 * used, coupons that can no longer be grabbed, a grab whose response is lost, and a wallet that
 * has to load more while scrolling. Faults are set through the journey fixture just before the tap
 * whose request they should hit.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const GROUP = '/#/pages/couponPKG/coupon/main?id=7601'
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

test('a visitor signs in, grabs one coupon the second it becomes available, and opens the place where it is valid', async ({
  page,
  journey,
}) => {
  await page.goto(GROUP)
  await signInWhenAsked(page, '13800001002')
  await button(page, /景区通用券/).tap()
  await expect(button(page, '尚未开始')).toBeVisible()
  await page.request.post('/api/sandbox/couponActivity', { data: { id: '7612', startsIn: 5 } })
  // Start listening before going back, because the response could arrive before a later wait
  // begins. Awaiting it afterwards keeps the next tap from opening the coupon with its old start
  // time.
  const group = page.waitForResponse(/queryGroupList/)
  await page.goBack()
  await group
  await button(page, /景区通用券/).tap()
  await journey.fault({ path: '/user-coupon/distributeCoupon', kind: 'slow' })
  // The slowed request is still running when the second click lands. Exactly one coupon in the
  // list afterwards shows that the second click grabbed nothing.
  await button(page, '抢券').dblclick()
  await button(page, '去看看').tap()

  const coupon = button(page, /景区通用券/)
  await expect(coupon).toHaveCount(1)
  await expect(coupon).toContainText('正在发券中')
  // Issuing takes a while, so the page is reloaded until the validity date replaces the "being
  // issued" text. The short inner timeout makes one attempt give up after two seconds, which
  // leaves time for further reloads.
  await expect(async () => {
    await page.reload()
    await expect(coupon).toBeVisible()
    await expect(coupon).toContainText('有效期至', { timeout: 2000 })
  }).toPass()
  await coupon.tap()
  await expect(page).toHaveURL(/scenic\/main\?id=1001/)

  await page.goto('/#/pages/couponPKG/myCpList/main')
  await expect(page.getByRole('heading', { name: /景区通用券/ })).toHaveCount(1)
})

test('a coupon that has run out or ended can’t be grabbed, and a lost response doesn’t cost a coupon', async ({
  page,
  journey,
}) => {
  await journey.signIn('13800001002')
  await page.goto(GROUP)
  for (const [name, label] of [
    [/早餐券/, '券已抢完'],
    [/住宿券/, '本期活动已结束'],
  ] as const) {
    await button(page, name).tap()
    await expect(button(page, label)).toHaveAttribute('aria-disabled', 'true')
    await page.goBack()
  }

  // Unlike the two coupons above, this one still offers the grab button, and the visitor learns
  // that it has run out only by tapping.
  await button(page, /夜游券/).tap()
  await button(page, '抢券').tap()
  await expect(page.getByAltText('本场优惠券已抢完')).toBeVisible()
  await button(page, '关闭').tap()
  await expect(button(page, '券已抢完')).toBeVisible()
  await page.goBack()

  await button(page, /好物券/).tap()
  await journey.fault({ path: '/user-coupon/distributeCoupon', kind: 'lost' })
  await button(page, '抢券').tap()
  await button(page, '再进一次').tap()
  await expect(button(page, '券已抢到')).toBeVisible()
})

test('the wallet loads more than ten coupons, even if the back end sends no total', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/couponPKG/myCpList/main?tabIndex=2')
  const last = page.getByRole('heading', { name: '霁川全场满减券 13号' })
  await expect(page.getByRole('heading', { name: '霁川全场满减券 10号' })).toBeVisible()
  await page.getByRole('heading', { name: '霁川全场满减券 10号' }).scrollIntoViewIfNeeded()
  // Moves on past the tenth coupon, so that the end of the list comes into view and the thirteenth
  // can load.
  await page.mouse.wheel(0, 3000)
  await expect(last).toBeVisible()
  await last.tap()
  await expect(page).toHaveURL(/shop\/main/)
})
