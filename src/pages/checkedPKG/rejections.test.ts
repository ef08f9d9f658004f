import { defineComponent, h } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import RejectionDialog from './components/tabbar/RejectionDialog.vue'
import type { Rejection } from './writeOff'

type Shown = Rejection & { isTyped: boolean }
let rejection: Shown
const Page = defineComponent(() => () => h(RejectionDialog, { show: true, rejection }))
beforeAll(() => startPages({ '/pages/checkedPKG/homePage/main': Page }))
beforeEach(() => relaunch('/pages/home/main'))

const time = '2026-05-01 09:30:12'
it.each<[Partial<Shown>, string]>([
  [{ status: 1 }, '核销失败云隐山权限不足，不能核销该商品!'],
  [{ status: 2, isReservation: true }, '核销失败云隐山核销人：周闻溪核销时间：2026-05-01 09:30预约已被核销'],
  [{ status: 20, time: null }, '核销失败云隐山核销人：周闻溪核销时间：商品已被核销'],
  [
    { status: 2, mayBeOwn: true },
    '核销失败云隐山核销人：周闻溪核销时间：2026-05-01 09:30商品已被核销。本账号刚刚核销了此码，请先确认不是其他手机核销的，再放行。',
  ],
  [{ status: 3, isReservation: true }, '核销失败云隐山预约入园时段：08:30~12:00预约入园时段不正确，无法核销'],
  [{ status: 21 }, '核销失败云隐山可用时段：08:30~12:00可用时段不正确，无法核销'],
  [{ status: 4 }, '二维码不正确，无法验证'],
  [{ status: 4, isTyped: true }, '数字验证码不正确，无法验证'],
  // The service has states that the app doesn't know.
  [{ status: 77 }, '核销失败云隐山该码当前无法核销'],
  // Names are shown as plain text, even if they look like HTML.
  [{ status: 1, title: '<img src="x">' }, '核销失败<img src="x">权限不足，不能核销该商品!'],
])('tells the staff why a code can’t be redeemed: %j', async (facts, words) => {
  const usual = { status: 0, isReservation: false, isTyped: false, title: '云隐山', writer: '周闻溪', time }
  rejection = { ...usual, span: '08:30~12:00', ...facts }
  await open('/pages/checkedPKG/homePage/main')
  const text = () => document.querySelector('[role=dialog]')?.textContent?.replace(/\s*(关闭|查看权限|我知道了)/g, '')
  await vi.waitFor(() => expect(text()?.trim()).toBe(words))
})
