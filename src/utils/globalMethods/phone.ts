import { markExpected } from '@/kit/errors'
import { getPosition, isRefusal, isRough } from '@/kit/location'
import type { LocateOptions } from '@/kit/location'
import { choosePictures } from '@/kit/media'
import type { ChoosePicturesOptions, LocalFile } from '@/kit/media'
import { hasPermission, openAppSettings, requestPermission } from '@/kit/permission'
import type { Permission } from '@/kit/permission'
import { callNumber, copyText } from '@/kit/phone'
import { getStorage, setStorage } from '@/kit/storage'
import { getPlatform, getSystemInfo } from '@/kit/system'
import { uploadFile } from '@/kit/transfer'
import type { UploadOptions } from '@/kit/transfer'
import { showDialog, showToast, whileLoading } from '@/kit/ui'
import { settings } from '@/settings'
import { useStore } from '@/store'
import type { PhoneLocation } from '@/store'
import { isRecent } from '../dates'
import { checkRequest, RequestFailure, SUCCESS, tellRefusal, wantsSignIn } from '../requests/http'
import type { Envelope } from '../requests/http'
import { textOf } from '../requests/oddAnswers'
import { resolveUrl } from '../requests/wire'
import { $mayLocate } from './mayLocate'

/** Whether the phone reserves a strip at the bottom of the screen for itself. */
export function $isIPhoneX(): boolean {
  const { screenHeight, safeArea } = getSystemInfo()
  return screenHeight !== safeArea.bottom
}

/* ---------- location ---------- */

const MAX_AGE_MS = 60_000
/** A visitor who has refused is asked again on the third day. */
const REFUSED_MS = 2 * 86_400_000 - 1

let locating: Promise<Partial<PhoneLocation>> | undefined

/**
 * Locates the visitor, in GCJ-02. A position younger than a minute is reused, except with `now`, or with `tapped` if it
 * is only rough. A visitor who refuses in the app's own dialog isn't asked again for two days: during that time this
 * resolves with the last known position, or an empty record. Rejects if the phone can't or mustn't be located.
 * Simultaneous calls share one request. Calls with `now`, or with `tapped` after a rough position, share another.
 */
export function $getLocation(options: LocateOptions = {}): Promise<Partial<PhoneLocation>> {
  const { cLocation } = useStore()
  if (options.now || (options.tapped && isRough(cLocation))) return locateNow(options)
  if (isRecent(cLocation.createTime, MAX_AGE_MS)) return Promise.resolve(cLocation)
  locating ??= locate(options).finally(() => (locating = undefined))
  return locating
}

let locatingNow: Promise<Partial<PhoneLocation>> | undefined

function locateNow({ tapped }: LocateOptions): Promise<Partial<PhoneLocation>> {
  locatingNow ??= untilAnswered()
    .then(() => locate({ now: true, tapped }))
    .finally(() => (locatingNow = undefined))
  return locatingNow
}

/** Waits for an earlier request that may be showing a dialog: two at once would be too many. */
async function untilAnswered() {
  const earlier = locating
  if (earlier && !(await isLocationAllowed())) await earlier.catch(() => {})
}

/** Whether the visitor lets the app locate the phone. It may still find no position. */
export const isLocationAllowed = async (): Promise<boolean> =>
  $mayLocate() && (await hasPermission('location').catch(() => false))

async function locate(options: LocateOptions): Promise<Partial<PhoneLocation>> {
  const store = useStore()
  const createTime = Date.now()
  const consented = $mayLocate()

  if (!consented) {
    if (isRecent(getStorage<number>('location_refuse_time'), REFUSED_MS)) return store.cLocation
    const agreed = await showDialog({
      title: '申请使用位置',
      content: '应用需要访问您的位置信息，以便提供景区导游导览服务，不授权不影响您使用APP',
      confirmText: '允许使用',
    })
    if (!agreed) {
      setStorage('location_refuse_time', Date.now())
      return store.cLocation
    }
  }

  try {
    const location = { ...(await getPosition(options)), createTime }
    store.setLocation(location)
    return location
  } catch (error) {
    store.setNoLocation(false)
    // The settings don't help a phone that has found no position in time.
    if (consented && isRefusal(error)) showToast('定位权限已经被拒绝授权，请前往设置中开启')
    throw error
  } finally {
    if (!consented) setStorage('getLocation_permission', 'authorized')
  }
}

