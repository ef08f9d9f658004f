/*
 * Covers both sides of an invitation: the distributor, who looks through fans and their orders and
 * shares a link or a poster, and the visitor who opens the link. The constants give the
 * distributor's list, a ready-made invitation and the request that binds a visitor, which the
 * fault tests interrupt. The invitation test takes its link from the clipboard and opens it as a
 * friend, then returns to the distributor's page to see the new fan counted.
 */
import { expect, openElsewhere, test } from './journey.ts'
import { readPoster } from './readPoster.ts'
import { signInWhenAsked } from './signIn.ts'

const FANS = '/#/pages/distributor/myFans'
const INVITATION = '/#/pages/distributor/becomeFans?isOpenDevelopedFansBeDistribotorDirectly=F,901001,wx'
const BIND = '/api/distribution/developFansHFive.json'

test('a distributor sees the fans of a chosen period, and the orders of each fan', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(FANS)
  // A row is named by two numbers, for some fans with a word in front. The first is the number of
  // orders, so a name starting with "14 " stands for a fan with 14 of them.
  const row = page.getByRole('button', { name: /^(会员 )?\d+ [\d.]+$/ })
  await expect(page.getByText('我的粉丝25人')).toBeVisible()
  await expect(row.first()).toBeVisible()
  const sort = page.getByRole('button', { name: '订单数' })
  await sort.tap()
  // The first tap sorts upwards, from fans without orders, and the second one downwards. Checking
  // both keeps the next tap from opening the wrong fan.
  await expect(row.first()).toHaveAccessibleName(/^(会员 )?0 /)
  await sort.tap()
  await expect(row.first()).toHaveAccessibleName(/^(会员 )?14 /)

  await row.first().tap()
  const orders = page.getByRole('dialog').filter({ hasText: '订单数量' })
  await expect(orders.getByText('单号:')).toHaveCount(10)
  // Ten orders are loaded at first. Bringing the last into view loads the other four, which makes
  // the 14 named in the row.
  await orders.getByText('单号:').last().scrollIntoViewIfNeeded()
  await expect(orders.getByText('单号:')).toHaveCount(14)
  // Going back closes the dialog and leaves the visitor on the list.
  await page.goBack()
  await expect(orders).toBeHidden()

  await page.getByRole('button', { name: '选择时间' }).tap()
  const sheet = page.getByRole('dialog').filter({ hasText: '自定义时间' })
  await sheet.getByRole('radio', { name: '昨天' }).tap()
  // A custom day replaces the preset, and a period needs both its days.
  await sheet.getByRole('button', { name: '结束时间' }).tap()
  // The sheet underneath has a button of the same name, so the last match is the one in the day
  // picker.
  await page.getByRole('button', { name: '确认', exact: true }).last().tap()
  await expect(sheet.getByRole('radio', { name: '昨天' })).not.toBeChecked()
  await sheet.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('请选择开始时间').last()).toBeVisible()
  await expect(page.getByText('我的粉丝25人')).toBeVisible()

  await sheet.getByRole('radio', { name: '昨天' }).tap()
  await sheet.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('我的粉丝2人')).toBeVisible()
  // The same fan as before, but only with yesterday's orders.
  await expect(row.first()).toHaveAccessibleName(/^(会员 )?1 /)
  await row.first().tap()
  await expect(orders.getByText('单号:')).toHaveCount(1)
  await page.goBack()

  await page.getByRole('button', { name: '选择时间' }).tap()
  await expect(sheet.getByRole('radio', { name: '昨天' })).toBeChecked()
  await sheet.getByRole('button', { name: '重置' }).tap()
  await expect(page.getByText('我的粉丝25人')).toBeVisible()
  await expect(row.first()).toHaveAccessibleName(/^(会员 )?14 /)
})

test('a visitor who opens an invitation without a session signs in, and becomes a fan', async ({
  page,
  journey,
  context,
}) => {
  // Reading the clipboard from a page needs this permission, so it has to be granted before the
  // first copy.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await journey.signIn()
  await page.goto('/#/pages/distributor/developmentFans')
  await expect(page.getByRole('heading', { name: '林疏桐' })).toBeVisible()
  const copied = () => page.evaluate(() => navigator.clipboard.readText())
  // The tap is repeated until the clipboard holds a link, since reading it right after a tap may
  // still find the earlier content.
  await expect(async () => {
    await page.getByRole('button', { name: '邀请链接' }).tap()
    expect(await copied()).toMatch(/^http/)
  }).toPass()
  await expect(page.getByText('复制成功,粘贴链接给好友即可')).toBeVisible()
  const invitation = await copied()
  await page.getByRole('button', { name: '分享链接' }).tap()
  await expect(page.getByText('链接已复制')).toBeVisible()
  // Compares the part before the first comma, that is the path and the start of its parameter,
  // because what follows depends on who shares the link.
  expect(await copied()).toContain(INVITATION.split(',')[0])
  await page.getByRole('button', { name: '生成海报' }).tap()
  const { link } = await readPoster(page.getByRole('img', { name: '粉丝海报' }))
  expect(link).toContain('901001')

  // The friend gets a context of their own, so the distributor's session isn't shared and the
  // invitation really asks for a sign-in.
  const friend = await openElsewhere(context, invitation)
  await signInWhenAsked(friend, '13800001006')
  await expect(friend.getByText('您已经成为粉丝')).toBeVisible()
  await friend.context().close()

  await page.goto(FANS)
  // One more than the 25 fans found in the first test, which holds only if every test starts from
  // the same data.
  await expect(page.getByText('我的粉丝26人')).toBeVisible()
})

test('an invitation can be retried after a lost response, and never calls the visitor someone else’s fan', async ({
  page,
  journey,
}) => {
  await journey.signIn('13800001006')
  await journey.fault({ path: BIND, kind: 'lost' })
  await page.goto(INVITATION)
  // The lost response hid that the binding had succeeded. The second attempt therefore finds an
  // existing fan, and the page must not take that for a fan of someone else.
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByText('您已经是粉丝了')).toBeVisible()
})

test('a fan of another distributor reads why they can’t become a fan', async ({ page, journey }) => {
  await journey.signIn('13800001007')
  await page.goto(INVITATION)
  await expect(page.getByText('您已是其他分销员的粉丝')).toBeVisible()
  await journey.fault({ path: BIND, kind: 'refused', message: '' })
  await page.reload()
  await expect(page.getByText('您已经是别人的粉丝')).toBeVisible()
})
