// Renders every drawing in this folder to the picture that the app or its phone package loads.
import { mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { dirname, join, relative, sep } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'

const here = dirname(fileURLToPath(import.meta.url))

/** The target folder for the drawings of each folder, and the pixels per unit. */
const targets = {
  static: { folder: '../src/static', scale: 3 },
  phone: { folder: '../phone/assets', scale: 1 },
  web: { folder: '../public', scale: 1 },
}

for (const file of readdirSync(here, { recursive: true }).sort()) {
  if (!file.endsWith('.svg')) continue
  const [kind, ...path] = file.split(sep)
  const { folder, scale } = targets[kind]
  const drawing = sharp(join(here, file), { density: 72 * scale })

  // "share.jpg.svg" becomes share.jpg, every other drawing a PNG.
  const name = path.join('/').replace(/\.svg$/, '')
  const jpeg = name.endsWith('.jpg')
  const target = join(here, folder, jpeg ? name : `${name}.png`)
  const bytes = jpeg
    ? await drawing.flatten().jpeg({ quality: 82, mozjpeg: true }).toBuffer()
    : await drawing.png({ palette: true, quality: 92, effort: 10, compressionLevel: 9 }).toBuffer()

  mkdirSync(dirname(target), { recursive: true })
  writeFileSync(target, bytes)
  console.log(`${relative(join(here, '..'), target)} ${bytes.length}`)
}
