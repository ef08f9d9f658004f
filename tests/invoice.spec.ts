import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

test('a visitor applies for an invoice made out to a new company', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/invoice/main')
  await page.getByRole('button', { name: '平台订单开票' }).tap()
  await expect(page.getByRole('radio', { name: /见山文化/ })).toBeChecked()

  await page.getByRole('button', { name: '新增发票抬头' }).tap()
  await page.getByLabel('发票抬头', { exact: true }).fill('云隐茶业有限公司')
  const save = page.getByRole('button', { name: '保存', exact: true })
  await save.tap()
  await expect(page.getByText('请填写税号')).toBeVisible()
  await page.getByLabel('税号').fill('91520000MA7QL5XJ2K')
  await journey.fault({ path: '/receiptTitle/create', kind: 'failed' })
  await save.tap()
  await expect(page.getByText('网络不给力，请稍后再试')).toBeVisible()
  // The loading overlay has gone, and the form has kept its contents.
  await save.tap()
  await page.getByRole('radio', { name: /云隐茶业/ }).tap()
  await page.getByRole('button', { name: '下一步' }).tap()

  const order = (name: string) => page.getByRole('checkbox', { name: new RegExp(name) })
  await order('高山绿茶').tap()
  await order('老街酥饼').tap()
  await expect(order('老街酥饼')).not.toBeChecked()
  await order('云雾红茶').tap()
  // "Back" returns to the first step, and keeps the choice.
  await page.goBack()
  await page.getByRole('button', { name: '下一步' }).tap()
  await expect(order('云雾红茶')).toBeChecked()
  await journey.fault({ path: '/receipt/apply', kind: 'refused', message: '开票服务繁忙' })
  const apply = page.getByRole('button', { name: '确认开票' })
  await apply.tap()
  await expect(page.getByText('开票服务繁忙')).toBeVisible()
  await expect(order('云雾红茶')).toBeChecked()
  // The application is filed once, although the response is lost.
  await journey.fault({ path: '/receipt/apply', kind: 'lost' })
  await apply.dblclick()
  await expect(page.getByText('已提交')).toBeVisible()

  await page.getByRole('button', { name: '开票记录' }).tap()
  await expect(page.getByText('待开票')).toHaveCount(1)
  await page.getByText('待开票').tap()
  await expect(page.getByText('91520000MA7QL5XJ2K')).toBeVisible()
  await page.getByRole('tab', { name: '开票订单' }).tap()
  await expect(page.getByText(/^商品名称/)).toHaveText([/高山绿茶/, /云雾红茶/])

  // Orders that have an invoice are no longer offered.
  await page.goBack()
  await page.goBack()
  await page.getByRole('button', { name: '平台订单开票' }).tap()
  await page.getByRole('button', { name: '下一步' }).tap()
  await expect(order('老街酥饼')).toBeVisible()
  await expect(order('高山绿茶')).toHaveCount(0)
})

test('the invoice form loads its titles and orders after the sign-in', async ({ page }) => {
  await page.goto('/#/pages/myPKG/invoice/add-invoice')
  await signInWhenAsked(page)
  await expect(page.getByRole('radio', { name: /见山文化/ })).toBeChecked()
  await page.getByRole('button', { name: '下一步' }).tap()
  await expect(page.getByRole('checkbox', { name: /高山绿茶/ })).toBeVisible()
})

test('an invoice title can only be changed after it has loaded', async ({ page, journey }) => {
  await journey.signIn()
  await journey.fault({ path: '/receiptTitle/queryForDetail', kind: 'failed' })
  await page.goto('/#/pages/myPKG/invoice/add-invoice?isHotel=1')
  await page.getByRole('button', { name: '编辑' }).first().tap()
  await expect(page.getByRole('button', { name: '重新加载' })).toBeVisible()
  await expect(page.getByRole('button', { name: '保存', exact: true })).toHaveCount(0)
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByLabel('税号')).toHaveValue('91520000MA6XK3TQ7N')

  await page.getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByRole('radio')).toHaveCount(1)
  await page.getByRole('button', { name: '下一步' }).tap()
  await expect(page.getByText('请选择发票抬头').last()).toBeVisible()
  await page.getByRole('radio', { name: /林疏桐/ }).tap()
  await page.getByRole('button', { name: '下一步' }).tap()
  await expect(page.getByRole('checkbox').first()).toContainText('酒店名称：')
})

test('the staff’s reply contains the invoice itself', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/invoice/invoice-records')
  await page.getByText('开票成功').tap()
  await page.getByRole('tab', { name: '开票反馈' }).tap()
  await expect(page.getByText('请下载附件')).toBeVisible()
  const files = page.getByRole('button', { name: '下载' })

  // Chromium's headless shell doesn't show PDF files, so read the file that a new window would show.
  await page.evaluate(() => {
    window.open = (url) => {
      document.title = `${url}`
      return window
    }
  })
  await files.first().tap()
  await expect(page).toHaveTitle(/^blob:/)
  expect(await page.evaluate(async () => (await fetch(document.title)).text())).toMatch(/^%PDF/)

  const picture = page.waitForEvent('download')
  await files.last().tap()
  await picture
  await expect(page.getByText('图片保存成功')).toBeVisible()

  await page.route('**/invoices/*.jpg', (route) => route.fulfill({ status: 404 }))
  await files.last().tap()
  await expect(page.getByText('图片下载失败')).toBeVisible()
})
