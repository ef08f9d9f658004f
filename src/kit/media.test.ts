import { expect, it, vi } from 'vitest'
import { choosePictures } from './media'
import { layer } from './ui'

let fail: (reason: Error) => void
vi.mock('./canvas', () => ({ loadPicture: () => new Promise((_, reject) => (fail = reject)) }))

it('keeps the visitor from choosing photos twice while the first are made smaller', async () => {
  const photo = new File([new Uint8Array(600_000)], 'a.jpg', { type: 'image/jpeg' })
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: [photo] })
    this.onchange!(new Event('change'))
  })
  const chosen = choosePictures()
  await vi.waitFor(() => expect(layer.loadings).toMatchObject([{ mask: true }]))
  await vi.waitFor(() => expect(fail).toBeDefined())
  fail(new Error('This browser cannot read it'))
  expect(await chosen).toMatchObject([{ name: 'a.jpg', size: 600_000 }])
  expect(layer.loadings).toEqual([])
})
