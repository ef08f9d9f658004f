import { defineComponent, h, nextTick, onMounted, reactive } from 'vue'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { app, refuse, vendor } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { back, open } from '@/kit/nav'
import { sessionKeys } from '@/kit/session'
import { removeStorage, setStorage, storageKeys } from '@/kit/storage'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import type { UserInfo } from '@/store'
import { $http } from '../requests/http'
import { Refusal } from '../requests/tellFailure'
import { mxPost } from '../marlix/client'
import { beginSession, expireSession, signOut } from '../visitor/session'
import { useDraft } from './useDraft'
import { useSubmit } from './useSubmit'

/** The form's initial values. */
let record: { name: string; phone: string; tags: string[] }
const makeForm = () => reactive(structuredClone(record))
let form: ReturnType<typeof makeForm>
let options: Parameters<typeof useDraft<typeof form>>[2]
let draft: ReturnType<typeof useDraft<typeof form>>

/** A field that tidies up its value. */
const Field = defineComponent(() => {
  onMounted(() => (form.phone = form.phone.replaceAll(' ', '')))
  return () => form.phone
})
const FormPage = defineComponent(() => {
  form = makeForm()
  draft = useDraft('form', form, options)
  return () => [form.name, h(Field)]
})

beforeAll(() => startPages({ '/pages/search/main': FormPage }))
beforeEach(() => {
  sessionStorage.clear()
  localStorage.clear()
  options = undefined
  record = { name: '', phone: '1 3 8', tags: [] }
})

async function openForm() {
  await back()
  await open('/pages/search/main')
}

it('restores a draft for its own visitor until the form is sent or started over', async () => {
  useStore().setUserInfo({ id: '1' })
  await openForm()
  expect(draft.restored.value).toBe(false)
  form.name = '林疏桐'
  form.tags.push('素食')
  await nextTick()

  await openForm()
  expect([form, draft.restored.value]).toEqual([{ name: '林疏桐', phone: '138', tags: ['素食'] }, true])

  useStore().setUserInfo({ id: '2' })
  await openForm()
  expect(form.name).toBe('')

  useStore().setUserInfo({ id: '1' })
  await openForm()
  draft.startOver()
  await nextTick()
  expect(form).toEqual({ name: '', phone: '138', tags: [] })
  await openForm()
  expect(draft.restored.value).toBe(false)

  form.name = '苏晚晴'
  await nextTick()
  draft.forget()
  form.name = ''
  await openForm()
  expect([form.name, draft.restored.value]).toEqual(['', false])
})

it('keeps a draft for its visitor while nobody is signed in, and also what they type then', async () => {
  const store = useStore()
  store.setUserInfo({ id: '1' })
  await openForm()
  form.name = '林疏桐'
  await nextTick()

  // The session has expired, and the phone has ended the app.
  store.setUserInfo({})
  await openForm()
  expect([form.name, draft.restored.value]).toEqual(['', false])
  store.setUserInfo({ id: '2' })
  await nextTick()
  expect(form.name).toBe('')

  store.setUserInfo({})
  await openForm()
  store.setUserInfo({ id: '1' })
  await nextTick()
  expect([form.name, draft.restored.value]).toEqual(['林疏桐', true])

  store.setUserInfo({})
  await openForm()
  form.name = '苏晚晴'
  await nextTick()
  store.setUserInfo({ id: '1' })
  await nextTick()
  await openForm()
  expect(form.name).toBe('苏晚晴')
})

it('deletes a draft whose record was saved after all, unless the visitor types more', async () => {
  useStore().setUserInfo({ id: '1' })
  await openForm()
  form.name = '林疏桐'
  await nextTick()
  let answer!: (saved: boolean) => void
  options = { isSaved: () => new Promise((resolve) => (answer = resolve)) }
  const settle = () => new Promise((resolve) => setTimeout(resolve))

  await openForm()
  answer(false)
  await settle()
  expect([form.name, draft.restored.value]).toEqual(['林疏桐', true])

  await openForm()
  form.tags.push('素食')
  answer(true)
  await settle()
  expect(form).toMatchObject({ name: '林疏桐', tags: ['素食'] })

  await openForm()
  answer(true)
  await settle()
  expect([form.name, draft.restored.value, storageKeys('draft/')]).toEqual(['', false, []])
})

const signIn = (id: string) => beginSession({ id, token: id } as UserInfo)

