import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const located = { getLocation_permission: 'authorized' }
const myTours = '/#/pages/playToolsPKG/dzy/main?tabIndex=2'

const saveDialog = (page: Page) => page.getByRole('dialog').filter({ hasText: '同步保存至行程助手' })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Copies the tour to the trip assistant, starting on the day that the calendar proposes: today. */
async function copyFromToday(page: Page) {
  await saveDialog(page).getByText('同步保存至行程助手').tap()
  await saveDialog(page).getByRole('button', { name: '请选择开始日期' }).tap()
  const calendar = page.getByRole('dialog').filter({ hasText: '选择开始日期' }).last()
  await calendar.getByRole('button', { name: '确定' }).tap()
}

/** Returns how many cards the trip assistant has on each of its coming days. */
const countCards = (page: Page) =>
  page.evaluate(async () => {
    const answer = await fetch('/api/qel-app-api/travelAssistant/queryForPage', {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        Authorization: JSON.parse(localStorage.getItem('token') ?? '""') as string,
      },
      body: JSON.stringify({ queryType: 1 }),
    })
    const { data } = (await answer.json()) as { data: { cardList: unknown[] }[] }
    return data.map(({ cardList }) => cardList.length)
  })

test('a visitor turns a route into their own tour, and finds it again with its places', async ({ page, journey }) => {
  await journey.signIn('13800001002')
  await journey.remember(located)
  await page.goto('/#/pages/playToolsPKG/jpxl/main')
  await page.getByPlaceholder('搜索线路名称').fill('云海日出')
  await page.getByRole('button', { name: '云海日出两日' }).tap()

  const tick = page.getByRole('checkbox', { name: '酸汤鱼' })
  await tick.tap()
  await expect(tick).toBeChecked()

  await button(page, '我要定制').tap()
  await page.getByRole('tab', { name: '第2天' }).tap()
  await button(page, '保存行程').tap()
  await saveDialog(page).getByLabel('行程名称').fill('带爸妈看云')
  await button(page, '保存').tap()
  await expect(page.getByText('每天请至少勾选一家酒店')).toBeVisible()
  await button(page, '取消').tap()

  await button(page, '修改行程').tap()
  await page.getByRole('checkbox', { name: '霁江望川大酒店' }).tap()
  const search = page.getByPlaceholder('搜索目的地')
  await search.fill('霁川古城')
  await page.getByRole('tab', { name: '景区' }).tap()
  await expect(page.getByRole('checkbox')).toHaveCount(1)
  await page.getByRole('checkbox', { name: '霁川古城' }).tap()
  await expect(page.getByRole('checkbox', { name: '霁川古城' })).toBeChecked()
  await search.fill('')
  await search.press('Enter')
  await page.getByRole('checkbox', { name: '月汀湖' }).tap()
  await expect(page.getByText('最多选择3项')).toBeVisible()
  // The choice survives a reload, and is also kept on "back".
  await page.reload()
  await expect(button(page, '移除霁川古城')).toBeVisible()
  await page.goBack()
  await page.getByRole('tab', { name: '第2天' }).tap()
  await expect(page.getByRole('button', { name: '霁江望川大酒店' })).toBeVisible()

  // The tour is saved although the response is lost, and only copying it to the trip assistant fails.
  await journey.fault({ path: '/saveOrUpdateCustomTravel', kind: 'lost' })
  await journey.fault({ path: '/createByCustomTour', kind: 'failed' })
  await button(page, '保存行程').tap()
  await expect(saveDialog(page).getByLabel('行程名称')).toHaveValue('带爸妈看云')
  await copyFromToday(page)
  await button(page, '保存').dblclick()
  await expect(page.getByText('没能同步至行程助手')).toBeVisible()
  // The visitor doesn't have to wait for the copy.
  await journey.fault({ path: '/queryForCardIdsByDate', kind: 'slow' })
  await button(page, '重新同步').tap()
  await page.goBack()
  await expect(saveDialog(page)).toBeHidden({ timeout: 2500 })
  await expect(page.getByRole('heading', { name: '云海日出两日' })).toBeVisible()
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(await countCards(page)).toEqual([8, 9])

  // The original route is unchanged.
  await page.getByRole('tab', { name: '第2天' }).tap()
  await expect(page.getByRole('button', { name: '霁江望川大酒店' })).toBeHidden()

  await page.goto(myTours)
  const entry = page.getByRole('button', { name: '带爸妈看云' })
  await expect(entry).toHaveCount(1)
  await entry.tap()
  await expect(page.getByRole('heading', { name: '带爸妈看云' })).toBeVisible()
  await page.reload()
  await page.getByRole('tab', { name: '第2天' }).tap()
  await expect(page.getByRole('button', { name: '霁江望川大酒店' })).toBeVisible()

  // Change the tour once more. Saving is refused at first.
  await button(page, '编辑行程').tap()
  await button(page, '移除霁川古城').tap()
  await button(page, '添加').tap()
  await journey.fault({ path: '/saveOrUpdateCustomTravel', kind: 'refused', message: '系统维护中' })
  await button(page, '保存行程').tap()
  await expect(saveDialog(page).getByLabel('行程名称')).toBeDisabled()
  await button(page, '保存').tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  await button(page, '保存').tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(entry).toHaveCount(1)
  await expect(entry).not.toContainText('霁川古城')
})

