import { Drawing, curve, seededRandom, type Point } from './pictures/draw'
import { text } from './pictures/marks'
import { web } from './server'
import { areas, here, hotels, restaurants, scenicAreas, type Place } from './world'

const int = Math.round

/** The circumference of the earth at the latitude of the destination, in metres. */
const around = 40_075_017 * Math.cos((here.latitude * Math.PI) / 180)

const mercator = ({ latitude, longitude }: Place): Point => {
  const sin = Math.sin((Number(latitude) * Math.PI) / 180)
  return [Number(longitude) / 360 + 0.5, 0.5 - Math.log((1 + sin) / (1 - sin)) / (4 * Math.PI)]
}
const middle = mercator(here)

/** Metres east and south of the river bank in the old town. */
const onGround = (place: Place): Point => {
  const [x, y] = mercator(place)
  return [(x - middle[0]) * around, (y - middle[1]) * around]
}

const towns = areas.map((area) => ({ name: area.name, at: onGround(area) }))
const sights = scenicAreas.map((area) => ({ name: area.name, at: onGround(area) }))
const inns = hotels.map((hotel) => ({ name: hotel.name, at: onGround(hotel) }))
const tables = restaurants.map((restaurant) => ({ name: restaurant.storeName, at: onGround(restaurant) }))

const far = ([x, y]: Point, [toX, toY]: Point) => Math.hypot(x - toX, y - toY)
const builtUp = (at: Point, within: number) =>
  towns.some((town) => far(town.at, at) < within) || sights.some((sight) => far(sight.at, at) < within / 3)

/** The course of the river, which flows past the visitor's position. */
const river = (x: number) => -85 - 210 * Math.sin(x / 820) - 640 * Math.sin(x / 4700) - 1900 * Math.sin(x / 16500)
const brook = (y: number) => -2600 + 260 * Math.sin(y / 900) + 1100 * Math.sin(y / 6100)

/** A crossing in a grid of streets, which are never quite straight. */
function corner(size: number, column: number, row: number): Point {
  const random = seededRandom(`${size}/${column}/${row}`)
  return [(column + random.between(0.22, 0.78)) * size, (row + random.between(0.22, 0.78)) * size]
}

/**
 * Draws a tile of the made-up country's map, in the grid of map services. Everything is computed from its position on
 * the ground, so that neighbouring tiles fit together at every zoom.
 */