it.each([
  ['is restored for its visitor', '1', () => {}, {}, '林疏桐'],
  ['is restored after the session has expired', '1', () => (expireSession(), signIn('1')), {}, '林疏桐'],
  [
    'is restored even if the copy of its record is missing',
    '1',
    () => removeStorage('draft/1/form/record'),
    { ofRecord: true as const },
    '林疏桐',
  ],
  ['is gone after a sign-out', '1', () => (signOut(), signIn('1')), {}, ''],
  ['is gone after another visitor has signed in', '1', () => (expireSession(), signIn('2'), signIn('1')), {}, ''],
  ['is gone if it holds identity papers', '1', () => {}, { sessionOnly: true }, ''],
  [
    'is gone if it holds identity papers that an earlier release has stored',
    '1',
    () => setStorage('draft/1/form', { name: '林疏桐' }),
    { sessionOnly: true },
    '',
  ],
  ['is gone if the visitor wasn’t signed in', '', () => {}, {}, ''],
])('after the phone has ended the app, a draft %s', async (_, id, meanwhile, given, found) => {
  useStore().setUserInfo({ id })
  options = given
  await openForm()
  form.name = '林疏桐'
  await nextTick()
  await back()
  sessionStorage.clear()
  meanwhile()
  await openForm()
  expect(form.name).toBe(found)
  expect(storageKeys('draft/').includes('draft/1/form')).toBe(Boolean(found))
})

type Changes = Partial<typeof record>
it.each<[string, Changes[], Changes, boolean, true | ['name', 'tags']]>([
  ['is restored', [{}], { name: '苏晚晴', phone: '139' }, true, true],
  ['loses a field that has been saved since', [{ name: '田禾' }], { name: '田禾', phone: '139' }, true, true],
  [
    'loses a field if one that belongs to it has been saved since',
    [{ tags: ['素食'] }],
    { name: '林疏桐', phone: '139' },
    true,
    ['name', 'tags'],
  ],
  ['is gone if all was saved since', [{ name: '田禾', phone: '137' }], { name: '田禾', phone: '137' }, false, true],
  [
    'doesn’t get a lost field back if the old value is saved again',
    [{ name: '田禾' }, { name: '林疏桐' }],
    { name: '林疏桐', phone: '139' },
    true,
    true,
  ],
])('a draft that changes a saved record %s', async (_, changes, shown, isRestored, ofRecord) => {
  useStore().setUserInfo({ id: '1' })
  options = { ofRecord }
  record.name = '林疏桐'
  await openForm()
  Object.assign(form, { name: '苏晚晴', phone: '139' })
  await nextTick()
  for (const change of changes) {
    record = { ...record, ...change }
    await openForm()
  }
  expect([form, draft.restored.value]).toMatchObject([shown, isRestored])
})

it.each([
  ['was lost', () => Promise.reject(new Error('No response')), '苏晚晴雨'],
  ['has arrived', () => Promise.resolve(), '苏晚晴'],
])('keeps what is typed after sending only if the response was lost: it %s', async (_, send, found) => {
  useStore().setUserInfo({ id: '1' })
  options = { ofRecord: true }
  record.name = '林疏桐'
  await openForm()
  form.name = '苏晚晴'
  await draft.forgetAfter(send()).catch(() => {})
  form.name = '苏晚晴雨'
  await nextTick()

  record.name = '苏晚晴'
  await openForm()
  expect(form.name).toBe(found)
})

it('keeps a new draft that was typed while the response to the previous one was pending', async () => {
  useStore().setUserInfo({ id: '1' })
  await openForm()
  form.name = '林疏桐'
  await nextTick()
  const { forget } = draft
  await openForm()
  form.name = '苏晚晴'
  await nextTick()
  forget()
  await openForm()
  expect(form.name).toBe('苏晚晴')
})

it('doesn’t take values that the app has filled in for the visitor’s own', async () => {
  useStore().setUserInfo({ id: '1' })
  await openForm()
  draft.fillIn({ tags: ['默认'] })
  await nextTick()
  expect([form.tags, storageKeys('draft/')]).toEqual([['默认'], []])
})

it('drops a draft if its record was saved elsewhere after an attempt that failed here', async () => {
  useStore().setUserInfo({ id: '1' })
  options = { ofRecord: true }
  record.name = '林疏桐'
  await openForm()
  form.name = '苏晚晴'
  await draft.forgetAfter(Promise.reject(new Error('No network'))).catch(() => {})
  await openForm()
  expect(form.name).toBe('苏晚晴')
  record.name = '田禾'
  await openForm()
  expect(form.name).toBe('田禾')
})

