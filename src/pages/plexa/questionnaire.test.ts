import { beforeAll, expect, it, vi } from 'vitest'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import type { BuiltPage } from '@/components/plexa/records'
import { emit } from '@/kit/events'
import { back, open } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import Questionnaire from './pages/questionnaire.vue'

const route = '/pages/plexa/pages/questionnaire'
let answer: () => null | Response = () => null

beforeAll(() => startPages({ [route]: Questionnaire }))

const QUESTIONS = '@/components/plexa/widgets/questions'

it('shows no button to submit if the code of its questions fails to load', async () => {
  vi.doMock(QUESTIONS, () => Promise.reject(new Error('The line is dead')))
  answerFetch(app.post<BuiltPage>('/plexa/queryForDetail', () => ({ id: '7', title: '问卷', widgetList: [] })))
  await open(route, { id: '7' })
  await vi.waitFor(() => expect(document.body.textContent).toContain('重新加载'))
  expect(document.querySelector('.submit')).toBeNull()
  vi.doUnmock(QUESTIONS)
  await back()
})

it('sends only its own answers, and reports a success only if the back end does', async () => {
  const sent = answerFetch(
    app.post<BuiltPage>('/plexa/queryForDetail', () => ({ id: '7', title: '问卷', widgetList: [] })),
    app.post('/questionnaireData/create', () => answer()),
  )
  const settle = () => new Promise((resolve) => setTimeout(resolve, 20))
  const submit = async () => {
    document.querySelector<HTMLElement>('.page:not([style*="display: none"]) .submit')!.click()
    await settle()
  }
  const said = (text: string) => vi.waitFor(() => expect(document.body.textContent).toContain(text))
  const answers = async () => (await sent[sent.length - 1]!.json()).data

  await open(route, { id: '7' })
  emit('questionnaire', { key: 'name', val: '周' })
  emit('questionnaire', { key: 'name', val: '周闻' })
  await open(route, { id: '8' })
  emit('questionnaire', { key: 'name', val: '别人' })
  await back()
  await vi.waitFor(() => expect(document.querySelector('.submit')).toBeTruthy())

  // The client shows nothing for an error without a message, and doesn't reject.
  answer = () => Response.json({ errorCode: 'B0001', message: '', data: null })
  await submit()
  expect(await answers()).toEqual({ name: '周闻' })
  await said('操作失败')

  answer = () => null
  await submit()
  await said('问卷提交成功！')
  const count = sent.length
  await submit()
  expect(sent).toHaveLength(count)
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/home/main'), 2000)
})
