import { afterEach, expect, it, vi } from 'vitest'
import { choosePictures, previewPictures } from './media'
import { openAppSettings } from './permission'
import { layer } from './ui'

const canvas = vi.hoisted(() => ({ loadPicture: vi.fn(), exportPicture: async () => 'data:image/jpeg,larger' }))
vi.mock('./canvas', () => canvas)
vi.mock('./errors', async (original) => ({ ...(await original<object>()), report: vi.fn() }))
vi.mock('./permission', () => ({ openAppSettings: vi.fn() }))
vi.mock('./preview', () => Promise.reject(new Error('The network has lost it')))
const camera = vi.hoisted(() => ({ takePhoto: vi.fn() }))
vi.mock('@capacitor/camera', () => ({ Camera: camera, MediaTypeSelection: {} }))
afterEach(() => Reflect.deleteProperty(window, 'Capacitor'))

it('tells who has refused the camera why no photo comes, and leads them to the settings', async () => {
  Object.assign(window, { Capacitor: { getPlatform: () => 'android' } })
  camera.takePhoto.mockRejectedValue({ code: 'OS-PLUG-CAMR-0003' })
  const chosen = choosePictures({ sources: ['camera'] })
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.content).toContain('相机'))
  layer.dialogs[0]!.answer(true)
  expect(await chosen).toEqual([])
  expect(openAppSettings).toHaveBeenCalledOnce()
})

it('says so when the camera fails, but nothing at all when the visitor goes back', async () => {
  Object.assign(window, { Capacitor: { getPlatform: () => 'android' } })
  camera.takePhoto.mockRejectedValue({ code: 'OS-PLUG-CAMR-0006' })
  const overlay = vi.spyOn(layer.loadings, 'push')
  expect(await choosePictures({ sources: ['camera'] })).toEqual([])
  expect(overlay).not.toHaveBeenCalled()
  expect(layer.toast.value).toBeUndefined()
  camera.takePhoto.mockRejectedValue({ code: 'OS-PLUG-CAMR-0010' })
  expect(await choosePictures({ sources: ['camera'] })).toEqual([])
  expect(layer.toast.value?.message).toContain('失败')
})

function pick(...files: File[]) {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: files })
    this.onchange!(new Event('change'))
  })
  return choosePictures()
}

it.each([
  ['IMG_1.HEIC', 'image/heic'],
  // Android doesn't know the type.
  ['IMG_1.heif', ''],
])('makes a JPEG of %s, however small it is', async (name, type) => {
  canvas.loadPicture.mockResolvedValue({ naturalWidth: 1, naturalHeight: 1 })
  expect(await pick(new File(['small'], name, { type }))).toMatchObject([{ name: 'IMG_1.jpg', type: 'image/jpeg' }])
})

it('keeps the visitor from choosing photos twice while the first are made smaller', async () => {
  const photo = new File([new Uint8Array(600_000)], 'a.jpg', { type: 'image/jpeg' })
  let fail!: (reason: Error) => void
  canvas.loadPicture.mockReturnValue(new Promise((_, reject) => (fail = reject)))
  const chosen = pick(photo)
  await vi.waitFor(() => expect(layer.loadings).toMatchObject([{ mask: true }]))
  fail(new Error('This browser cannot read it'))
  expect(await chosen).toMatchObject([{ name: 'a.jpg', size: 600_000 }])
  expect(layer.loadings).toEqual([])
})

it('says so where the code that enlarges pictures is lost', async () => {
  layer.toast.value = undefined
  await previewPictures(['/a.jpg'])
  expect(layer.toast.value).toMatchObject({ message: '网络异常，请稍后重试' })
})
