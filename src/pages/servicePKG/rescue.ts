import { pointOf } from '@/kit/location'
import type { Point } from '@/kit/location'
import { $http } from '@/utils/requests/http'
import { listOf, textOf } from '@/utils/requests/oddAnswers'

export type RescueKind = 'healthcare' | 'security'
export const rescueKinds = { healthcare: '医院', security: '派出所' }

/** A place as the map service returns it. Unknown fields may be empty lists. */
export interface FoundPlace {
  name: string
  address?: string | []
  /** The district. */
  adname?: string | []
  /** In metres. */
  distance?: number | string
  /** Longitude first: "109.19,27.72". */
  location: string
}

/** A place that the rescue page passes to the map. */
export interface RescuePlace {
  longitude: string
  latitude: string
  mTitle: string
  address: string
}

export interface RescueMarker extends RescuePlace {
  distance?: number | string
}

/** Loads the hospitals or police stations around a position, the nearest first. */
export async function fetchPlacesAround(kind: RescueKind, { longitude, latitude }: Point): Promise<FoundPlace[]> {
  const response = await $http.ask<FoundPlace[]>('/amap/searchPoiToAround', {
    keywords: rescueKinds[kind],
    location: `${longitude},${latitude}`,
    sortRule: 'distance',
    offset: 20,
  })
  return listOf(response).filter((place) => pointOf(partsOfLocation(place)))
}

function partsOfLocation({ location }: FoundPlace) {
  const [longitude = '', latitude = ''] = textOf(location).split(',')
  return { longitude, latitude }
}

export const rescuePlaceOf = (found: FoundPlace): RescuePlace => ({
  ...partsOfLocation(found),
  mTitle: found.name,
  address: textOf(found.address),
})

export const markerOf = (found: FoundPlace): RescueMarker => ({
  ...rescuePlaceOf(found),
  address: textOf(found.adname) + textOf(found.address) || found.name,
  distance: found.distance,
})

/** Reads a record from JSON in the page's query. `undefined` if it is malformed, as anybody can write a link. */
export function readJson<T>(text = ''): Partial<T> | undefined {
  try {
    return (JSON.parse(text) as Partial<T> | null) ?? undefined
  } catch {
    return undefined
  }
}
