import { createPinia, setActivePinia } from 'pinia'
import { effectScope, reactive } from 'vue'
import { expect, it, vi } from 'vitest'
import { useIdPhotos } from './useIdPhotos'

let refuseUpload = () => {}
vi.mock('@/utils/globalMethods/phone', () => ({
  $chooseImage: async () => [{ path: 'data:image/png;base64,AA==', size: 2 }],
  uploadPicture: () => new Promise<void>((resolve) => (refuseUpload = resolve)),
}))

it('stops waiting for photos once the distributor has left, without a message', async () => {
  setActivePinia(createPinia())
  const scope = effectScope()
  const photos = scope.run(() => useIdPhotos(reactive({ idCardFront: '', idCardBack: '' })))!
  await photos.uploadGetIdCardPerson('idCardFront')
  const failure = photos.waitForUploads().catch((error: unknown) => error ?? 'silent')
  scope.stop()
  refuseUpload()
  expect(await failure).toBe('silent')
})
