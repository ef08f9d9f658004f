import type { Locator } from '@playwright/test'
import jsQR from 'jsqr'
import sharp from 'sharp'

/** Returns the size in pixels of a picture that the app has drawn, and the link in its QR code. */
export async function readPoster(picture: Locator) {
  const file = await picture.evaluate(async (image: HTMLImageElement) =>
    Array.from(new Uint8Array(await (await fetch(image.src)).arrayBuffer())),
  )
  const { data, info } = await sharp(Uint8Array.from(file)).ensureAlpha().raw().toBuffer({ resolveWithObject: true })
  const { width, height } = info
  return { width, height, link: jsQR(new Uint8ClampedArray(data), width, height)?.data }
}
