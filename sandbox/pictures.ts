import { dice, Drawing, type Dice } from './pictures/draw'
import { face } from './pictures/faces'
import { meal } from './pictures/food'
import { ware } from './pictures/goods'
import { hotel, room } from './pictures/hotels'
import { lights } from './pictures/light'
import { mark, text, type Tone } from './pictures/marks'
import { scenes, type Subject } from './pictures/scenery'
import { screenPicture } from './pictures/screens'
import { signFor } from './pictures/signs'
import { weather } from './pictures/weather'
import { pictures } from './server'

/**
 * The picture host. It draws each picture from its address, the same one every time:
 *
 * - The first folder says what it shows: `avatar`, `food`, `goods`, `hotel`, `room`, `banner` (with a line of text),
 *   `video` (upright), `icon` (a round shortcut, its sign by its name: `icon/ticket.png`), `weather`, `weather-white`.
 *   In any other folder it is a view of the country.
 * - Neighbouring numbers look unlike each other. A second number is another picture of the same thing: `hotel/12-2.jpg`.
 * - A name may ask for a subject: `scenic/12-waterfall.jpg`, `goods/7-honey.jpg`. Views have the subjects of
 *   `scenery.ts`, the others those of `subjects` below.
 * - The pictures of the app's own screens (`public/empty.png`) are listed in `screens.ts`.
 */
export function drawPicture(address: string, small = false): string {
  const path = address.replace(/\.\w+$/, '').replace(/-(small|mini|middle|big|default)$/, '')
  const d = screenPicture(path) ?? byFolder(path)
  return d.toString(small || /-(small|mini)\.\w+$/.test(address) ? 0.5 : 1)
}

const slogans: Record<Subject, [string, string]> = {
  ridges: ['云海日出', '赴一场山野之约'],
  lake: ['湖光山色', '泛舟而行 慢享时光'],
  terraces: ['梯田如画', '一年四季 层层是景'],
  town: ['夜游古镇', '灯火里的烟火人间'],
  waterfall: ['飞瀑流泉', '清凉一夏 说走就走'],
  temple: ['登高望远', '古塔斜阳 山河入怀'],
  karst: ['山水画廊', '坐上竹筏 漂进画里'],
  tea: ['春茶开采', '上山采一杯春天'],
  pillars: ['奇峰叠翠', '走进云雾里的仙境'],
  bridge: ['风雨廊桥', '听一段古寨的故事'],
  bamboo: ['竹海听风', '给心情放个假'],
  flowers: ['花开正当时', '踏青赏花 门票立减'],
  ropeway: ['空中缆车', '一眼望尽千重山'],
  lotus: ['荷塘清趣', '接天莲叶 映日荷花'],
  balloons: ['热气球节', '飞上云端看日出'],
  festival: ['烟火夜游', '山城不夜 等你入梦'],
  snowfield: ['冰雪假期', '雪落山寨 围炉煮茶'],
}

/** In the order of the drawings. */
const subjects: Record<string, string[]> = {
  goods: 'tin pot vase embroidery cakes umbrella honey cloth silver fan bottle tiger'.split(' '),
  food: 'noodles fish dumplings chicken greens rice mushrooms sweets'.split(' '),
  hotel: 'tower stilts courtyard tents'.split(' '),
}

function byFolder(path: string): Drawing {
  const chance = dice(path)
  const [folder = '', name = ''] = path.split('/')
  const numbers = (path.slice(folder.length).match(/\d+/g) ?? [`${chance.whole(0, 999)}`]).map((digits) =>
    Number(digits.slice(-6)),
  )
  let [number = 0, further = 0] = numbers
  const wanted = subjects[folder]?.findIndex((subject) => name.includes(subject)) ?? -1
  if (wanted >= 0) {
    // Whole rounds through the drawings change the colours but not the subject.
    const round = subjects[folder]!.length
    number = number * round + wanted
    further *= round
  }

  const wide = new Drawing(750, 560)
  const square = (size: number) => new Drawing(size, size)
  const kinds: Record<string, () => Drawing> = {
    avatar: () => filled(square(200), (d) => face(d, chance)),
    goods: () => filled(square(600), (d) => ware(d, chance, number + further)),
    food: () => filled(wide, (d) => meal(d, chance, number + further)),
    room: () => filled(wide, (d) => room(d, chance, number + further)),
    hotel: () => filled(wide, (d) => hotel(d, chance, number, further)),
    icon: () => mark(signFor(name) ?? 'compass', tone(name, chance), 'disc', 120),
    weather: () => weather(number || 100, false),
    'weather-white': () => weather(number || 100, true),
  }
  const draw = kinds[folder]
  if (draw) return draw()

  const names = Object.keys(scenes) as Subject[]
  const asked = names.find((subject) => path.includes(subject))
  const at = number + further * 5 + folder.length
  const subject = asked ?? (names[at % names.length] as Subject)
  const { hours, draw: view } = scenes[subject]
  const light = lights[hours[(asked ? at : Math.floor(at / names.length)) % hours.length] ?? 'morning']
  const d = folder === 'video' ? new Drawing(540, 960) : wide
  view(d, light, chance)
  if (folder === 'banner') {
    const [title, line] = slogans[subject]
    d.rect(
      0,
      0,
      750,
      560,
      d.fade(
        [
          [light.near, 0.55],
          [light.near, 0],
        ],
        'right',
      ),
    )
    text(d, title, 56, 286, 66, '#ffffff', { 'text-anchor': 'start' })
    text(d, line, 58, 342, 30, '#ffffff', { 'text-anchor': 'start', 'font-weight': 400 })
  }
  return d
}

function filled(d: Drawing, draw: (d: Drawing) => void) {
  draw(d)
  return d
}

const colours = ['blue', 'green', 'orange', 'red', 'violet', 'teal', 'gold', 'pink'] satisfies Tone[]
const tone = (name: string, chance: Dice): Tone =>
  colours.find((colour) => name.includes(colour)) ?? chance.pick(colours)

const drawn = new Map<string, string>()

export default [
  pictures.get('*', ({ request }) => {
    const { pathname, searchParams } = new URL(request.url)
    const address = pathname.slice(pathname.indexOf('/img/') + 5)
    const small = ['small', 'mini'].includes(searchParams.get('size') ?? '')
    const key = `${address}?${small}`
    const picture = drawn.get(key) ?? drawPicture(address, small)
    drawn.set(key, picture)
    return new Response(picture, { headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' } })
  }),
]
