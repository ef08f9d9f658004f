import { picture } from '../server/addresses'
import type { Subject } from '../pictures/scenery'
import { fixed } from './fixed'
import { distance, type Place } from './places'

/** The destination is the made-up prefecture 霁川市; its districts and counties are the areas of the app. */
export const destination = { name: '霁川', fullName: '霁川市', areaCode: '529900000000' }

export interface Area extends Place {
  id: string
  areaCode: string
  /** The short name that the app shows. Addresses add "区" or "县". */
  name: string
  fullName: string
  /** The town that is the seat of the area. */
  town: string
  coverUrl: string
  areaType: string
  tags: string
  weather: { condCode: string; tmpMax: string; tmpMin: string }
}

const area = (
  number: number,
  [name, kind, town]: [string, string, string],
  [latitude, longitude]: [number, number],
  tags: string,
  view: Subject,
  [condCode, tmpMin, tmpMax]: [string, string, string],
): Area => ({
  id: `${number}`,
  areaCode: `5299${`${number}`.padStart(2, '0')}000000`,
  name,
  fullName: name + kind,
  town,
  latitude,
  longitude,
  coverUrl: picture(`area/${number}-${view}.jpg`),
  areaType: kind === '区' ? '1' : '2',
  tags,
  weather: { condCode, tmpMax, tmpMin },
})

export const areas = fixed([
  area(1, ['霁城', '区', '府前街道'], [27.7214, 109.1886], '古城,江岸夜色', 'town', ['101', '14', '22']),
  area(2, ['云隐', '县', '雾屏镇'], [27.9126, 108.7042], '云海,奇峰', 'pillars', ['104', '8', '16']),
  area(3, ['鹿溪', '县', '鸣涧镇'], [27.5318, 108.8461], '峡谷,漂流', 'karst', ['305', '12', '19']),
  area(4, ['松泉', '县', '暖水镇'], [27.9874, 109.2218], '温泉,老街', 'bridge', ['101', '13', '21']),
  area(5, ['青崖', '县', '石门镇'], [28.1655, 109.1972], '溶洞,天坑', 'ridges', ['100', '13', '23']),
  area(6, ['禾岭', '县', '稻香镇'], [27.6883, 108.9127], '梯田,苗年', 'terraces', ['101', '11', '20']),
  area(7, ['篁坪', '县', '听竹镇'], [28.0268, 108.4134], '竹海,茶山', 'bamboo', ['501', '10', '18']),
  area(8, ['月汀', '区', '汀洲街道'], [27.3992, 109.0526], '湖湾,骑行', 'lake', ['100', '15', '23']),
])

/** Finds an area by its area code, its id or its name. */
export const findArea = (key: string) =>
  areas.find(({ areaCode, id, name }) => key === areaCode || key === id || key === name)

export function nearestArea(place: Place): Area {
  return areas.reduce((best, one) => (distance(one, place) < distance(best, place) ? one : best))
}

/** The area that a place is in, or `undefined` outside the destination. */
export function areaOf(place: Place): Area | undefined {
  const nearest = nearestArea(place)
  return distance(nearest, place) < 30_000 ? nearest : undefined
}
