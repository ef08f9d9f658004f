import { Drawing, seededRandom } from './pictures/draw'
import { face } from './pictures/faces'
import { dishes, meal } from './pictures/food'
import { ware, wares } from './pictures/goods'
import { fronts, hotel, room } from './pictures/hotels'
import { lights } from './pictures/light'
import { mark, text, type Tone } from './pictures/marks'
import { scenes, type Subject } from './pictures/scenery'
import { screenPicture } from './pictures/screens'
import { signFor, type Sign } from './pictures/signs'
import { weather } from './pictures/weather'
import { pictures, web } from './server'

/**
 * The picture host. It draws each picture from its URL, and always the same one for a URL:
 *
 * - The first folder says what it shows: `avatar`, `food`, `goods`, `hotel`, `room`, `store` (a logo), `banner` (with
 *   a line of text; `banner/strip-1.jpg` is flat, `banner/half-1.jpg` is for half a row, `banner/tall-1.jpg` for a
 *   place that cuts off its sides), `popup` (a poster to show over a page), `video` (upright), `cover` (of different
 *   heights), `icon` (a round shortcut: `icon/ticket-blue.png`), `weather`, `weather-white`. Any other folder returns a
 *   view of the country.
 * - Neighbouring numbers look different. A second number is another picture of the same thing: `hotel/12-2.jpg`.
 * - A name may request a subject: `scenic/12-waterfall.jpg`, `goods/7-honey.jpg`, `avatar/7-woman.png`. The subjects
 *   are the names in `scenery.ts`, `food.ts`, `goods.ts` and `hotels.ts`, and for icons those in `signs.ts`.
 * - A banner has a few words about its subject, or those in its name: `banner/停车缴费-temple.jpg`.
 * - The pictures of the app's own screens (`public/empty.png`) are listed in `screens.ts` and `games.ts`.
 */
export function drawPicture(address: string, small = false): string {
  const name = address.replace(/\.\w+$/, '')
  const path = name.replace(/-(small|mini|middle|big|default)$/, '')
  const d = screenPicture(name) ?? screenPicture(path) ?? byFolder(path)
  return d.toString(small || /-(small|mini)\.\w+$/.test(address) ? 0.5 : 1)
}

