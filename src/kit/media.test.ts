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

it('explains that the camera was refused, and opens the settings', async () => {
  Object.assign(window, { Capacitor: { getPlatform: () => 'android' } })
  camera.takePhoto.mockRejectedValue({ code: 'OS-PLUG-CAMR-0003' })
  const chosen = choosePictures({ sources: ['camera'] })
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.content).toContain('相机'))
  layer.dialogs[0]!.answer(true)
  expect(await chosen).toEqual([])
  expect(openAppSettings).toHaveBeenCalledOnce()
})

it('shows a message if the camera fails, but nothing at all if the visitor goes back', async () => {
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
])('converts %s to a JPEG, however small it is', async (name, type) => {
  canvas.loadPicture.mockResolvedValue({ naturalWidth: 1, naturalHeight: 1 })
  expect(await pick(new File(['small'], name, { type }))).toMatchObject([{ name: 'IMG_1.jpg', type: 'image/jpeg' }])
})

it('blocks taps while photos are being compressed, so that the visitor doesn’t choose them twice', async () => {
  const photo = new File([new Uint8Array(600_000)], 'a.jpg', { type: 'image/jpeg' })
  let fail!: (reason: Error) => void
  canvas.loadPicture.mockReturnValue(new Promise((_, reject) => (fail = reject)))
  const chosen = pick(photo)
  await vi.waitFor(() => expect(layer.loadings).toMatchObject([{ mask: true }]))
  fail(new Error('This browser cannot read it'))
  expect(await chosen).toMatchObject([{ name: 'a.jpg', size: 600_000 }])
  expect(layer.loadings).toEqual([])
})

it('shows a message if the code of the picture viewer fails to load', async () => {
  layer.toast.value = undefined
  await previewPictures(['/a.jpg'])
  expect(layer.toast.value).toMatchObject({ message: '网络异常，请稍后重试' })
})
