import type { AnswerSheet } from '../src/pages/questionnairePKG/api'
import { expect, test } from './journey.ts'

test('a questionnaire survives a refusal and a reload, and is saved only once', async ({ page, journey }) => {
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
  await page.reload()
  await expect(page.getByRole('radio', { name: '朋友' })).toBeChecked()

  // The second tap comes while the request is in flight, the third after its response.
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

test('answers survive other pages, a reload and a lost response, and are saved once', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/serve/main')
  await page.getByRole('button', { name: '疗休养登记' }).tap()
  await page.getByRole('radio', { name: '10至30人' }).tap()
  await page.getByRole('checkbox', { name: '采茶制茶' }).tap()
  await page.getByRole('checkbox', { name: '古城夜游' }).tap()
  const submit = page.getByRole('button', { name: '提交' })
  await submit.tap()
  await expect(page.getByText('请完成必填项')).toBeVisible()

  await page.getByRole('button', { name: '单位(工会)' }).tap()
  await page.getByRole('button', { name: '霁川市总工会' }).tap()
  // A second tap undoes the choice.
  const part = page.getByRole('radio', { name: '教育工会' })
  await part.tap()
  await part.tap()
  await expect(submit).toBeDisabled()
  await part.tap()
  // The choice reaches the page below, although the reload has unloaded that page.
  await page.reload()
  await page.getByRole('button', { name: '霁川市总工会' }).tap()
  await part.tap()
  await submit.tap()
  await expect(page.getByText('霁川市总工会/教育工会')).toBeVisible()
  await expect(page.getByRole('radio', { name: '10至30人' })).toBeChecked()

  await page.getByRole('button', { name: '旅行社' }).tap()
  await page.getByRole('searchbox').fill('松泉')
  await expect(page.getByText('霁川国际旅行社')).toBeHidden()
  await page.getByText('松泉之旅').tap()
  for (const time of ['活动开始时间', '活动结束时间']) {
    await page.getByRole('button', { name: time }).tap()
    const wheels = page.getByRole('dialog')
    await wheels.getByRole('button', { name: '下一步' }).tap()
    if (time === '活动结束时间') {
      await wheels.getByRole('button', { name: '确认' }).tap()
      await expect(page.getByText('结束时间须晚于开始时间')).toBeVisible()
      await wheels.getByRole('button', { name: '17', exact: true }).first().tap()
    }
    await wheels.getByRole('button', { name: '确认' }).tap()
  }

  await submit.tap()
  await expect(page.getByText('请完成必填项')).toBeVisible()
  const leader = page.getByRole('textbox', { name: '带队人怎么称呼？' })
  await expect(leader).toBeInViewport()
  await leader.fill('周闻')

  await journey.fault({ path: '/questionnaire-user/submitQuestionnaire', kind: 'refused', message: '系统维护中' })
  await submit.tap()
  await expect(page.getByText('问卷提交失败：系统维护中')).toBeVisible()
  await journey.fault({ path: '/questionnaire-user/submitQuestionnaire', kind: 'lost' })
  await submit.tap()
  await expect(page.getByText('问卷提交成功')).toBeVisible()
  await expect(page).toHaveURL(/pages\/home\/main/)
  const [sheet, ...others] = await journey.look<AnswerSheet[]>('questionnaireSheets')
  expect(others).toHaveLength(1)
  expect(sheet).toMatchObject({ questionnaireId: '9702', orgId: '5012', travelAgencyId: '603' })
  expect(sheet!.itemList.map(({ answerVal }) => answerVal)).toEqual(['', 'B', 'A,D', '周闻'])

  await page.goto('/#/pages/questionnairePKG/look/main')
  await page.getByRole('button', { name: '职工疗休养活动登记' }).tap()
  const answered = page.getByRole('checkbox', { name: '古城夜游' })
  await answered.tap()
  await expect(answered).toBeChecked()
  await expect(page.getByText('周闻')).toBeVisible()
  await expect(submit).toBeHidden()
})

test('a questionnaire that is over says so, unless the visitor has already answered it', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/questionnairePKG/look/main')
  await page.getByRole('button', { name: '秋日梯田摄影问卷' }).tap()
  await expect(page.getByRole('checkbox', { name: '禾岭梯田' })).toBeChecked()

  const scanned = encodeURIComponent('https://velmora.example/q?id=9703')
  await page.goto(`/#/pages/questionnairePKG/questionnaire/main?q=${scanned}`)
  await expect(page.getByText('问卷已关闭，无法答题')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await expect(page.getByRole('checkbox', { name: '禾岭梯田' })).toBeVisible()
})

test('a questionnaire that fails says so, also after the session has ended', async ({ page, context, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/questionnairePKG/questionnaire/main?id=9707')
  await page.getByRole('textbox', { name: '说说您的感受' }).fill('车位很好找')
  await context.request.post('/api/sandbox/expire')
  const submit = page.getByRole('button', { name: '提交' })
  await submit.tap()
  await page.getByRole('dialog').filter({ hasText: '请先登录' }).getByRole('button', { name: '取消' }).tap()
  await context.setOffline(true)
  await submit.tap()
  await expect(page.getByText('问卷提交失败')).toBeVisible()
})
