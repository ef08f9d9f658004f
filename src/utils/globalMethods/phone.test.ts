import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { getPosition, isRefusal, isRough } from '@/kit/location'
import { choosePictures } from '@/kit/media'
import { hasPermission, openAppSettings, requestPermission } from '@/kit/permission'
import { callNumber } from '@/kit/phone'
import { getStorage, setStorage } from '@/kit/storage'
import { getPlatform, isIos } from '@/kit/system'
import { uploadFile } from '@/kit/transfer'
import { showDialog, showToast } from '@/kit/ui'
import { useStore } from '@/store'
import { $callPhone, $chooseImage, $getLocation, $uploadFileImg } from './phone'

vi.mock('@/kit/location')
vi.mock('@/kit/media')
vi.mock('@/kit/permission')
vi.mock('@/kit/phone')
vi.mock('@/kit/system')
vi.mock('@/kit/transfer')
vi.mock('@/kit/ui', async (original) => ({
  ...(await original<object>()),
  showDialog: vi.fn(),
  showToast: vi.fn(),
  whileLoading: (work: Promise<unknown>) => work,
}))

const DAY = 86_400_000
const here = { latitude: 27.72, longitude: 109.19, accuracy: 20 }

function phone(system: string) {
  vi.mocked(isIos).mockReturnValue(/iOS/.test(system))
  vi.mocked(getPlatform).mockReturnValue(/iOS/.test(system) ? 'ios' : 'android')
}
const dialogs = () => vi.mocked(showDialog).mock.calls.map(([{ title, content }]) => title ?? content)

beforeEach(() => {
  vi.resetAllMocks()
  vi.useFakeTimers({ now: new Date('2024-05-01T04:00:00Z'), toFake: ['Date'] })
  localStorage.clear()
  setActivePinia(createPinia())
  phone('Android 14')
  vi.mocked(getPosition).mockResolvedValue(here)
})

it('asks an Android visitor for permission only once, and reuses a position for a minute', async () => {
  vi.mocked(showDialog).mockResolvedValue(true)
  const [first, second] = await Promise.all([$getLocation(), $getLocation()])
  expect(first).toEqual({ ...here, createTime: Date.now() })
  expect(second).toBe(first)
  vi.setSystemTime(Date.now() + 60_000)
  await $getLocation()
  expect(getPosition).toHaveBeenCalledTimes(1)
  vi.setSystemTime(Date.now() + 1)
  await $getLocation()
  expect(getPosition).toHaveBeenCalledTimes(2)
  expect(dialogs()).toEqual(['申请使用位置'])
})

it('locates the visitor again on a tap if the last position was only rough', async () => {
  vi.mocked(isRough).mockReturnValue(true)
  useStore().setLocation({ ...here, createTime: Date.now() })
  setStorage('getLocation_permission', 'authorized')
  await $getLocation()
  expect(getPosition).not.toHaveBeenCalled()
  await $getLocation({ tapped: true })
  expect(getPosition).toHaveBeenCalledWith({ now: true, tapped: true })
})

it.each([
  ['at once if the phone may be located', true, 2],
  ['only after an earlier request that may be showing a dialog', false, 1],
])('requests another position for `now` %s', async (_, isAllowed, calls) => {
  setStorage('getLocation_permission', 'authorized')
  vi.mocked(hasPermission).mockResolvedValue(isAllowed)
  let find = () => {}
  vi.mocked(getPosition).mockReturnValueOnce(new Promise((resolve) => (find = () => resolve(here))))
  const both = [$getLocation(), $getLocation({ now: true })]
  await new Promise((resolve) => setTimeout(resolve))
  expect(getPosition).toHaveBeenCalledTimes(calls)
  find()
  await Promise.all(both)
  expect(getPosition).toHaveBeenCalledTimes(2)
})

it("doesn't ask again for two days after the visitor has refused", async () => {
  vi.mocked(showDialog).mockResolvedValue(false)
  expect(await $getLocation()).toEqual({})
  vi.setSystemTime(Date.now() + DAY)
  expect(await $getLocation()).toEqual({})
  expect(dialogs()).toHaveLength(1)
  vi.setSystemTime(Date.now() + DAY)
  await $getLocation()
  expect(dialogs()).toHaveLength(2)
  expect(getPosition).not.toHaveBeenCalled()
})

