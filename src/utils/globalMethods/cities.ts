import { useStore } from '@/store'
import type { City, PhoneLocation } from '@/store'
import { $http } from '../http'
import { listOf, textOf } from '../oddAnswers'
import { $imgBaseUrl } from './pictures'

type Area = Pick<City, 'areaCode' | 'name' | 'id' | 'latitude' | 'longitude' | 'coverUrl' | 'areaType' | 'tags'>

/** An area of the destination with today's weather. */
export interface AreaWeather {
  condCode: string
  tmpMax: string
  tmpMin: string
  areaInfoEntity?: Area
}

export interface AreasWithWeather {
  areaWeatherVoList: AreaWeather[]
  /** The place in the list of the area that was asked for, or in which the visitor is. */
  currentIndex?: number
  /** The visitor is inside that area. */
  locateOn?: boolean
}

/** The destination's areas. `cityCode` marks one of them as the current one. */
export const fetchAreas = (query: { cityCode?: string; longitude?: number; latitude?: number } = {}) =>
  $http.load<AreasWithWeather>(
    '/areaInfo/queryForPageWithWeather',
    { status: 1, ...query },
    { custom: { hideToast: true } },
  )

/** The address of a position, as one text. */
export const fetchAddress = ({ longitude, latitude }: Partial<PhoneLocation>): Promise<string> =>
  $http
    .load<{ formatted_address?: string | [] }>('/amap/queryReGeo', { location: `${longitude},${latitude}` })
    // What the map service doesn't know is an empty list.
    .then((place) => textOf(place.formatted_address))

export function cityFromArea({ condCode, tmpMax, tmpMin, areaInfoEntity }: AreaWeather): City {
  const { areaCode, name, id, latitude, longitude, coverUrl, areaType, tags } = areaInfoEntity ?? ({} as Area)
  return {
    weatherIcon: `${$imgBaseUrl}/weather/${condCode}.png`,
    weatherWhiteIcon: `${$imgBaseUrl}/weather-white/${condCode}.png`,
    tmpMax,
    tmpMin,
    areaCode,
    name,
    id,
    latitude,
    longitude,
    coverUrl,
    areaType,
    tags,
    text: name,
    value: areaCode,
  }
}

/** Its temperatures are known; 0 is one. */
export const hasWeather = ({ tmpMin, tmpMax }: Partial<City>): boolean =>
  [tmpMin, tmpMax].every((degrees) => textOf(degrees) !== '')

/** The areas as the picker offers them. They know whether the visitor is inside. */
export const citiesOf = ({ areaWeatherVoList, currentIndex, locateOn }: AreasWithWeather): City[] =>
  listOf(areaWeatherVoList).map((area, index) => {
    const city = cityFromArea(area)
    return { ...city, value: city.id, boundaryStatus: locateOn && index === currentIndex ? 1 : 0 }
  })

/** The area that the back end proposes, or else the first that has a code: without one there is nothing to ask for. */
export const proposedOf = (cities: readonly City[], { currentIndex }: AreasWithWeather): City | undefined =>
  [cities[currentIndex ?? 0], ...cities].find((city) => city?.areaCode)

/** Fills the store's city list. A failure leaves it as it was. */
export async function $getCitys(): Promise<void> {
  const areas = await fetchAreas().catch(() => undefined)
  if (areas) useStore().setCityList(listOf(areas.areaWeatherVoList).map(cityFromArea))
}
