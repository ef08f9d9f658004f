/*
 * Takes a review from its form to the list of reviews and removes it there, then opens the form
 * for a stopped store. The form gets the facts of the order as JSON in its address, so no order
 * has to be placed first.
 */
import { expect, test } from './journey.ts'

/** What buyers say about an order of the operator's shop. */

const formOf = (facts: object) =>
  `/#/pages/myPKG/shopEvaluateTo/main?query=${encodeURIComponent(JSON.stringify(facts))}`
const tea = { resourceId: '3002', resourceName: '云雾红茶礼盒', orderId: 'P1', subMchId: '902', scene: 'GOODS' }

test('a review is there once, although its answer was lost, and its author can take it back', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto(formOf(tea))
  const send = page.getByRole('button', { name: '提交' })
  await page.getByRole('button', { name: '包装用心' }).tap()
  // The tag chosen before belongs to the other tab and must not count, so sending still asks for
  // one.
  await page.getByRole('tab', { name: '不满意' }).tap()
  await send.tap()
  await expect(page.getByText(/未填写标签评价/)).toBeVisible()
  await page.getByRole('button', { name: '发货慢' }).tap()
  await page.getByRole('textbox').fill('等了六天，茶倒是好茶。')
  await page.getByRole('radio', { name: '差评' }).tap()

  await page.reload()
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await expect(page.getByRole('button', { name: '发货慢' })).toHaveAttribute('aria-pressed', 'true')

  await journey.fault({ path: 'comment/saveComment', kind: 'lost' })
  // Neither the second tap nor the lost answer may create a second review, hence the count of one
  // below.
  await send.dblclick()
  await expect(page).toHaveURL(/shopEvaluate\/main/)
  const review = page.getByRole('article')
  await expect(review).toHaveCount(1)
  await expect(review).toContainText('等了六天')
  await expect(review).toContainText('发货慢')
  // The review was rated “差评”, so this filter must leave it out.
  await page.getByRole('tab', { name: '好评' }).tap()
  await expect(page.getByText('暂无评价')).toBeVisible()
  await page.getByRole('tab', { name: '差评' }).tap()
  await page.getByRole('button', { name: '删除评价' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('暂无评价')).toBeVisible()
})

test('who has bought at a store that was stopped reads so and goes back', async ({ page, journey }) => {
  await journey.signIn()
  // Gives the browser's history a page to go back to.
  await page.goto('/#/pages/my/main')
  await page.goto(formOf({ ...tea, subMchId: '907' }))
  await expect(page.getByText('该店铺已停用')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await expect(page).not.toHaveURL(/shopEvaluateTo/)
})
