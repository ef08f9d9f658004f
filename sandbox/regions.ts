import { areaList } from '@vant/area-data'
import { app, features, web } from './server'

interface Region {
  data: { code: string; name: string }
  child: Region[]
}

const { province_list: provinces, city_list: cities, county_list: counties } = areaList

/** The districts of all provinces: where visitors come from, and where parcels go. */
function regions(
  list: Record<string, string>,
  parent: string,
  below: Record<string, string>[],
  level: number,
): Region[] {
  return Object.entries(list)
    .filter(([code]) => code.startsWith(parent))
    .map(([code, name]) => {
      const [next, ...rest] = below
      const prefix = code.replace(/(00)+$/, '')
      const child = next && level > 1 ? regions(next, prefix, rest, level - 1) : []
      return { data: { code: `${code}000000`, name }, child }
    })
}

/** The regions in the vendor's format: each region's code with the codes and names of its children. */
function districts() {
  const file: Record<string, Record<string, string>> = { 100000: provinces }
  for (const [list, parentOf] of [
    [cities, (code: string) => `${code.slice(0, 2)}0000`],
    [counties, (code: string) => `${code.slice(0, 4)}00`],
  ] as const)
    for (const [code, name] of Object.entries(list)) (file[parentOf(code)] ??= {})[code] = name
  return file
}

export default [
  app.post<Region[], { code: string; level: number | string }>('/position/getDictAreaTree', ({ params }) => {
    const parent = params.code.replace(/(00)+$/, '')
    const [list, ...below] = [provinces, cities, counties].slice(parent.length / 2)
    return list ? regions(list, parent, below, Number(params.level)) : []
  }),
  features.post<{ code: string; name: string }[]>('/sys/position/getDictAreaTreeNew', () =>
    Object.entries(provinces).map(([code, name]) => ({ code: `${code}000000`, name })),
  ),
  web.get('vendor/static/districts.json', () => Response.json(districts())),
]
