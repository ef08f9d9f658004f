import { defineComponent } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { features, refuse } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import type { CodeCheck } from './api'
import { useRedeeming } from './useRedeeming'

const PAGE = '/pages/guide/admin/order-detail'
let page: ReturnType<typeof useRedeeming>
const Host = defineComponent(() => {
  page = useRedeeming('C1')
  return () => ''
})
beforeAll(() => startPages({ [PAGE]: Host }))

const CHECK = '/guide-user/queryOrderWriteOffBefore'
const WRITE = '/guide-user/writeOff'
let status: CodeCheck['status']
let written: number

beforeEach(() => {
  status = 0
  written = 0
  faults.value = []
  layer.toast.value = undefined
  answerFetch(
    features.post<CodeCheck>(`/guide/order${CHECK}`, () => ({ status })),
    features.post(`/guide/order${WRITE}`, () => {
      if (status !== 0) refuse('订单已经被核销过')
      written++
      status = 2
      return null
    }),
  )
  useStore().setToken('guide')
})

/** Scans the code, which opens a new page each time. */
async function scan() {
  await relaunch('/pages/home/main')
  await open(PAGE, { exchangeCode: 'C1' })
  await page.load()
}

/** Calls `redeem`, and confirms all its dialogs. Returns their texts. */
async function redeem() {
  const asked: string[] = []
  let over = false
  void page.redeem().finally(() => (over = true))
  await vi.waitFor(() => {
    for (const { options, answer } of [...layer.dialogs]) {
      asked.push(options.content!)
      answer(true)
    }
    expect(over).toBe(true)
  })
  // `redeem` doesn't wait for its last dialog.
  for (const { options, answer } of [...layer.dialogs]) {
    asked.push(options.content!)
    answer(true)
  }
  return asked
}

const QUESTION = '确定核销该订单吗？'
const toast = () => layer.toast.value?.message

it('redeems a code only once, even if the response is lost, and rejects a copy of it afterwards', async () => {
  faults.value = [{ path: WRITE, kind: 'lost' }]
  await scan()
  expect(await redeem()).toEqual([QUESTION])
  expect([toast(), written]).toEqual(['核销成功', 1])
  // A guide who returns to the page isn't told that the code has been used.
  await page.load()
  expect(await redeem()).toEqual([])

  await scan()
  expect(await redeem()).toEqual(['订单已经被核销过'])
  expect(written).toBe(1)
})

it('finds out later whether an attempt succeeded if there is no network at all', async () => {
  faults.value = [{ path: WRITE, kind: 'lost' }]
  await scan()
  faults.value.push({ path: CHECK, kind: 'failed' })
  expect((await redeem())[1]).toMatch('还不知道是否核销成功')
  expect(toast()).toBeUndefined()
  // The guide scans the code again.
  await scan()
  expect(toast()).toBe('核销成功')
  expect([await redeem(), written]).toEqual([[], 1])
  await scan()
  expect(await redeem()).toEqual(['订单已经被核销过'])
})

it('lets the guide retry if the request never arrived', async () => {
  faults.value = [{ path: WRITE, kind: 'failed' }]
  await scan()
  await redeem()
  expect([toast(), written]).toEqual(['网络不给力，请稍后再试', 0])
  await redeem()
  expect([toast(), written]).toEqual(['核销成功', 1])
})

it('passes on a refusal if the code has been redeemed elsewhere in the meantime', async () => {
  await scan()
  // Another phone was quicker.
  status = 2
  expect(await redeem()).toEqual([QUESTION])
  expect(toast()).toBe('订单已经被核销过')
  await scan()
  expect(await redeem()).toEqual(['订单已经被核销过'])
})

it.each([
  [1, '权限不足'],
  ['3', '可用时间段不正确'],
  [4, '核销码不正确，请重试'],
  [7, '异常'],
  [null, '异常'],
])('says why a code in state %s is not redeemed', async (state, reason) => {
  status = state
  await scan()
  expect([await redeem(), written]).toEqual([[reason], 0])
})
