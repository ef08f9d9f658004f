import type { PlaceRecord } from '@/utils/places/placeServices'
import { aroundCentre, includes, look, type Near, type Page, type PlaceQuery } from './places'
import { app, page, refuse } from './server'
import {
  countryTours,
  entertainments,
  shoppingPlaces,
  trafficServices,
  travelAgencies,
  type CountryTour,
  type Venue,
} from './world'

/** The places that only maps list, and the complete records of villages. */

interface VenueQuery extends PlaceQuery {
  name?: string
  type?: string
}

const venues = (path: string, places: readonly Venue[], more: (venue: Venue) => PlaceRecord) =>
  app.post<{ records: PlaceRecord[]; total: number }, VenueQuery>(path, ({ params }) => {
    const { name, type } = params
    // "060100" includes all kinds of shops, from "060101" on.
    const found = places.filter(
      (one) => includes(one.name, name) && one.typeCode.startsWith(type?.replace(/^(\d{4})00$/, '$1') ?? ''),
    )
    const records = aroundCentre(look(found, params), params).map((venue): PlaceRecord => {
      const { id, typeCode, typeName, areaName, address, latitude, longitude, distance } = venue as Near<Venue>
      const common = {
        id,
        name: venue.name,
        type: typeCode,
        typeName,
        areaName,
        address,
        latitude,
        longitude,
        distance,
      }
      return { ...common, ...more(venue) }
    })
    return page(records, params)
  })

const asShop = ({ opens, closes, phone, pictures }: Venue): PlaceRecord => ({
  businessTime: `${opens}-${closes}`,
  telephone: phone,
  coverPath: pictures[0],
  detailPath: pictures,
})

export default [
  venues('/shopping/pageList', shoppingPlaces, asShop),
  venues('/entertainment/pageList', entertainments, asShop),
  venues('/travelAgency/queryAppPage', travelAgencies, ({ opens, closes, pictures }) => ({
    startTime: opens,
    endTime: closes,
    indexImg: pictures[0],
  })),
  venues('/traffic/queryAppPage', trafficServices, ({ opens, closes, pictures }) => ({
    businessStartTime: opens,
    businessEndTime: closes,
    indexImage: pictures[0],
    image: pictures,
  })),

  app.post<Page<CountryTour>, PlaceQuery & { countryName?: string }>('/country/queryForPage', ({ params }) => {
    const found = countryTours.filter(({ countryName, status }) => status && includes(countryName, params.countryName))
    return page(aroundCentre(look(found, params), params), params)
  }),
  app.post<Near<CountryTour>, PlaceQuery & { id: string }>(
    '/country/queryForDetail',
    ({ params }) => look(countryTours, params).find(({ id }) => id === `${params.id}`) ?? refuse('乡村游不存在'),
  ),
]