/* ---------- calls ---------- */

/** Calls a number, after asking the visitor the first time. `callback` runs once the call has been placed. */
export async function $callPhone(number: string, callback?: () => void): Promise<void> {
  const consented = getStorage('callPhone_permission') === 'authorized'
  const question = { title: '申请拨打电话', content: '使用电话功能直接拨打电话', confirmText: '允许拨打' }
  if (!consented && !(await showDialog(question))) return
  try {
    await callNumber(number)
  } catch {
    return
  }
  setStorage('callPhone_permission', 'authorized')
  callback?.()
}

/* ---------- pictures ---------- */

/**
 * Explains on Android what a permission is for, before the system asks for it. Resolves with `false` if the visitor
 * declines then, or has blocked the permission.
 */
async function ensureAndroidPermission(permission: Permission, reason: string): Promise<boolean> {
  if (await hasPermission(permission).catch(() => true)) return true
  const agreed = await showDialog({ title: '权限申请', content: reason, confirmText: '同意', cancelText: '拒绝' })
  if (!agreed) return false
  if ((await requestPermission(permission)) !== 'blocked') return true
  const leads = await showDialog({ content: '该权限已被设置为禁用，请手动设置开启', confirmText: '去设置' })
  if (leads) await openAppSettings()
  return false
}

const PICTURE_REASON = 'APP需要访问您的相机或相册，以便提供更换头像、上传投诉图片等服务，不授权不影响您使用APP'

/** Lets the visitor choose pictures. Resolves with an empty list if they cancel or don't allow it. */
export function $chooseImage(options?: ChoosePicturesOptions, reason?: string): Promise<LocalFile[]>
/** Calls `open`, a chooser of the caller's own, once the app may read pictures. */
export function $chooseImage(open: () => unknown, reason?: string): Promise<void>
export async function $chooseImage(
  choose: ChoosePicturesOptions | (() => unknown) = {},
  reason = PICTURE_REASON,
): Promise<LocalFile[] | void> {
  // Browsers open a chooser only directly after a tap, so nothing may be awaited before it.
  if (getPlatform() === 'android' && !(await ensureAndroidPermission('photos', reason))) return []
  if (typeof choose === 'function') choose()
  else return choosePictures(choose)
}

/**
 * Uploads a picture or a video without blocking the page. Resolves with its URL, or with `undefined` if the service
 * refuses it, which the visitor is then told. Rejects with a `RequestFailure` if there is no response, and with the
 * refusal if the session has expired: then the visitor is asked to sign in, and `onSignedIn` runs once they have.
 */
export async function uploadPicture(
  path: string,
  dir = 'img',
  watching: Pick<UploadOptions, 'onProgress' | 'signal'> = {},
): Promise<string | undefined> {
  await checkRequest()
  const address = `${settings.UPLOAD}/upload`
  const fields = { dir, domainId: settings.DOMAINID }
  const token = getStorage<string>('token') || ''
  const headers = { Authorization: token }
  let response: Partial<Envelope<string>>
  try {
    response = JSON.parse((await uploadFile(address, { path, fields, headers, ...watching })).text)
  } catch (cause) {
    throw new RequestFailure(`No response from ${address}`, undefined, cause)
  }
  const { errorCode, message, data } = response
  if (errorCode === SUCCESS) return textOf(data) || undefined
  if (wantsSignIn(response)) {
    tellRefusal(response as Envelope<string>, resolveUrl(address), token)
    throw markExpected(response)
  }
  if (message) showToast(message, { duration: 3000 })
}

/** Like `uploadPicture`, but under a loading overlay. Resolves with `undefined` instead of rejecting. */
export const $uploadFileImg = (path: string, dir?: string): Promise<string | undefined> =>
  whileLoading(uploadPicture(path, dir), '上传中', { mask: true }).catch(() => undefined)

/* ---------- clipboard ---------- */

/**
 * Copies a text, shows whether that worked, and resolves with it. `advice` says what to do after a failure: only a text
 * that is on the screen can be copied by hand.
 */
export async function copyWithNotice(text: string, advice = '请长按文字复制'): Promise<boolean> {
  const isCopied = await copyText(text).then(
    () => true,
    () => false,
  )
  showToast(isCopied ? '复制成功' : `复制失败，${advice}`)
  return isCopied
}
