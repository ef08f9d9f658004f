import { nextTick } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { back, open, pressBack, relaunch } from './nav'
import { startPages } from './testing'
import { prepareUi, showActionSheet, showDialog, showLoading, showToast, toastMs } from './ui'

beforeAll(async () => {
  startPages()
  await prepareUi()
})
beforeEach(() => relaunch('/pages/home/main'))

const visible = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].filter((element) => element.style.display !== 'none')
/** Waits until exactly these texts are shown, once everything has faded in and out. */
const shows = (selector: string, ...texts: string[]) =>
  vi.waitFor(() => expect(visible(selector).map((element) => element.textContent)).toEqual(texts), 5000)
const button = (text: string) => visible('.van-dialog button').find((element) => element.textContent === text)!

it('shows a dialog with the usual texts if the caller gives none', async () => {
  const answer = showDialog({ title: '', content: '确认退出吗？', confirmText: '' })
  await shows('.van-dialog', '提示确认退出吗？取消确定')
  button('确定').click()
  expect(await answer).toBe(true)

  const second = showDialog({ content: '已下架', showCancel: false, confirmText: '知道了' })
  await shows('.van-dialog', '提示已下架知道了')
  button('知道了').click()
  expect(await second).toBe(true)
})

it('hides a dialog while its page is covered, and cancels it on "back" before the page closes', async () => {
  await open('/pages/login/main')
  const answer = showDialog({ content: '放弃登录吗？' })
  await open('/pages/article/main')
  await shows('.van-dialog')
  await back()
  await shows('.van-dialog', '提示放弃登录吗？取消确定')
  expect(pressBack()).toBe(true)
  expect(await answer).toBe(false)
  await shows('.van-dialog')
})

it('cancels the dialogs and action sheets of a page that has closed', async () => {
  await open('/pages/login/main')
  const answers = Promise.all([showDialog({ content: '放弃登录吗？' }), showActionSheet(['拍照'])])
  await relaunch('/pages/home/main')
  expect(await answers).toEqual([false, undefined])
})

it('resolves with the index of the chosen action', async () => {
  const chosen = showActionSheet(['拍照', '从相册选择'], '上传照片')
  await nextTick()
  visible('.van-action-sheet__item')[1]!.click()
  expect(await chosen).toBe(1)
})

it('hides the loading overlay if its page is covered or closed', async () => {
  await open('/pages/login/main')
  const end = showLoading('登录中', { mask: true })
  await shows('.van-toast', '登录中')
  await open('/pages/article/main')
  await shows('.van-toast')
  await back()
  await shows('.van-toast', '登录中')
  await back()
  await shows('.van-toast')
  end()
})

it('hides the loading overlay while the visitor answers a question for which the work is waiting', async () => {
  const end = showLoading('定位中', { mask: true })
  await shows('.van-toast', '定位中')
  const isLocked = () => document.body.classList.contains('van-toast--unclickable')
  expect(isLocked()).toBe(true)
  const answer = showDialog({ content: '允许定位吗？' })
  await shows('.van-toast')
  expect(isLocked()).toBe(false)
  button('确定').click()
  expect(await answer).toBe(true)
  await shows('.van-toast', '定位中')
  end()
})

it('shows one loading overlay until the last caller has ended it, except while a toast is shown', async () => {
  const ends = [showLoading(), showLoading('上传中', { mask: true })]
  await shows('.van-toast', '上传中')
  ends[1]!()
  ends[1]!()
  showToast('网络异常', { duration: 1000 })
  await shows('.van-toast', '网络异常')
  await shows('.van-toast', '加载中…')
  ends[0]!()
  await shows('.van-toast')
})

it.each([
  ['a short message for the usual time', '提交成功', undefined, 1500],
  ['a short message for as long as the caller wants', '提交成功', 3000, 3000],
  ['a long message until it can be read', '您'.repeat(40), 2000, 4000],
  ['a server’s endless error report only for a while', 'at java.lang.'.repeat(100), undefined, 8000],
])('shows %s', (_, message, duration, expected) => {
  expect(toastMs(message, duration)).toBe(expected)
})

it('shows messages as plain text if the code that renders them fails to load', async () => {
  vi.resetModules()
  vi.doMock('./UiLayer.vue', () => Promise.reject(new Error('The network has lost it')))
  const ui = await import('./ui')
  const errors = await import('./errors')
  const report = vi.spyOn(errors, 'report').mockReturnValue()
  const end = ui.showLoading('定位中')
  ui.showToast('异常', { duration: 300 })
  await vi.waitFor(() => expect(report).toHaveBeenCalledTimes(2))
  expect(ui.notice.value).toBe('异常')
  await vi.waitFor(() => expect(ui.notice.value).toBe('定位中'))
  end()
  expect(ui.notice.value).toBeUndefined()
})
