import { useStore } from '@/store'
import type { City, PhoneLocation } from '@/store'
import { $http } from '../requests/http'
import { listOf, textOf } from '../requests/oddAnswers'
import { useRequest } from '../requests/useRequest'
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
  /** The index in the list of the requested area, or of the one that the visitor is in. */
  currentIndex?: number
  /** The visitor is inside that area. */
  locateOn?: boolean
}

/** Loads the destination's areas. `cityCode` selects the current one. */
export const fetchAreas = (query: { cityCode?: string; longitude?: number; latitude?: number } = {}) =>
  $http.load<AreasWithWeather>(
    '/areaInfo/queryForPageWithWeather',
    { status: 1, ...query },
    { custom: { hideToast: true } },
  )

/** Loads the postal address of a position, as one string. */
export const fetchAddress = ({ longitude, latitude }: Partial<PhoneLocation>): Promise<string> =>
  $http
    .load<{ formatted_address?: string | [] }>('/amap/queryReGeo', { location: `${longitude},${latitude}` })
    // The map service returns an empty list for an unknown address.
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

/** Whether the area's temperatures are known. 0 is a temperature. */
export const hasWeather = ({ tmpMin, tmpMax }: Partial<City>): boolean =>
  [tmpMin, tmpMax].every((degrees) => textOf(degrees) !== '')

/** Converts the areas for the picker. `boundaryStatus` marks the one that the visitor is in. */
export const citiesOf = ({ areaWeatherVoList, currentIndex, locateOn }: AreasWithWeather): City[] =>
  listOf(areaWeatherVoList).map((area, index) => {
    const city = cityFromArea(area)
    return { ...city, value: city.id, boundaryStatus: locateOn && index === currentIndex ? 1 : 0 }
  })

/** The area that the back end proposes, or else the first that has a code: requests need the code. */
export const proposedOf = (cities: readonly City[], { currentIndex }: AreasWithWeather): City | undefined =>
  [cities[currentIndex ?? 0], ...cities].find((city) => city?.areaCode)

const { load } = useRequest(async () => {
  const { areaWeatherVoList } = await fetchAreas()
  useStore().setCityList(listOf(areaWeatherVoList).map(cityFromArea))
})

/** Loads the store's city list. If that fails, the list stays as it was, and what the network has lost is retried. */
export const $getCitys = async (): Promise<void> => void (await load())