export function mapTile(zoom: number, column: number, row: number): Drawing {
  const d = new Drawing(256, 256)
  const side = around / 2 ** zoom
  const [left, top] = [(column / 2 ** zoom - middle[0]) * around, (row / 2 ** zoom - middle[1]) * around]
  const metre = 256 / side
  const put = ([x, y]: Point): Point => [(x - left) * metre, (y - top) * metre]
  const seen = (at: Point, margin: number) => {
    const [x, y] = put(at)
    return x > -margin && x < 256 + margin && y > -margin && y < 256 + margin
  }
  /** Calls `draw` for each cell of a grid that reaches into the tile. */
  const cells = (size: number, draw: (column: number, row: number) => void) => {
    for (let x = Math.floor(left / size) - 1; x <= (left + side) / size + 1; x++) {
      for (let y = Math.floor(top / size) - 1; y <= (top + side) / size + 1; y++) draw(x, y)
    }
  }

  d.rect(0, 0, 256, 256, '#eef4e5')

  // Woods, in patches whose size suits the zoom.
  for (const size of [24_000, 5200, 1100]) {
    if (size * metre < 60 || size * metre > 1500) continue
    let woods = ''
    cells(size, (x, y) => {
      const random = seededRandom(`wood ${size}/${x}/${y}`)
      const at = corner(size, x, y)
      if (random() < 0.42 || builtUp(at, 2600)) return
      const [cx, cy] = put(at)
      const r = size * metre * random.between(0.26, 0.5)
      woods += `M${int(cx - r)} ${int(cy)}q${int(-r * 0.1)} ${int(-r * 0.8)} ${int(r * 0.8)} ${int(-r * 0.75)}t${int(r * 1.1)} ${int(r * 0.5)}q${int(r * 0.5)} ${int(r * 0.7)}${int(-r * 0.5)} ${int(r * 0.9)}T${int(cx - r)} ${int(cy)}Z`
    })
    d.path(woods, '#d7ebcb')
  }
  for (const { at } of towns) {
    if (!seen(at, 2400 * metre)) continue
    const [x, y] = put(at)
    d.ellipse(int(x), int(y), int(2300 * metre), int(1900 * metre), '#f5f3ee')
  }

  // Houses, if there is room for them at this zoom.
  if (zoom >= 16) {
    let houses = ''
    cells(62, (x, y) => {
      const at = corner(62, x, y)
      const random = seededRandom(`house ${x}/${y}`)
      if (
        random() < 0.2 ||
        !builtUp(at, 1900) ||
        Math.abs(at[1] - river(at[0])) < 100 ||
        Math.abs(at[0] - brook(at[1])) < 50
      )
        return
      const [px, py] = put(at)
      const [wide, deep] = [random.between(16, 40) * metre, random.between(12, 30) * metre]
      houses += `M${int(px - wide / 2)} ${int(py - deep / 2)}h${int(wide)}v${int(deep)}h${-int(wide)}Z`
    })
    d.path(houses, '#e9e5dc')
  }

  // Lanes and streets around towns and sights, highways everywhere. Only the wider ones have bridges.
  const roads: [size: number, width: number, colour: string, edge: string, reach: number][] = [
    [120, 2.6, '#ffffff', '#e9e6df', 1700],
    [330, 4, '#ffffff', '#e3e1da', 2000],
    [1500, 6, '#ffffff', '#d9d7cf', 5200],
    [8200, 7, '#ffe49b', '#ecc566', Infinity],
  ]
  const drawRoads = (chosen: typeof roads) => {
    for (const [size, width, colour, edge, reach] of chosen) {
      const cell = size * metre
      if (cell < 34) continue
      let ways = ''
      cells(size, (x, y) => {
        const from = corner(size, x, y)
        if (reach < Infinity && !builtUp(from, reach)) return
        const random = seededRandom(`way ${size}/${x}/${y}`)
        for (const to of [corner(size, x + 1, y), corner(size, x, y + 1)]) {
          const bend = random.between(-0.12, 0.12) * size
          if (random() < 0.1) continue
          const [a, b] = [put(from), put(to)]
          const over = put([(from[0] + to[0]) / 2 + bend, (from[1] + to[1]) / 2 + bend])
          ways += `M${int(a[0])} ${int(a[1])}Q${int(over[0])} ${int(over[1])} ${int(b[0])} ${int(b[1])}`
        }
      })
      const wide = width * Math.min(2.2, Math.max(0.45, cell / 260))
      d.stroke(ways, edge, wide + 1.6).stroke(ways, colour, wide)
    }
  }
  drawRoads(roads.slice(0, 2))

  // Water: the river, a brook and the lake.
  const bank = (from: number, line: (at: number) => Point) => {
    const step = Math.max(60, side / 24)
    const first = Math.floor(from / step) - 2
    return curve(Array.from({ length: 30 }, (_, i) => put(line((first + i) * step))))
  }
  const lake = towns.at(-1)?.at
  if (lake && seen(lake, 6000 * metre)) {
    const [x, y] = put([lake[0] + 1700, lake[1] + 1500])
    const r = 2100 * metre
    d.path(
      `M${int(x - r)} ${int(y)}q${int(r * 0.1)} ${int(-r)} ${int(r)} ${int(-r * 0.7)}t${int(r * 1.3)} ${int(r * 0.4)}q${int(r * 0.2)} ${int(r * 1.1)}${int(-r * 0.9)} ${int(r * 1.1)}T${int(x - r)} ${int(y)}Z`,
      '#a9d4ee',
    )
  }
  d.stroke(
    bank(left, (x) => [x, river(x)]),
    '#a9d4ee',
    Math.max(2, 110 * metre),
  )
  d.stroke(
    bank(top, (y) => [brook(y), y]),
    '#a9d4ee',
    Math.max(1.2, 36 * metre),
  )

  drawRoads(roads.slice(2))

  // Names. Each is drawn in every tile that it touches, unless a more important place is too close to it.
  const named: Point[] = []
  const label = (places: { name: string; at: Point }[], size: number, colour: string, dot: string) => {
    for (const { name, at } of places) {
      if (named.some((other) => Math.abs(other[0] - at[0]) * metre < 74 && Math.abs(other[1] - at[1]) * metre < 22))
        continue
      named.push(at)
      if (!seen(at, name.length * size)) continue
      const [x, y] = put(at)
      if (dot) d.circle(int(x), int(y), size * 0.36, dot, { stroke: '#ffffff', 'stroke-width': 1.5 })
      const below = dot ? size * 1.55 : 0
      text(d, name, int(x), int(y + below), size, colour, {
        stroke: '#ffffff',
        'stroke-width': 3,
        'paint-order': 'stroke',
        'stroke-linejoin': 'round',
      })
    }
  }
  if (zoom <= 14) label(towns, zoom < 11 ? 13 : 17, '#4a5060', '')
  if (zoom >= 10) label(sights, 12, '#2b7d46', '#39b262')
  if (zoom >= 14) label(inns, 11, '#3c6ea8', '#5b9be6')
  if (zoom >= 16) label(tables, 11, '#a8632a', '#f2963c')
  return d
}

export default [
  web.get('/map/tiles/:zoom/:column/:row', ({ params }: { params: Record<'zoom' | 'column' | 'row', string> }) => {
    const [zoom = 0, column = 0, row = 0] = [params.zoom, params.column, params.row].map((part) => parseInt(part) || 0)
    const headers = { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' }
    return new Response(mapTile(zoom, column, row).toString(), { headers })
  }),
]
