import { expect, test } from './journey.ts'

const PAGE = '/#/pages/distributor/exchange'

test('a distributor’s withdrawal is made only once, even if the response is lost', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(PAGE)
  const balance = page.getByText(/^¥[\d.]+ 可提现/)
  const before = Number((await balance.innerText()).match(/[\d.]+/)![0])
  await expect(page.getByText('6222*********')).toBeVisible()

  const amount = page.getByLabel('请输入提现金额')
  const send = page.getByRole('button', { name: '提交' })
  await amount.fill('9.5')
  await send.tap()
  await expect(page.getByText('最少提现10元')).toBeVisible()
  await amount.fill('99999')
  await expect(amount).toHaveValue(`${before}`)
  await amount.fill('88.8')
  await page.getByLabel('我已阅读并同意').uncheck()
  await send.tap()
  await expect(page.getByText('请同意分销佣金提现规范协议')).toBeVisible()
  await page.getByLabel('我已阅读并同意').check()

  await journey.fault({ path: '/api/distribution/withdrawalNew', kind: 'lost' })
  await send.dblclick()
  await expect(page.getByText('提现申请提交成功！')).toBeVisible()
  await expect(page.getByText('转入银行卡')).toBeVisible()

  await page.getByRole('button', { name: '查看提现记录' }).tap()
  const newest = page.getByRole('listitem').first()
  await expect(newest).toContainText('¥88.8')
  await expect(newest).toContainText('审核中')
  await expect(page.getByText('¥88.8')).toHaveCount(1)
  await page.goBack()
  await page.goBack()
  await expect(balance).toContainText(`¥${Math.round((before - 88.8) * 100) / 100} `)
  await expect(amount).toHaveValue('')
})

test('a withdrawal whose response was lost in a reload isn’t offered again', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(PAGE)
  const amount = page.getByLabel('请输入提现金额')
  await expect(page.getByText('6222*********')).toBeVisible()
  await amount.fill('51.5')

  // The withdrawal arrives, but the page gets no response.
  const arrived = new Promise<void>((resolve) =>
    page.route('**/marlix/post', async (route) => {
      if (!route.request().postData()?.includes('withdrawalNew')) return route.continue()
      await route.fetch()
      resolve()
    }),
  )
  await page.getByRole('button', { name: '提交' }).tap()
  await arrived
  await page.reload()
  // The notice stays until the visitor has read it, even if they look away or end the app.
  const earlier = page.getByRole('dialog').filter({ hasText: '上一笔提现申请已提交：¥51.5' })
  await expect(earlier).toBeVisible()
  await page.evaluate(() => sessionStorage.clear())
  await page.reload()
  await earlier.getByRole('button', { name: '确定' }).tap()
  await expect(amount).toHaveValue('')
  await page.reload()
  await expect(page.getByText('6222*********')).toBeVisible()
  await expect(earlier).toBeHidden()
  await page.getByRole('button', { name: '提现记录' }).tap()
  await expect(page.getByText('¥51.5')).toHaveCount(1)
})

test('an amount typed after a lost response isn’t mistaken for the one that was sent', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(PAGE)
  const amount = page.getByLabel('请输入提现金额')
  const send = page.getByRole('button', { name: '提交' })
  await expect(page.getByText('6222*********')).toBeVisible()
  await amount.fill('51.5')

  // The response is lost, and the records can't be loaded either.
  let isLost = false
  await page.route('**/marlix/*', async (route) => {
    const asked = route.request().postData() ?? ''
    if (asked.includes('withdrawalNew')) {
      await route.fetch()
      isLost = true
      await route.abort()
    } else if (isLost && asked.includes('cashRecords')) await route.abort()
    else await route.continue()
  })
  await send.tap()
  await expect(page.getByText('还不知道提现申请是否已提交')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()

  // The phone ends the app in the meantime.
  await page.evaluate(() => sessionStorage.clear())
  await page.reload()
  await expect(page.getByText('6222*********')).toBeVisible()
  await page.unroute('**/marlix/*')
  await amount.fill('60')
  await send.tap()
  await expect(page.getByText('上一笔提现申请已提交：¥51.5')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(amount).toHaveValue('60')
  await page.getByRole('button', { name: '提现记录' }).tap()
  await expect(page.getByRole('listitem').filter({ hasText: '¥51.5' })).toHaveCount(1)
  await expect(page.getByRole('listitem').first()).toContainText('¥51.5')
})

test('a payout account that failed to load isn’t treated as missing', async ({ page, journey }) => {
  await journey.signIn()
  await journey.fault({ path: '/api/distribution/findMxDistributorAccount', kind: 'failed' })
  await page.goto(PAGE)
  await expect(page.getByText('查询失败')).toBeVisible()
  await expect(page.getByText('实名后才能提现')).toBeHidden()
  await page.getByRole('button', { name: '重新查询' }).tap()
  await expect(page.getByText('6222*********')).toBeVisible()

  // The app blocks "back" during the request: the visitor would find the amount unchanged, and send it again.
  await page.getByLabel('请输入提现金额').fill('20')
  await journey.fault({ path: '/api/distribution/withdrawalNew', kind: 'slow' })
  await page.getByRole('button', { name: '提交' }).tap()
  await page.goBack()
  await expect(page.getByText('提现申请提交成功！')).toBeVisible()
})
