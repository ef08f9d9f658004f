/*
 * Answers the detail requests for single places. Each handler looks a place up by its id, reshapes
 * it into the field names of its kind, and passes the result to one shared step that adds the
 * distance from the visitor or refuses when nothing was found. Handlers can therefore hand over a
 * failed lookup as undefined without checking it themselves.
 */
import type { PlaceRecord } from '@/pages/indexPKG/places'
import { hotelRecord } from './places'
import { app, refuse } from './server'
import {
  entertainments,
  findHotel,
  placeOf,
  restaurants,
  shoppingPlaces,
  trafficServices,
  travelAgencies,
  withDistance,
  type Place,
  type Venue,
} from './world'

/** The complete records of the destination's places, with the fields that the service of each kind has. */

interface PlaceQuery {
  currentLatitude?: number | ''
  currentLongitude?: number | ''
}

/**
 * The position from Place has to stay on the record, since the distance is worked out from it.
 */
type Located = PlaceRecord & Place

function show(record: Located | undefined, { currentLatitude, currentLongitude }: PlaceQuery): PlaceRecord {
  // The position may arrive as empty strings, which the query type allows besides numbers.
  const from = placeOf({ latitude: currentLatitude, longitude: currentLongitude })
  // The distance helper works on lists, so the record goes in as a list of one and comes out as
  // its first item.
  return record ? withDistance([record], from)[0]! : refuse('没有找到这个地方')
}

const html = (intro: string, pictures: string[]) =>
  `<p>${intro}</p>${pictures.map((picture) => `<p><img src="${picture}"></p>`).join('')}`

/** The restaurants that have a store in the operator's shop. */
const storesOf: Record<string, string> = { '7001': '901', '7005': '902', '7008': '903' }

/** The first has a text, the others only pictures. 7004 has only a cover, and 7099 has closed for good. */
function restaurant(id: string): Located | undefined {
  // Tested before the lookup, so this record is returned whatever the list holds. Fields not
  // overridden here come from the first restaurant.
  if (id === '7099') return { ...restaurants[0]!, storeName: '老码头鱼庄', status: 0 }
  const found = restaurants.find(({ storeId }) => storeId === id)
  return (
    found && {
      ...found,
      detailPath: id === '7004' ? [] : found.detailPath,
      content: id === '7001' ? html(found.introduce, found.detailPath) : '',
      subMchId: storesOf[id],
      status: 1,
    }
  )
}

/**
 * A venue with a subMchId gets empty content, the others their intro as a paragraph.
 */
const fields = ({ id, name, areaName, address, latitude, longitude, intro, subMchId }: Venue) => ({
  id,
  name,
  areaName,
  address,
  latitude,
  longitude,
  subMchId,
  status: 1,
  content: subMchId ? '' : `<p>${intro}</p>`,
})

const venue = (path: string, venues: readonly Venue[], more: (venue: Venue) => PlaceRecord) =>
  app.post<PlaceRecord, PlaceQuery & { id: string }>(path, ({ params }) => {
    // The id is turned into a string first, so a numeric 12 in the request still matches '12'.
    const found = venues.find(({ id }) => id === `${params.id}`)
    // The common fields are spread last and win over any of the same name from the callback.
    return show(found && { ...more(found), ...fields(found) }, params)
  })

/**
 * Opening at 09:00 and closing at 21:00 gives '09:00-21:00', whereas traffic services and travel
 * agencies keep the two times in separate fields.
 */
const asShop = ({ phone, opens, closes, pictures }: Venue): PlaceRecord => ({
  telephone: phone,
  businessTime: `${opens}-${closes}`,
  detailPath: pictures,
})

export default [
  app.post<PlaceRecord, PlaceQuery & { hotelId: string }>('/hotel/queryForDetail', ({ params }) => {
    const hotel = findHotel(`${params.hotelId}`)
    // The overrides must follow the spread, or the hotel's own areaName would replace the empty
    // one.
    return show(
      hotel && { ...hotelRecord(hotel), areaName: '', businessTime: '全天', content: `<p>${hotel.intro}</p>` },
      params,
    )
  }),
  app.post<PlaceRecord, PlaceQuery & { storeId: string }>('/foodmap/queryForDetail', ({ params }) =>
    show(restaurant(`${params.storeId}`), params),
  ),
  venue('/entertainment/queryForDetail', entertainments, asShop),
  venue('/shopping/queryForDetail', shoppingPlaces, asShop),
  venue('/traffic/queryForDetail', trafficServices, ({ phone, opens, closes, pictures }) => ({
    phone,
    businessStartTime: opens,
    businessEndTime: closes,
    image: pictures,
  })),
  venue('/travelAgency/queryForDetail', travelAgencies, ({ phone, opens, closes, pictures }) => ({
    phone,
    startTime: opens,
    endTime: closes,
    detailImgs: pictures,
  })),
]