test('a tour can be composed if no route matches, and saved once each day has a sight', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember(located)
  await page.goto(myTours)

  // This tour was made on another phone, and without a route, so this phone can neither show nor overwrite it.
  await page.getByRole('button', { name: '竹海三天什么也不做' }).tap()
  await expect(page.getByText('请在那部手机上查看')).toBeVisible()
  await expect(button(page, '保存行程')).toBeHidden()
  await page.goBack()

  await button(page, '创建定制游').tap()
  await journey.fault({ path: '/queryForMatchRouteStrategyId', kind: 'failed' })
  await page.getByRole('radio', { name: '篁坪' }).tap()
  await page.getByRole('radio', { name: '3天及以上' }).tap()
  await button(page, '生成定制游').tap()
  await expect(page.getByText('网络不给力，请稍后再试')).toBeVisible()
  await expect(page.getByRole('radio', { name: '篁坪' })).toBeChecked()
  await button(page, '生成定制游').tap()
  await expect(page.getByRole('heading', { name: '篁坪' })).toBeVisible()

  await page.getByRole('tab', { name: '第3天' }).tap()
  await button(page, '保存行程').tap()
  await saveDialog(page).getByLabel('行程名称').fill('竹海三日')
  await button(page, '保存').tap()
  await expect(page.getByText('每天请至少选择一家景区')).toBeVisible()
  await button(page, '取消').tap()
  await button(page, '修改行程').tap()
  await page.getByRole('tab', { name: '景区' }).tap()
  await page.getByRole('checkbox', { name: '月汀湖' }).tap()
  await button(page, '添加').tap()
  await button(page, '保存行程').tap()
  // The name can be changed until the tour has been saved.
  await saveDialog(page).getByLabel('行程名称').fill('竹海和湖')
  // The session expires. After another sign-in everything is still there.
  await page.request.post('/api/sandbox/expire')
  await button(page, '保存').tap()
  await signInWhenAsked(page)
  await button(page, '保存行程').tap()
  await expect(saveDialog(page).getByLabel('行程名称')).toHaveValue('竹海和湖')
  await journey.fault({ path: '/saveOrUpdateCustomTravel', kind: 'slow' })
  await button(page, '保存').tap()
  // A tour that is being saved can't be changed.
  await page.goBack()
  await expect(page.getByText('正在提交，请稍候')).toBeVisible()
  await expect(saveDialog(page).getByLabel('行程名称')).toBeDisabled()
  await expect(page.getByText('保存成功')).toBeVisible()

  const entry = page.getByRole('button', { name: '竹海和湖' })
  await expect(entry).toContainText('月汀湖')
  await entry.tap()
  await page.getByRole('tab', { name: '第3天' }).tap()
  await expect(page.getByRole('button', { name: '月汀湖' })).toBeVisible()

  // The tour is deleted in the end, although the response is lost.
  await page.goBack()
  await journey.fault({ path: '/deteleCustomTravel', kind: 'lost' })
  await button(page, '删除').first().dispatchEvent('click')
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(entry).toBeHidden()
})
