import { dice, Drawing } from './pictures/draw'
import { lights } from './pictures/light'
import { scenes, type Subject } from './pictures/scenery'
import { pictures } from './server'

/** Draws the picture of an address, the same each time. */
export function drawPicture(path: string): string {
  const chance = dice(path)
  const d = new Drawing(750, 560)
  // Neighbours in a list have neighbouring numbers: each gets another view, each round another hour.
  const number = Number(/(\d{1,6})\D*$/.exec(path)?.[1] ?? chance.whole(0, 999))
  const names = Object.keys(scenes) as Subject[]
  const scene = scenes[names[number % names.length] as Subject]
  const hour = scene.hours[Math.floor(number / names.length) % scene.hours.length] ?? 'morning'
  scene.draw(d, lights[hour], chance)
  return d.toString()
}

export default [
  pictures.get('*', ({ request }) => {
    const picture = drawPicture(new URL(request.url).pathname)
    return new Response(picture, { headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' } })
  }),
]