it('restores nothing if the record already has the typed values', async () => {
  useStore().setUserInfo({ id: '1' })
  options = { ofRecord: true }
  await openForm()
  form.name = '苏晚晴'
  await draft.forgetAfter(Promise.reject(new Error('No response'))).catch(() => {})
  record.name = '苏晚晴'
  await openForm()
  expect([form.name, draft.restored.value, storageKeys('draft/')]).toEqual(['苏晚晴', false, []])
})

it('doesn’t take the empty form of a signed-out visitor for a change of their record', async () => {
  const store = useStore()
  store.setUserInfo({ id: '1' })
  options = { ofRecord: true }
  record.name = '林疏桐'
  await openForm()
  form.name = '苏晚晴'
  await nextTick()

  store.setUserInfo({})
  record.name = ''
  await openForm()
  store.setUserInfo({ id: '1' })
  await nextTick()
  expect(form.name).toBe('苏晚晴')
  record.name = '林疏桐'
  await openForm()
  expect([form.name, draft.restored.value]).toEqual(['苏晚晴', true])
})

it('updates the form with its record until the visitor types, but not while nobody is signed in', async () => {
  const store = useStore()
  store.setUserInfo({ id: '1' })
  options = { ofRecord: true }
  await openForm()
  // The record is reloaded now and then. The fields have already tidied it up, and wouldn't do so again.
  draft.follow(record)
  expect(form.phone).toBe('138')
  const follow = async (name: string) => (draft.follow({ ...record, phone: '138', name }), nextTick())
  await follow('林疏桐')
  expect([form.name, storageKeys('draft/')]).toEqual(['林疏桐', []])
  form.name = '苏晚晴'
  await nextTick()
  store.setUserInfo({})
  await follow('')
  expect(form.name).toBe('苏晚晴')
  store.setUserInfo({ id: '1' })
  await follow('林疏桐')
  expect(form.name).toBe('苏晚晴')
  record.name = '林疏桐'
  await openForm()
  expect([form.name, draft.restored.value]).toEqual(['苏晚晴', true])
  draft.startOver()
  expect(form.name).toBe('林疏桐')
})

it('saves no draft if only the fields have tidied up their values', async () => {
  await openForm()
  form.name = null as never
  await nextTick()
  expect(sessionKeys('draft/')).toEqual([])
})

it('sends only once until there is a response, and again after a failure', async () => {
  const { sending, submit } = useSubmit()
  let sent = 0
  let fail!: () => void
  const work = () => new Promise((_, reject) => (sent++, (fail = () => reject())))
  const first = submit(work)
  void submit(work)
  expect([sent, sending.value]).toEqual([1, true])
  fail()
  await first
  void submit(work)
  expect(sent).toBe(2)
})

it.each([
  ['the back end refuses', () => $http.load('/no'), '名额已满'],
  ['the back end refuses without a reason', () => $http.load('/silent'), '操作失败，请稍后再试'],
  ['the vendor refuses', () => mxPost('/api/no'), '库存不足'],
  ['a successful response has only a reason', () => $http.load('/onlyReason'), '没有保存'],
  ['a successful response has neither data nor a reason', () => $http.load('/empty'), '操作失败，请稍后再试'],
  ['there is no response', () => $http.load('/lost'), '网络不给力，请稍后再试'],
])('shows a failure once: %s', async (_, send, message) => {
  answerFetch(
    app.post('/no', () => refuse('名额已满')),
    app.post('/silent', () => refuse('')),
    app.post('/onlyReason', () => Response.json({ errorCode: '00000', message: '没有保存', data: null })),
    app.post('/empty', () => Response.json({ errorCode: '00000', message: '操作成功', data: null })),
    vendor.post('/api/no', () => refuse('库存不足')),
  )
  layer.toast.value = undefined
  await useSubmit().submit(send)
  await new Promise((resolve) => setTimeout(resolve, 60))
  expect(layer.toast.value).toMatchObject({ message })
})

it('shows a long refusal in a dialog, but only on the page that was submitted', async () => {
  const message = '您提交的资料不完整，请补充所属酒店后重新提交'
  layer.toast.value = undefined
  await useSubmit().submit(() => Promise.reject(new Refusal(message)))
  expect([layer.dialogs[0]?.options.content, layer.toast.value]).toEqual([message, undefined])
  layer.dialogs[0]!.answer(true)

  await useSubmit().submit(async () => {
    await open('/pages/search/main')
    throw new Refusal(message)
  })
  expect(layer.dialogs).toEqual([])
  expect(layer.toast.value).toMatchObject({ message })
})
