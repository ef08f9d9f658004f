import { h, nextTick, ref } from 'vue'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { back, open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import type { UserInfo } from '@/store'
import { getStorage, setStorage } from '@/utils/marlix/storage'
import { beginSession } from '@/utils/visitor/session'
import AccountPrompt from './AccountPrompt.vue'
import DistributorFooter from './DistributorFooter.vue'
import PrivacyModal from './PrivacyModal.vue'

const confirm = vi.fn()
const partner = { isMerchant: 'T', xzsOpenid: 'o', xzsGroupCode: 'G', xzsAppid: 'a' }
const Agreement = () => h(PrivacyModal, { content: '<p>协议</p>', seconds: 2, onConfirm: confirm })
const Footer = () => h(DistributorFooter, { active: 3, query: partner })
const lacksAccount = ref(false)
const Home = () =>
  h(AccountPrompt, {
    show: lacksAccount.value,
    'onUpdate:show': (show: boolean) => (lacksAccount.value = show),
    title: '完善信息',
    button: '去完善',
    distributorId: '9',
  })

beforeAll(() =>
  startPages({
    '/pages/distributor/bindingCard': Agreement as never,
    '/pages/distributor/cashRecords': Footer as never,
    '/pages/distributor/distributorIndex': Home as never,
  }),
)
afterEach(async () => {
  await relaunch('/pages/home/main')
  vi.unstubAllGlobals()
})

it('lets the visitor confirm an agreement only after the time to read it', async () => {
  await open('/pages/distributor/bindingCard')
  const button = await vi.waitFor(() => document.querySelector<HTMLButtonElement>('.privacy > button')!)
  expect(button.textContent).toContain('阅读2秒')
  button.click()
  expect(confirm).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(button.textContent).toContain('已确认'), 4000)
  button.click()
  expect(confirm).toHaveBeenCalledOnce()
})

it('hides withdrawals from hotel staff if the operator forbids them, and remembers a partner who signs in', async () => {
  setStorage('distributionUser', { distributorBase: { id: '9', roleType: '1' } })
  setStorage('isShowYdWithdrawal', 'F')
  const asked: unknown[] = []
  answerFetch(
    vendor.get<null, object>('/api/member/memberLoginByMobileAndOpenId', ({ params }) => (asked.push(params), null)),
  )
  await open('/pages/distributor/cashRecords')
  beginSession({ id: '1', token: 't', mxResult: JSON.stringify({ retVal: { memberId: '1' } }) } as UserInfo)
  await vi.waitFor(() => expect(document.body.textContent).toContain('长按关注公众号'), 4000)
  expect(asked).toMatchObject([{ hotelGroupCode: 'G', openid: 'o', appid: 'a' }])
  expect(getStorage('isMerchant')).toBe('T')
  expect([...document.querySelectorAll('.item')].map((item) => item.textContent?.trim())).toEqual([
    '我的业绩',
    '我的粉丝',
    '我的分销',
  ])
})

it('hides a prompt that opens late while another page is in front, and closes it once it has opened the form', async () => {
  await open('/pages/distributor/distributorIndex')
  await open('/pages/distributor/bindingCard')
  lacksAccount.value = true
  await nextTick()
  expect(document.body.textContent).not.toContain('完善信息')
  await back()
  await vi.waitFor(() => expect(document.body.textContent).toContain('完善信息'))
  document.querySelector<HTMLButtonElement>('.account-prompt .van-button')!.click()
  await vi.waitFor(() => expect(location.hash).toContain('bindingCard'))
  await back()
  expect(lacksAccount.value).toBe(false)
})
