import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { h } from 'vue'
import { refuse, vendor, VendorResponse } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { relaunch } from '@/kit/nav'
import { button, shownUrl, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import applyTips from '../applyTips.vue'
import ApplicationForm from './ApplicationForm.vue'
import { fetchHotels, findFault } from './api'

beforeEach(() => setActivePinia(createPinia()))
afterEach(() => vi.unstubAllGlobals())

const whole = {
  hotelCode: 'H',
  hotelName: '',
  depCode: 'D',
  depName: '',
  job: '前台',
  name: '林疏桐',
  mobile: '13800001001',
  remark: '',
  pictures: [],
  verifyCode: '',
  verifyId: '',
}
const rules = { depOnOff: 'T', jobOnOff: 'T' }
const badName = '建议填写有效真实姓名,不可包含特殊字符'

it.each([
  ['nothing', {}, '1', false, undefined],
  ['the hotel', { hotelCode: '' }, '1', false, '请选择酒店！'],
  ['the department', { depCode: '' }, '1', false, '请选择部门！'],
  ['the job', { job: ' ' }, '1', false, '请填写职务！'],
  ['nothing, as only staff need a hotel', { hotelCode: '', depCode: '', job: '' }, '0', false, undefined],
  ['a real name', { name: '林' }, '1', false, badName],
  ['a name in one script', { name: '林Lin' }, '1', false, badName],
  ['nothing if the name is in Latin letters', { name: 'LIN/SHU TONG' }, '1', false, undefined],
  ['a phone number', { mobile: '1380000' }, '1', false, '请输入正确的手机号！'],
  ['the text message’s code if the member has no card', {}, '1', true, '请输入验证码'],
])('finds out what an application lacks: %s', (_, changes, role, needsCode, fault) =>
  expect(findFault({ ...whole, ...changes }, role, rules, needsCode)).toBe(fault),
)

it.each([
  ['T', 'F', ['集团', '甲']],
  ['F', 'F', ['甲']],
  ['T', 'T', ['集团']],
])('offers workplaces, including the hotel group: "%s", only the hotel group: "%s"', async (shows, only, names) => {
  answerFetch(
    vendor.get<unknown>('/api/distribution/registerHotelList', () => [
      { code: 0, descript: '集团' },
      { code: 'A', descript: '甲' },
    ]),
    vendor.post<unknown>('/hotelapi/distributionNew/pageSysOption', () => ({
      resultCode: 0,
      resultInfos: [
        { item: 'applyDistributorIsShowGroup', setValue: shows },
        { item: 'applyDistributorSelectGroup', setValue: only },
      ],
    })),
  )
  expect((await fetchHotels()).map(({ name }) => name)).toEqual(names)
})

it('sends no application of hotel staff before the rules for their fields have loaded', async () => {
  const ROUTE = '/pages/distributor/distributorApply'
  const stop = startPages({ [ROUTE]: () => h(ApplicationForm, { query: { role: '1' } }) })
  useStore().setMxUserInfo({ memberId: '1', cardId: '2', name: '林疏桐', mobile: '13800001001' } as never)
  let isBusy = true
  const register = vi.fn(() => ({ resultCode: 0 }))
  answerFetch(
    vendor.get<unknown>('/api/distribution/registerHotelList', () => [{ code: 'A', descript: '甲' }]),
    vendor.post<unknown>('/hotelapi/distributionNew/pageSysOption', () => ({ resultCode: 0 })),
    vendor.get<unknown>('/api/distribution/distributorDepListNew.json', () => []),
    vendor.get<unknown>('/api/cache/sysOptions/getMultiSysOptionCommonForHigh.json', () =>
      isBusy ? refuse('系统繁忙') : [{ code: 'depOnOff', value: 'T' }],
    ),
    vendor.post<unknown>('/api/distribution/registerDistributorNew.json', register),
  )
  await relaunch(ROUTE)
  await vi.waitFor(() => expect(document.querySelector('input')?.value).toBe('甲'))
  button('提交').click()
  await vi.waitFor(() => expect(document.body.textContent).toContain('系统繁忙'))
  isBusy = false
  // Taps are ignored until the first one has been handled.
  await vi.waitFor(() => {
    button('提交').click()
    expect(document.body.textContent).toContain('请选择部门！')
  })
  expect(register).not.toHaveBeenCalled()
  stop()
})

it.each([
  [
    'redirects an accepted member to the centre',
    () => ({ id: '901' }),
    '/pages/distributor/distributorIndex?accepted=T',
  ],
  ['says “in review” if the vendor doesn’t find the application', () => null, '/pages/distributor/applyTips'],
  ['stays open if the request fails', () => refuse('系统繁忙'), '/pages/distributor/applyTips'],
])('the status page of an application %s', async (_, findBase, shown) => {
  const stop = startPages({ '/pages/distributor/applyTips': applyTips })
  useStore().setMxUserInfo({ memberId: '1' })
  const find = vi.fn(() => ({ distributorBase: findBase() }))
  answerFetch(
    vendor.get('/api/distribution/isDistributor.json', () => new VendorResponse({ result: 1, retVal: null, msg: '' })),
    vendor.get<unknown>('/api/distribution/myDistributionCenter.json', find),
  )
  await relaunch('/pages/distributor/applyTips')
  await vi.waitFor(() => expect(find).toHaveBeenCalled())
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(shownUrl()).toBe(shown)
  stop()
})
