import { join } from 'node:path'
import sharp from 'sharp'

const drawing = (name) => join(import.meta.dirname, 'assets', `${name}.png`)

/** Writes one of the drawings in a given size. The start screen is cropped to it around its centre. */
export const render = (name, file, width, height = width) =>
  sharp(drawing(name)).resize(width, height, { fit: 'cover' }).png().toFile(file)

/** Writes an icon as a disc, for phones that show round icons. */
export async function renderRound(name, file, size) {
  const disc = Buffer.from(`<svg><circle cx="${size / 2}" cy="${size / 2}" r="${size / 2}"/></svg>`)
  await sharp(drawing(name))
    .resize(size)
    .composite([{ input: disc, blend: 'dest-in' }])
    .png()
    .toFile(file)
}
