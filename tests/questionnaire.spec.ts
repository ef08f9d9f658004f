import { expect, test } from './journey.ts'

test('a questionnaire is answered, refused once, and sent once', async ({ page, journey }) => {
  await page.goto('/#/pages/plexa/pages/wechat?id=7101')
  await page.getByRole('button', { name: '春茶问卷' }).tap()
  await expect(page.getByRole('heading', { name: '春茶季游客问卷' })).toBeVisible()

  await page.getByText('朋友', { exact: true }).tap()
  await page.getByText('采茶制茶').tap()
  await page.getByText('竹海徒步').tap()
  await page.getByText('采茶制茶').tap()
  await page.getByRole('textbox', { name: '怎么称呼您？' }).fill('周闻')
  await page.getByRole('button', { name: '请选择日期' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()

  await journey.fault({ path: '/questionnaireData/create', kind: 'refused', message: '问卷人数已满，请稍后再试' })
  const send = page.getByRole('button', { name: '提交' })
  await send.tap()
  await expect(page.getByText('问卷人数已满，请稍后再试')).toBeVisible()
  expect(await journey.look('questionnaireAnswers')).toEqual([])

  // The second tap comes while the answer is on its way, the third after it.
  await journey.fault({ path: '/questionnaireData/create', kind: 'slow' })
  await send.tap()
  await send.tap({ force: true })
  await expect(page.getByText('问卷提交成功！')).toBeVisible()
  await send.tap({ force: true })

  await expect(page.getByRole('heading', { name: '云隐春茶季' })).toBeVisible()
  expect(await journey.look('questionnaireAnswers')).toEqual([
    { companion: '2', again: ['3'], name: '周闻', nextVisit: expect.stringMatching(/^\d{4}-\d\d-\d\d$/) },
  ])
})