const slogans: Record<Subject, [title: string, line: string]> = {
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

/** The heights of banners, and the position and size of their two lines of text. */
const bannerKinds = {
  usual: { height: 560, title: [56, 286, 66], line: [58, 342, 30] },
  tall: { height: 560, title: [104, 286, 66], line: [106, 342, 30] },
  strip: { height: 190, title: [48, 88, 54], line: [50, 136, 27] },
  half: { height: 350, title: [56, 176, 84], line: [58, 252, 50] },
} as const

const colours = ['blue', 'green', 'orange', 'red', 'violet', 'teal', 'gold', 'pink'] satisfies Tone[]

/** The colours of shortcuts that are often shown in the same row. */
const usual: Partial<Record<Sign, Tone>> = {
  bag: 'pink',
  bed: 'blue',
  bowl: 'red',
  bus: 'violet',
  camera: 'teal',
  coupon: 'red',
  flag: 'green',
  gift: 'pink',
  map: 'teal',
  mountain: 'green',
  parking: 'blue',
  route: 'orange',
  shop: 'orange',
  ticket: 'orange',
}

function byFolder(path: string): Drawing {
  const random = seededRandom(path)
  const [folder = '', ...rest] = path.split('/')
  const name = rest.join('/')
  const digits = name.match(/\d+/g) ?? [`${random.whole(0, 999)}`]
  const [number = 0, further = 0] = digits.map((each) => Number(each.slice(-6)))

  /** The subject that the name requests, or else the next one in turn. */
  const choose = <Name extends string>(subjects: Record<Name, unknown>, turn: number): Name => {
    const names = Object.keys(subjects) as Name[]
    return names.find((subject) => name.includes(subject)) ?? (names[turn % names.length] as Name)
  }
  const sign = signFor(name)
  const colour = colours.find((each) => name.includes(each)) ?? (sign && usual[sign]) ?? random.pick(colours)
  const draw = (width: number, height: number, put: (d: Drawing) => void) => {
    const d = new Drawing(width, height)
    put(d)
    return d
  }

  switch (folder) {
    case 'avatar':
      return draw(200, 200, (d) => face(d, random, /woman|man/.exec(name)?.[0]))
    case 'food':
      return draw(750, 560, (d) => meal(d, random, choose(dishes, number + further), number + further))
    case 'goods':
      return draw(600, 600, (d) => ware(d, random, choose(wares, number), number + further))
    case 'hotel':
      return draw(750, 560, (d) => hotel(d, random, choose(fronts, number), number, further))
    case 'room':
      return draw(750, 560, (d) => room(d, random, number + further))
    case 'store':
      return mark(sign ?? random.pick(['shop', 'cup', 'gift', 'bamboo', 'mountain', 'lantern']), colour, 'block', 200)
    case 'icon':
      return mark(sign ?? 'compass', colour, 'disc', 120)
    case 'weather':
    case 'weather-white':
      return weather(number, folder === 'weather-white')
    case 'video':
      return draw(540, 960, (d) => view(d))
    case 'cover':
      return draw(540, [720, 560, 860, 640, 405][(number + further) % 5]!, (d) => view(d))
    case 'banner': {
      const kind = (['tall', 'strip', 'half'] as const).find((one) => name.startsWith(one)) ?? 'usual'
      const { height, title, line } = bannerKinds[kind]
      return draw(750, height, (d) => {
        let subject: Subject = 'ridges'
        // Flat banners show the middle of the view.
        d.inset(0, (height - 560) * 0.45, 750, 560, (whole) => (subject = view(whole)))
        const dark = kind === 'half' ? 0.62 : 0.5
        d.rect(
          0,
          0,
          750,
          height,
          d.fade(
            [
              ['#0d2b3a', dark],
              ['#0d2b3a', 0],
            ],
            'right',
          ),
        )
        const words = name.match(/\p{Script=Han}+/u)
        if (words) return write(d, words[0], [52, 320, 120])
        write(d, slogans[subject][0], title)
        write(d, slogans[subject][1], line, 400)
      })
    }
    case 'popup':
      return draw(750, 860, (d) => {
        let subject: Subject = 'ridges'
        d.within('M105 0H645q40 0 40 40V820q0 40-40 40H105q-40 0-40-40V40q0-40 40-40Z', () => {
          d.inset(65, 0, 620, 860, (card) => (subject = view(card)))
          d.rect(
            65,
            0,
            620,
            420,
            d.fade([
              ['#0d2b3a', 0.55],
              ['#0d2b3a', 0],
            ]),
          )
        })
        text(d, slogans[subject][0], 375, 170, 84, '#ffffff')
        text(d, slogans[subject][1], 375, 236, 34, '#ffffff', { 'font-weight': 400 })
        d.rect(215, 716, 320, 88, '#ffffff', { rx: 44 })
        text(d, '去看看', 375, 772, 36, '#12507a')
      })
    default:
      return draw(750, 560, (d) => view(d))
  }

  function write(d: Drawing, words: string, [x, y, size]: readonly [number, number, number], weight = 600) {
    text(d, words, x, y, size, '#ffffff', { 'text-anchor': 'start', 'font-weight': weight })
  }

  function view(d: Drawing): Subject {
    const turn = number + further * 5 + folder.length
    const subject = choose(scenes, turn)
    const { hours, draw } = scenes[subject]
    // When the subjects repeat, they are shown at another hour. So is each further picture of a requested subject.
    const round = name.includes(subject) ? turn : Math.floor(turn / Object.keys(scenes).length)
    draw(d, lights[hours[round % hours.length] ?? 'morning'], random)
    return subject
  }
}

const drawn = new Map<string, string>()

function answer(address: string, size?: string | null): Response {
  const small = ['small', 'mini'].includes(size ?? '')
  const key = `${address}?${small}`
  const picture = drawn.get(key) ?? drawPicture(address, small)
  drawn.set(key, picture)
  return new Response(picture, { headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' } })
}

export default [
  pictures.get('*', ({ request }) => {
    const { pathname, searchParams } = new URL(request.url)
    return answer(decodeURI(pathname.slice(pathname.indexOf('/img/') + 5)), searchParams.get('size'))
  }),
  // The pictures of the vendor's own screens have URLs at the vendor.
  web.get<never, { folder: string; file: string }>('vendor/static/:folder/images/:file', ({ params }) =>
    answer(`${params.folder}/images/${params.file}`),
  ),
]
