import { expect, test } from './journey.ts'

/** Order forms that the visitor leaves while the order is being sent, or searched for after a lost response. */

const forms = [
  {
    name: 'tickets',
    url: '/pages/scenicPKG/marlixTicket/ticketOrder?productCode=SQGZ-M',
    price: '.bottom-bar .price:not(.waiting)',
    button: '立即购买',
    call: '/api/hotel/bookOrder',
  },
  {
    name: 'goods',
    url: '/pages/shopPKG/marlix/confirm?goodsId=84006&price=59&num=1&delivery=1',
    price: '.to-pay p:not(.waiting)',
    button: '提交订单',
    call: '/api/shop/submitOrder',
  },
]

for (const { name, url, price, button, call } of forms)
  test(`an order form for ${name} blocks “back” until its request has ended, but not the way to other pages`, async ({
    page,
    journey,
  }) => {
    await journey.signIn()
    // Without an earlier order, the contact is only filled in once the visitor's travellers have loaded.
    await journey.remember({ contacts: { name: '林疏桐', mobile: '13800001001' } })
    await page.goto('/#/pages/myPKG/feedback/main')
    await page.goto(`/#${url}`)
    await expect(page.locator(price)).toBeVisible()
    const arrow = page.getByRole('button', { name: '返回' })
    await page.route('**/marlix/post', async (route) => {
      if (!route.request().postData()?.includes(call)) return route.continue()
      await arrow.tap()
      await expect(page.getByText('正在提交，请稍候')).toBeVisible()
      // A notification opens another page.
      await page.goto('/#/pages/search/main')
      await page.getByRole('searchbox').tap()
      await arrow.tap()
      await route.fetch()
      await journey.fault({ path: '/api/orderAggregation/orderList', kind: 'slow' })
      await route.abort()
    })
    const search = page.waitForRequest((request) => Boolean(request.postData()?.includes('orderList')))
    await page.getByRole('button', { name: button }).tap()
    await search
    await arrow.tap()
    await expect(page).toHaveURL(/feedback/)
    await expect(page.getByText('订单已提交，请到我的订单中查看')).toBeVisible()
  })
