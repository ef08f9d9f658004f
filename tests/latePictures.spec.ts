import { expect, holdRequests, test, untilStill } from './journey.ts'

for (const [what, url, late, picture, name] of [
  ['medals', 'my/main', /queryUserRaft/, 'img[alt="漂流勋章"]', '消费卡绑定'],
  [
    'the picture of a payment',
    'pay/pay-success?orderType=ticket&orderNo=MT20001005',
    /pay-success\.png/,
    'img[src*="pay-success"]',
    '查看订单',
  ],
  [
    'the heading of a coupon activity',
    'couponPKG/cpList/main?vouchersId=7601',
    /queryMasterInfo/,
    'img[src*="season/name"]',
    /云隐山门票券/,
  ],
  ['the banners of the shop', 'shop/main', /banner\/queryForPage/, '.activities img', '价格排序'],
  [
    'the banner of an institution',
    'indexPKG/education/group-detail?id=5901',
    /banner\/queryForPage/,
    '.banner-swiper img',
    '客服电话',
  ],
] as const)
  test(`${what} can arrive late without moving the buttons below`, async ({ page, journey }) => {
    await journey.signIn()
    const release = await holdRequests(page, late)
    await page.goto(`/#/pages/${url}`)
    const button = page.getByRole('button', { name })
    await untilStill(button)
    const place = await button.boundingBox()
    release()
    await expect(page.locator(picture).first()).not.toHaveJSProperty('naturalWidth', 0)
    expect(await button.boundingBox()).toEqual(place)
  })

test('the shop stays in place while it retries to load lost banners', async ({ page }) => {
  const requests = /banner\/queryForPage/
  await page.route(requests, (route) => route.abort())
  await page.goto('/#/pages/shop/main')
  const button = page.getByRole('button', { name: '价格排序' })
  await expect(button).toBeVisible()
  const banners = page.locator('.banner-swiper')
  await expect(banners).toHaveCount(0)
  const place = await button.boundingBox()

  const retry = page.waitForRequest(requests)
  const release = await holdRequests(page, requests)
  await retry
  expect(await button.boundingBox()).toEqual(place)
  release()
  await expect(banners).toHaveCount(2)
})
