import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const city = { areaCode: '529901000000', name: '霁城' }
const HOME = '/#/pages/ugcPKG/main/index'
const cardOf = (page: Page, name: string) => page.getByRole('article').filter({ hasText: name })

test('a visitor finds travel notes by area, kind and name, and signs in to like one', async ({ page, journey }) => {
  await journey.remember({ city })
  await journey.fault({ path: '/ugc/ugcVideoAndStrategy/ugcIndexPage', kind: 'failed' })
  await page.goto(HOME)
  await page.getByRole('button', { name: '重新加载' }).tap()
  const video = cardOf(page, '六点的江面，一条船都没有')
  const heart = video.getByRole('button', { name: '点赞' })
  await expect(heart).toHaveText('5210')
  await heart.tap()
  await signInWhenAsked(page)
  await journey.fault({ path: '/collection/like', kind: 'refused', message: '系统维护中' })
  await heart.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  await expect(heart).toHaveText('5210')
  await heart.tap()
  await expect(heart).toHaveText('5211')

  // Another kind also searches for a word that was typed without the search key.
  const box = page.getByPlaceholder('搜索你想看的内容')
  await box.fill('古城慢走')
  await page.getByRole('tab', { name: '游玩攻略' }).tap()
  await expect(cardOf(page, '古城慢走一天')).toBeVisible()
  await expect(page.getByRole('article')).toHaveCount(1)
  await box.fill('没有这样的游记')
  await page.getByRole('button', { name: '搜索', exact: true }).tap()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await page.getByRole('button', { name: '清除' }).tap()
  await expect(cardOf(page, '古城慢走一天')).toBeVisible()

  // Choose another area, for this page only.
  await page.getByRole('button', { name: '霁城' }).tap()
  await page.getByRole('button', { name: '云隐' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(cardOf(page, '云海预报怎么看')).toBeVisible()
  expect(await page.evaluate(() => JSON.parse(localStorage.getItem('city')!).name)).toBe('霁城')
})

test('a visitor sees the review state of their own notes, and the notes that they like', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ city })
  await page.goto(HOME)
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await cardOf(page, '冬天的古城').getByRole('button', { name: '冬天的古城' }).first().tap()
  await expect(page.getByText('平台正在加急审核中')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await cardOf(page, '古城民宿').getByRole('button', { name: '古城民宿' }).first().tap()
  await expect(page.getByText('内容中含有联系方式')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()

  const received = page.getByRole('button', { name: '获赞与收藏' })
  await expect(received).toContainText('2201')
  const own = cardOf(page, '汉服拍照路线')
  await own.scrollIntoViewIfNeeded()
  await own.getByRole('button', { name: '点赞' }).tap()
  await expect(received).toContainText('2202')
  await page.getByRole('tab', { name: '点赞' }).tap()
  await expect(own).toBeVisible()
  await expect(cardOf(page, '冬天的古城')).toBeHidden()

  await page.getByRole('tab', { name: '收藏' }).tap()
  const collected = cardOf(page, '古城停车')
  await collected.getByRole('button', { name: '古城停车' }).first().tap()
  const star = page.getByRole('button', { name: '收藏' })
  await star.tap()
  await expect(star).toHaveAttribute('aria-pressed', 'false')
  await page.goBack()
  await expect(collected).toBeHidden()
})

test('a link to a rejected note opens it after the sign-in, and publishing it updates the same note', async ({
  page,
  journey,
}) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.route(/strategyDetail$/, async (route) => {
    const response = await route.fetch()
    const { data, ...envelope } = await response.json()
    await route.fulfill({ response, json: { ...envelope, data: data && { ...data, id: undefined } } })
  })
  await page.goto('/#/pages/ugcPKG/create/main?id=8882&dataType=14')
  await signInWhenAsked(page)
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('古城民宿，老板人很好')
  const update = page.waitForRequest(/updateStrategy$/)
  await page.getByRole('button', { name: '发布' }).tap()
  expect((await update).postDataJSON()).toMatchObject({ id: '8882', name: '古城民宿，老板人很好' })
})

test('“back” closes an enlarged photo before the note, even if a link has opened the note', async ({ page }) => {
  await page.goto('/#/pages/ugcPKG/strategyDetail/main?id=8801')
  const heading = page.getByRole('heading', { name: '古城慢走一天' })
  await expect(heading).toBeVisible()
  await page.locator('.my-swiper img').first().tap()
  const photo = page.locator('.van-image-preview')
  await expect(photo).toBeVisible()
  await page.goBack()
  await expect(photo).toBeHidden()
  await expect(heading).toBeVisible()
})

