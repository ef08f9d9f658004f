import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const located = { getLocation_permission: 'authorized' }

async function addPhotos(page: Page, ...names: string[]) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '最多9张' }).tap()
  const photo = (name: string) => ({
    name: `${name}.svg`,
    mimeType: 'image/svg+xml',
    buffer: Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><title>${name}</title></svg>`),
  })
  await (await chooser).setFiles(names.map(photo))
}

test('a visitor checks in with photos only once, and can like the post after it has been approved', async ({
  page,
  journey,
}) => {
  await journey.remember(located)
  await page.goto('/#/pages/playToolsPKG/jddk/main?scenicId=1008')
  await expect(page.locator('.map-marker').getByText('古城北门城楼观景…')).toBeVisible()
  // The end of a name can be tapped, although the next marker to the south reaches up to it.
  const name = page.locator('.map-marker').getByText('临江水榭')
  await name.click({ trial: true, position: { x: 54, y: 8 } })
  const checkIn = page.getByRole('button', { name: '立即打卡' })
  await checkIn.tap()
  await signInWhenAsked(page)
  await checkIn.tap()

  const sheet = page.getByRole('dialog').filter({ hasText: '上传照片' })
  const send = sheet.getByRole('button', { name: '打卡', exact: true })
  await send.tap()
  await expect(page.getByText('请先选择打卡点位')).toBeVisible()
  await sheet.getByRole('button', { name: '请选择打卡点' }).tap()
  await page.getByRole('button', { name: '临江水榭 可打卡' }).tap()
  // A point that is out of range doesn't replace the chosen one.
  await sheet.getByRole('button', { name: '临江水榭' }).tap()
  await page.getByRole('button', { name: '百年老戏台 距离' }).tap()
  await expect(page.getByText('您的定位不在该打卡点范围内，不允许打卡')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await page.goBack()
  await expect(sheet.getByRole('button', { name: '临江水榭' })).toBeVisible()
  await send.tap()
  await expect(page.getByText('请填写此刻想法')).toBeVisible()
  await sheet.getByPlaceholder('写一下此刻的想法吧！').fill('江风正好')
  await send.tap()
  await expect(page.getByText('请上传照片')).toBeVisible()

  // The upload of the second of three photos fails, and the post is refused at first.
  const shown = sheet.getByRole('button', { name: '查看大图' })
  await addPhotos(page, 'a')
  await expect(shown).toHaveCount(1)
  await journey.fault({ path: 'upload-api/upload', kind: 'failed' })
  await addPhotos(page, 'b', 'c')
  await expect(sheet.getByRole('button', { name: '上传失败' })).toBeVisible()
  await expect(shown).toHaveCount(2)
  await expect(sheet.getByText('3/9')).toBeVisible()
  await journey.fault({ path: '/checkin/record/create', kind: 'refused', message: '系统维护中' })
  await send.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  await expect(shown).toHaveCount(3)

  await page.reload()
  await checkIn.tap()
  await expect(sheet.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await expect(sheet.getByPlaceholder('写一下此刻的想法吧！')).toHaveValue('江风正好')
  await expect(shown).toHaveCount(3)
  await sheet.getByRole('button', { name: '请选择打卡点' }).tap()
  await page.getByRole('button', { name: '临江水榭 可打卡' }).tap()
  await journey.fault({ path: '/checkin/record/create', kind: 'lost' })
  await send.dblclick()
  await expect(page.getByText('打卡成功')).toBeVisible()
  await expect(sheet).toBeHidden()

  await page.getByRole('button', { name: '打卡记录' }).tap()
  const cards = page.getByRole('article')
  await expect(cards.first()).toContainText('待审核')
  await expect(cards.filter({ hasText: '江风正好' })).toHaveCount(1)
  await cards.first().getByText('江风正好').tap()
  await expect(page.getByRole('heading', { name: '打卡详情' })).toBeVisible()
  await expect(page.getByText('1/3')).toBeVisible()
  const like = page.getByRole('button', { name: '点赞' })
  await expect(like).toBeHidden()
  await page.goBack()

  await page.request.post('/api/sandbox/checkIn', { data: { audited: 1, auditRemark: '拍得真好' } })
  await page.reload()
  await expect(cards.first()).toContainText('审核通过')
  await cards.first().getByRole('button', { name: '审核信息' }).tap()
  await expect(page.getByText('拍得真好')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await cards.first().getByText('江风正好').tap()
  await expect(like).toHaveText('点赞')
  await like.tap()
  await expect(page.getByText('点赞成功')).toBeVisible()
  await expect(like).toHaveText('1')
})

test('a check-in uses the visitor’s position at that moment, not the one from when the page was opened', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  const away = { latitude: 27.75, longitude: 109.19, createTime: Date.now() }
  await journey.remember({ ...located, cLocation: away })
  await page.goto('/#/pages/playToolsPKG/jddk/pointDetail?id=7301')
  const checkIn = page.getByRole('button', { name: '立即打卡' })
  const form = page.getByRole('dialog').getByRole('button', { name: '临江水榭' })
  await expect(page.getByText('>3.')).toBeVisible()
  const later = Date.now() + 90_000
  await page.clock.setSystemTime(later)
  await checkIn.tap()
  await expect(form).toBeVisible()

  // A visitor who is refused comes closer and tries again at once.
  await journey.remember({ cLocation: { ...away, createTime: later } })
  await page.reload()
  await checkIn.tap()
  await expect(page.getByText('您的定位不在该打卡点范围内，不允许打卡')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await checkIn.tap()
  await expect(form).toBeVisible()
})

test('a visitor who refuses to be located sees the points, but can’t check in', async ({ page, journey }) => {
  await journey.signIn()
  // The visitor was near the point two hours ago, and has refused to be located since.
  const before = { latitude: 27.7206, longitude: 109.1909, createTime: Date.now() - 7_200_000 }
  await journey.remember({ location_refuse_time: Date.now(), cLocation: before })
  const refusal = page.getByText('您未开启定位，不允许打卡')
  await page.goto('/#/pages/playToolsPKG/jddk/main')
  // The app asks again, because this tap needs their position.
  await page.getByRole('button', { name: '立即打卡' }).tap()
  await page.getByRole('button', { name: '取消' }).tap()
  await expect(refusal).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()

  await page.getByRole('button', { name: '打卡推荐' }).tap()
  await page.getByRole('button', { name: '临江水榭' }).tap()
  await expect(page.getByText('打卡点简介')).toBeVisible()
  await page.getByRole('button', { name: '立即打卡' }).tap()
  await page.getByRole('button', { name: '允许使用' }).tap()
  await expect(page.getByRole('dialog').getByRole('button', { name: '临江水榭' })).toBeVisible()
})

test('the hint to turn on location disappears once the visitor has allowed it for a check-in', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await journey.remember({ location_refuse_time: Date.now() })
  await page.goto('/#/pages/playToolsPKG/jddk/main')
  const missing = page.getByText('定位后才能显示附近的打卡点')
  await expect(missing).toBeVisible()
  await page.getByRole('button', { name: '立即打卡' }).tap()
  await page.getByRole('button', { name: '允许使用' }).tap()
  await expect(page.getByRole('button', { name: '请选择打卡点' })).toBeVisible()
  await expect(missing).toBeHidden()
})

test('a like on a post’s own page also shows in the list', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember(located)
  await page.goto('/#/pages/playToolsPKG/jddk/pointDetail?id=7301&tabIndex=1')
  const first = page.getByRole('article').first()
  const like = first.getByRole('button', { name: '点赞' })
  await expect(like).toHaveText('9999')
  await journey.fault({ path: '/checkin/record/like', kind: 'refused', message: '操作太频繁' })
  await like.tap()
  await expect(page.getByText('操作太频繁')).toBeVisible()
  await expect(like).toHaveText('9999')
  await first.getByText('风从江面吹过来').tap()
  await page.getByRole('button', { name: '点赞' }).last().tap()
  await expect(page.getByText('点赞成功')).toBeVisible()
  await page.goBack()
  await expect(like).toHaveText('9999+')
  await expect(page).toHaveURL(/pointDetail/)
})

test('a link that a visitor has shared lists their posts page by page', async ({ page }) => {
  const asked: object[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/userRecord/queryForList')) asked.push(request.postDataJSON())
  })
  await page.goto('/#/pages/playToolsPKG/jddkHistory/main?userId=1001')
  const cards = page.getByRole('article')
  await expect(cards).toHaveCount(15)
  // Only the author sees how many places and photos they have.
  await expect(page.getByText('地点')).toBeHidden()
  await page.getByRole('status').scrollIntoViewIfNeeded()
  await expect(page.getByText('没有更多了')).toBeVisible()
  await expect(cards).toHaveCount(15)
  const query = { userId: '1001', pageSize: 15 }
  expect(asked).toEqual([
    { ...query, pageNo: 1 },
    { ...query, pageNo: 2 },
  ])
})
