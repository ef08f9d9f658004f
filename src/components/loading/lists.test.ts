import { createPinia } from 'pinia'
import { createApp, h, nextTick, reactive } from 'vue'
import type { Component } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { installGlobals } from '@/globals'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import { RequestFailure } from '@/utils/requests/http'
import LikeStar from '../bars/LikeStar.vue'
import MSelect from '../forms/MSelect.vue'
import Ending from './Ending.vue'

let unmount = () => {}
/** Renders a component whose props can be changed afterwards. */
function draw(component: Component, props: Record<string, unknown>) {
  const root = document.createElement('div')
  const shown = reactive(props)
  const app = createApp({ render: () => h(component, shown) }).use(createPinia())
  installGlobals(app)
  app.mount(root)
  unmount = () => app.unmount()
  return { root, props: shown }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  unmount()
  vi.useRealTimers()
})

it.each([
  ['some of the rows', { list: [1, 2], total: 5 }, '加载中...'],
  ['all rows', { list: [1, 2], total: '2' }, '没有更多了'],
  ['all rows, with `endTip` switched off', { list: [1, 2], total: 2, endTip: false }, ''],
  ['no rows', { list: [], total: 0 }, '暂无数据'],
  ['no rows although the total isn’t 0', { list: [], total: 3 }, '加载中...'],
  ['no rows, during the next request', { list: [], loading: true }, '加载中...'],
  ['some rows and a failure to load more', { list: [1], total: 3, error: 1 }, '加载失败，点击重试'],
  ['no response', { list: [], error: new RequestFailure('') }, '加载失败，请检查网络后重试重新加载'],
  ['a refusal', { list: [], error: { errorCode: '00002', message: '请先登录' } }, '请先登录去登录'],
  ['a response without a record', { list: [], error: { errorCode: '00000' } }, '没有找到相关内容重新加载'],
  ['a response that can’t be read', { list: [], error: new TypeError() }, '加载失败，请稍后重试重新加载'],
])('ends a list with the right text after %s', async (_, answer, text) => {
  const { root, props } = draw(Ending, { list: [] })
  expect(root.textContent).toBe('加载中...')
  Object.assign(props, answer)
  await nextTick()
  expect(root.textContent).toBe(text)
})

it('shows “loading” for three seconds if there is no request, else for as long as it takes', async () => {
  const idle = draw(Ending, { list: [] })
  vi.advanceTimersByTime(2999)
  await nextTick()
  expect(idle.root.textContent).toBe('加载中...')
  vi.advanceTimersByTime(1)
  await nextTick()
  expect(idle.root.textContent).toBe('暂无数据')
  unmount()

  const known = draw(Ending, { list: [], total: 0 })
  expect(known.root.textContent).toBe('暂无数据')
  unmount()

  const slow = draw(Ending, { list: [], loading: true })
  vi.advanceTimersByTime(30_000)
  await nextTick()
  expect(slow.root.textContent).toBe('加载中...')
})

const said = () => layer.toast.value?.message

it.each([
  { token: 'T', active: false, count: 0, shown: [true, 1, '收藏成功'] },
  { token: 'T', active: true, count: 0, shown: [false, 0, undefined] },
  { token: 'T', active: false, count: 3, refused: true, shown: [false, 3, '网络不给力，请稍后再试'] },
  { token: '', active: false, count: 3, shown: [false, 3, undefined] },
])('handles a like by $token ($active, $count, refused: $refused)', async ({ token, refused, shown, ...before }) => {
  const click = vi.fn(async () => {
    if (refused) throw new RequestFailure('no response')
  })
  const { root, props } = draw(LikeStar, {
    ...before,
    'onUpdate:active': (now: boolean) => (props.active = now),
    'onUpdate:count': (now: number) => (props.count = now),
    onClick: click,
  })
  useStore().setToken(token)
  layer.toast.value = undefined
  root.querySelector('button')!.click()
  root.querySelector('button')!.click()
  await vi.advanceTimersByTimeAsync(10)
  expect([props.active, props.count, said()]).toEqual(shown)
  expect(click).toHaveBeenCalledWith(before.active)
  if (token) expect(click).toHaveBeenCalledTimes(1)
})

it('identifies strings by their index and records by their value, whatever its type', async () => {
  const change = vi.fn()
  const texts = draw(MSelect, { option: ['有', '无'], itemNo: 2, onChange: change })
  texts.root.querySelectorAll('button')[1]!.click()
  expect(change).toHaveBeenCalledWith(1, 2)
  unmount()

  const records = draw(MSelect, { option: [{ name: '护照', code: 3 }], labelVal: 'name/code', mValue: '3' })
  expect(records.root.querySelector('[aria-checked=true]')?.textContent?.trim()).toBe('护照')
})