test('a visitor who likes a note and follows its author finds both again', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ city })
  await page.goto(HOME)
  await page.getByRole('tab', { name: '游玩攻略' }).tap()
  const card = cardOf(page, '下雨天的染坊巷')
  // The author's name comes by itself after its response was lost.
  await journey.fault({ path: '/queryUgcUser', kind: 'lost' })
  await card.getByRole('button', { name: '下雨天的染坊巷' }).first().tap()
  await expect(page.getByText('整条巷子只有我和一只猫')).toBeVisible()
  await page.getByRole('button', { name: '点赞' }).tap()
  await expect(page.getByRole('button', { name: '点赞' })).toHaveText('1205')
  await page.getByRole('button', { name: '收藏' }).tap()
  await expect(page.getByRole('button', { name: '收藏' })).toHaveText('135')

  await page.getByRole('button', { name: '听雨的阿黎' }).tap()
  await expect(page.getByText('快做个介绍吧~')).toBeVisible()
  await page.getByRole('button', { name: '+关注' }).tap()
  await expect(page.getByText('您确认关注吗？')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByRole('button', { name: '已关注' })).toBeVisible()
  await expect(page.getByText('2粉丝')).toBeVisible()
  // The author's page updates the likes of a note that was opened from there.
  await card.getByRole('button', { name: '下雨天的染坊巷' }).first().tap()
  const like = page.getByRole('button', { name: '点赞' })
  await like.tap()
  await expect(like).toHaveText('1204')
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(card.getByRole('button', { name: '点赞' })).toHaveText('1204')
  await card.getByRole('button', { name: '点赞' }).tap()
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(page.getByRole('button', { name: '已关注' })).toBeVisible()
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(card.getByRole('button', { name: '点赞' })).toHaveText('1205')

  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await page.getByRole('button', { name: '5 关注' }).tap()
  const row = page.getByRole('listitem').filter({ hasText: '听雨的阿黎' })
  await row.getByRole('button', { name: '取消关注' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '取消', exact: true }).tap()
  await row.getByRole('button', { name: '取消关注' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(row).toBeHidden()
  await page.getByRole('tab', { name: '粉丝' }).tap()
  await page.getByPlaceholder('搜索你想要找的人').fill('知夏')
  await expect(page.getByRole('listitem')).toHaveCount(1)
  await page.getByRole('button', { name: '回关' }).tap()
  await expect(page.getByRole('button', { name: '相互关注' })).toBeVisible()
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(page.getByRole('button', { name: '5 关注' })).toBeVisible()
})

test('each part of a public profile is saved separately, and keeps what was typed if that fails', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/ugcPKG/main/edit')
  await page.getByRole('button', { name: '昵称' }).tap()
  const nick = page.getByPlaceholder('请输入名字')
  const save = page.getByRole('button', { name: '保存' })
  await nick.fill('山野客服')
  await save.tap()
  await expect(page.getByText('昵称不能使用“客服”字样')).toBeVisible()
  await journey.fault({ path: '/merchant/auth/updateUserInfo', kind: 'failed' })
  await nick.fill('山野 来信@二')
  await save.tap()
  await expect(page.getByText('网络错误')).toBeVisible()
  await expect(nick).toHaveValue('山野 来信二')
  await save.tap()
  await expect(page.getByRole('button', { name: '昵称' })).toContainText('山野 来信二')

  await page.getByRole('button', { name: '简介' }).tap()
  await page.getByPlaceholder('请输入简介').fill('')
  await journey.fault({ path: '/merchant/auth/updateUserPublicData', kind: 'refused', message: '' })
  await save.tap()
  await expect(page.getByText('保存失败，请重试')).toBeVisible()
  await save.tap()
  await expect(page.getByRole('button', { name: '简介' })).toContainText('快做个介绍吧~')
  await page.getByRole('button', { name: '性别' }).tap()
  await page.getByRole('radio', { name: '男' }).tap()
  await save.tap()
  await expect(page.getByRole('button', { name: '性别' })).toContainText('男')
})

test('a visitor who has begun a note with photos finds it after the sign-in', async ({ page, journey }) => {
  await journey.remember({ 'draft/1001/note/14/': { name: '江边的傍晚' } })
  await page.goto('/#/pages/ugcPKG/create/main')
  await signInWhenAsked(page)
  await expect(page.getByRole('tab', { name: '图文' })).toHaveAttribute('aria-selected', 'true')
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('江边的傍晚')
})

test('an unsaved nickname or text survives an expired session, but not a later save on another page', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/my/main')
  await page.goto('/#/pages/ugcPKG/main/edit-info?type=des')
  const intro = page.getByPlaceholder('请输入简介')
  const save = page.getByRole('button', { name: '保存' })
  await intro.fill('走遍云隐山的每一条步道')
  await page.request.post('/api/sandbox/expire')
  await save.tap()
  await signInWhenAsked(page)
  await expect(intro).toHaveValue('走遍云隐山的每一条步道')
  await save.tap()
  await expect(page).toHaveURL(/my\/main/)

  await page.goto('/#/pages/ugcPKG/main/edit-info?type=nick')
  const nick = page.getByPlaceholder('请输入名字')
  await nick.fill('山野来客')
  await page.goBack()
  await page.goto('/#/pages/myPKG/setUserProfile/main')
  await page.getByLabel('昵称').fill('雾里看山')
  await save.tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  await page.goto('/#/pages/ugcPKG/main/edit-info?type=nick')
  await expect(nick).toHaveValue('雾里看山')
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeHidden()
})

test('a long nickname is shown in full in every form', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/ugcPKG/main/edit-info?type=nick')
  const long = '在云雾里走了很多年的山野来信'
  await page.getByPlaceholder('请输入名字').fill(long)
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  for (const form of ['setUserProfile', 'memberInfo']) {
    await page.goto(`/#/pages/myPKG/${form}/main`)
    await expect(page.getByPlaceholder('请输入昵称')).toHaveValue(long)
  }
})
