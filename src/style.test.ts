import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

const style = readFileSync('src/style.css', 'utf8')
const colour = (name: string) => new RegExp(`--${name}: (#\\w+);`).exec(style)![1]!

function luminance(hex: string) {
  const whole = hex.length === 4 ? hex.replace(/\w/g, '$&$&') : hex
  const [red, green, blue] = [1, 3, 5].map((at) => {
    const part = parseInt(whole.slice(at, at + 2), 16) / 255
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  }) as [number, number, number]
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

// Contrast as in WCAG: small texts need at least 4.5. White on a colour has the same contrast as that colour on white.
it.each(['text-soft', 'text-faint', 'brand', 'green', 'danger', 'price', 'amber'])(
  'keeps small texts in --%s readable in the sun, on a card and on the bare page',
  (name) => {
    for (const ground of ['surface', 'ground']) {
      const contrast = (luminance(colour(ground)) + 0.05) / (luminance(colour(name)) + 0.05)
      expect(contrast, ground).toBeGreaterThanOrEqual(4.5)
    }
  },
)
