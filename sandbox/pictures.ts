import { dice, Drawing } from './pictures/draw'
import { face } from './pictures/faces'
import { meal } from './pictures/food'
import { ware } from './pictures/goods'
import { hotel, room } from './pictures/hotels'
import { lights } from './pictures/light'
import { scenes, type Subject } from './pictures/scenery'
import { pictures } from './server'

/** Draws the picture of an address, the same each time. */
export function drawPicture(path: string): string {
  const chance = dice(path)
  const number = Number(/(\d{1,6})\D*$/.exec(path)?.[1] ?? chance.whole(0, 999))
  const kind = /img\/([^/]+)\//.exec(path)?.[1] ?? ''
  const square = kind === 'avatar' ? 200 : kind === 'goods' ? 600 : 0
  const d = square ? new Drawing(square, square) : new Drawing(750, 560)
  if (kind === 'avatar') face(d, chance)
  else if (kind === 'goods') ware(d, chance, number)
  else if (kind === 'food') meal(d, chance, number)
  else if (kind === 'room') room(d, chance, number)
  else if (kind === 'hotel') hotel(d, chance, number, 0)
  else {
    // Neighbours in a list have neighbouring numbers: each gets another view, each round another hour.
    const names = Object.keys(scenes) as Subject[]
    const scene = scenes[names[number % names.length] as Subject]
    const hour = scene.hours[Math.floor(number / names.length) % scene.hours.length] ?? 'morning'
    scene.draw(d, lights[hour], chance)
  }
  return d.toString()
}

export default [
  pictures.get('*', ({ request }) => {
    const picture = drawPicture(new URL(request.url).pathname)
    return new Response(picture, { headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' } })
  }),
]