it('refers to the settings only if the system refuses a second time', async () => {
  vi.mocked(showDialog).mockResolvedValue(true)
  vi.mocked(isRefusal).mockReturnValue(true)
  vi.mocked(getPosition).mockRejectedValue(new Error('denied'))
  await expect($getLocation()).rejects.toThrow('denied')
  expect(showToast).not.toHaveBeenCalled()
  await expect($getLocation()).rejects.toThrow('denied')
  expect(showToast).toHaveBeenCalledWith('定位权限已经被拒绝授权，请前往设置中开启')
  vi.mocked(isRefusal).mockReturnValue(false)
  await expect($getLocation()).rejects.toThrow('denied')
  expect(showToast).toHaveBeenCalledTimes(1)
  expect(useStore().noLocation).toBe(false)
})

it('shows no dialog of its own on an iPhone', async () => {
  phone('iOS 17.2')
  await $getLocation()
  expect(showDialog).not.toHaveBeenCalled()
})

it('asks before a call until one has been placed', async () => {
  vi.mocked(showDialog).mockResolvedValue(true)
  vi.mocked(callNumber).mockRejectedValueOnce(new Error('no dialler'))
  const called = vi.fn()
  await $callPhone('0856-120', called)
  expect(called).not.toHaveBeenCalled()
  await $callPhone('0856-120', called)
  await $callPhone('0856-120', called)
  expect(called).toHaveBeenCalledTimes(2)
  expect(dialogs()).toHaveLength(2)
})

it.each([
  ['has granted it before', { has: true }, [], true],
  ['agrees', { agrees: [true], answer: 'granted' }, ['权限申请'], true],
  ['refuses in the app’s own dialog', { agrees: [false] }, ['权限申请'], false],
  ['refuses once in the system’s dialog', { agrees: [true], answer: 'refused' }, ['权限申请'], true],
  [
    'has refused for good',
    { agrees: [true, true], answer: 'blocked' },
    ['权限申请', '该权限已被设置为禁用，请手动设置开启'],
    false,
  ],
] as const)('checks the permission of an Android visitor who %s', async (_, visitor, asked, opens) => {
  const {
    has = false,
    agrees = [],
    answer = 'granted',
  } = visitor as {
    has?: boolean
    agrees?: boolean[]
    answer?: 'granted' | 'refused' | 'blocked'
  }
  vi.mocked(hasPermission).mockResolvedValue(has)
  vi.mocked(requestPermission).mockResolvedValue(answer)
  for (const agreed of agrees) vi.mocked(showDialog).mockResolvedValueOnce(agreed)
  await $chooseImage({ count: 1 })
  expect(dialogs()).toEqual(asked)
  expect(vi.mocked(choosePictures).mock.calls.length > 0).toBe(opens)
  expect(vi.mocked(openAppSettings).mock.calls.length > 0).toBe(asked.length === 2)
})

it('opens the chooser synchronously if no permission is needed', () => {
  phone('iOS 17.2')
  const open = vi.fn()
  void $chooseImage(open)
  expect(open).toHaveBeenCalled()
})

it.each([
  ['{"errorCode":"00000","data":"https://a/b.jpg"}', 'https://a/b.jpg', undefined],
  ['{"errorCode":"00000","data":{"id":"1"}}', undefined, undefined],
  ['{"errorCode":"10001","message":"图片服务繁忙"}', undefined, '图片服务繁忙'],
  // The visitor is asked to sign in instead.
  ['{"errorCode":"00003","message":"登录已过期"}', undefined, undefined],
  ['', undefined, undefined],
  ['<html>413</html>', undefined, undefined],
])('turns the upload response %s into %s', async (text, address, message) => {
  setStorage('token', 'abc')
  vi.mocked(uploadFile).mockResolvedValue({ status: 200, text })
  expect(await $uploadFileImg('blob:1', 'complaint')).toBe(address)
  expect(vi.mocked(showToast).mock.calls[0]?.[0]).toBe(message)
  expect(uploadFile).toHaveBeenCalledWith(
    expect.stringMatching(/\/upload-api\/upload$/),
    expect.objectContaining({ fields: { dir: 'complaint', domainId: '1' }, headers: { Authorization: 'abc' } }),
  )
  expect(getStorage('token')).toBe('abc')
})
