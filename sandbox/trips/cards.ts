/*
 * Turns a stored card, which is just a type and an id, into the full card that the app shows.
 * `describe` picks a lookup from `kinds` by the type and gets the facts about the place. Then
 * `ordersFor` goes through the visitor's vendor orders for those that match the place and the
 * date, and `recommend` adds nearby places and guides to the cards of scenic areas on request.
 * Cards are put together anew for each call.
 */
import type { Recommendation, StoredCard, TripCard, TripOrder } from '@/pages/playToolsPKG/schedule/api'
import { deliveryTypes, mxOrderStates } from '@/utils/marlix/codes'
import { guidesFor } from '../guides'
import { findRoomOrder } from '../rooms/orders'
import { address, type Visitor } from '../server'
import { findOrder } from '../tickets/orders'
import { vendorOrders } from '../vendorOrders/kinds'
import {
  countryTours,
  distance,
  entertainments,
  findHotel,
  findScenicArea,
  goods,
  hotels,
  restaurants,
  shoppingPlaces,
  trafficServices,
  travelAgencies,
  type Hotel,
  type Place,
  type Venue,
} from '../world'

/** The cards of the trip assistant: the facts about a place, the visitor's bookings there, and recommendations. */

type Facts = Omit<TripCard, keyof StoredCard> & Place & { name: string }

/**
 * Serves card types 0 and 7, which differ only in `extraData`: a vendor's hotel gets its code,
 * level and panorama, any other just its opening times. An unknown hotel passes through as
 * `undefined`, as unknown places do in the other lookups.
 */
const hotelFacts = (hotel: Hotel | undefined, isVendors: boolean): Facts | undefined =>
  hotel && {
    name: hotel.name,
    firstImage: hotel.coverUrl,
    address: hotel.address,
    phone: hotel.phone,
    latitude: hotel.latitude,
    longitude: hotel.longitude,
    price: hotel.price,
    extraData: JSON.stringify(
      isVendors
        ? {
            mxHotelCode: hotel.code,
            mxHotelLevel: hotel.starName,
            arUrl: address('panorama/index.html?picture=ridges&turns=1'),
          }
        : { opentimes: '全天' },
    ),
  }

/**
 * The vendor's code and name are added only for areas that have a code, because spreading a
 * missing one adds no keys. The first two goods that are marked `delivered` and in stock come
 * along, whichever area it is.
 */
function scenicFacts(id: string): Facts | undefined {
  const area = findScenicArea(id)
  return (
    area && {
      name: area.name,
      firstImage: area.coverUrl,
      address: area.detailArea,
      phone: area.telephone,
      latitude: area.latitude,
      longitude: area.longitude,
      tagName: area.levelDesc,
      extraData: JSON.stringify({
        opentimes: `${area.openStartTime}-${area.openEndTime}`,
        ...(area.marlixScenicCode && {
          marlixScenicCode: area.marlixScenicCode,
          marlixScenicName: area.marlixScenicInfo.descript,
        }),
      }),
      creativeGoods: goods
        .filter(({ delivered, stock }) => delivered && stock)
        .slice(0, 2)
        .map(({ goodsId, logo, name, intro }) => ({ goodsId, logo, name, secondTitle: intro })),
    }
  )
}

/** Restaurants in a hotel, with its code. The code is also their `introduction`, where others have a text. */
const inHotel: Record<string, string> = { '7005': 'VH2001' }

/**
 * Restaurant 7005 gets the code VH2001 both as `introduction` and as `mxHotelCode`; the others
 * have no `mxHotelCode` at all. `ordersFor` uses the same table to match shop vouchers to the
 * restaurant.
 */
function foodFacts(id: string): Facts | undefined {
  const found = restaurants.find(({ storeId }) => storeId === id)
  const hotelCode = inHotel[id]
  return (
    found && {
      name: found.storeName,
      firstImage: found.coverPath,
      address: found.address,
      phone: found.telephone,
      latitude: found.latitude,
      longitude: found.longitude,
      price: found.perCapitaPrice,
      tagName: found.typeName,
      introduction: hotelCode ?? '',
      extraData: JSON.stringify({ opentimes: found.businessTime, ...(hotelCode && { mxHotelCode: hotelCode }) }),
    }
  )
}

function villageFacts(id: string): Facts | undefined {
  const found = countryTours.find((one) => one.id === id)
  return (
    found && {
      name: found.countryName,
      firstImage: found.avatar,
      address: found.countryPlacePlus,
      latitude: found.latitude,
      longitude: found.longitude,
    }
  )
}

/**
 * Takes the list first and returns a lookup by id, so that `kinds` can use it for four types. A
 * fixed `extraData` replaces the opening hours and also leaves the picture empty.
 */
const venueFacts =
  (venues: readonly Venue[], extraData?: string) =>
  (id: string): Facts | undefined => {
    const found = venues.find((one) => one.id === id)
    return (
      found && {
        name: found.name,
        address: found.address,
        phone: found.phone,
        tagName: found.typeName,
        latitude: found.latitude,
        longitude: found.longitude,
        // Some have no picture of their own.
        firstImage: extraData ? '' : found.pictures[0],
        extraData: extraData ?? JSON.stringify({ opentimes: `${found.opens}-${found.closes}` }),
      }
    )
  }

/**
 * The keys are the values of `cardDataType`. A type without an entry is treated by `describe` like
 * a place that can't be found.
 */
const kinds: Record<number, (id: string) => Facts | undefined> = {
  0: (id) => hotelFacts(findHotel(id), false),
  1: scenicFacts,
  2: villageFacts,
  3: venueFacts(entertainments),
  4: venueFacts(shoppingPlaces),
  // `extraData` should be JSON, but isn't.
  5: venueFacts(trafficServices, '每半小时一班'),
  6: venueFacts(travelAgencies),
  7: (id) => hotelFacts(findHotel(id), true),
  8: foodFacts,
}

/* ---------- bookings ---------- */

const { CLOSED, REFUNDED, CANCELLED, EXPIRED } = mxOrderStates
/** The states of orders that were closed, refunded, cancelled or never used. */
const over: readonly number[] = [CLOSED, REFUNDED, CANCELLED, EXPIRED]

/**
 * Each order yields one entry or an empty list, which `flatMap` drops. Types are compared with
 * `===`, so the card must hold a number, as `short` in `trips.ts` stores it.
 */
function ordersFor({ cardDataType, cardDataId }: StoredCard, date: string, visitor: Visitor): TripOrder[] {
  // A hotel's card gives the hotel's own code, and a restaurant's card the code of the hotel it is
  // in.
  const hotelCode = findHotel(`${cardDataId}`)?.code ?? inHotel[cardDataId]
  return vendorOrders(visitor).flatMap(({ summary }): TripOrder[] => {
    const { channel, orderNo: orderId, orderStatus, title: productName, hotelCode: soldBy } = summary
    if (over.includes(Number(orderStatus))) return []
    if (channel === 'ticket' && cardDataType === 1) {
      const { record, sales } = findOrder(orderId, visitor)
      // The first sale decides the area for the whole order, while the quantity below adds up all
      // sales: lines of 2 and 1 give 3.
      if (sales[0]!.ticket.scenicId !== cardDataId || record.occDate !== date) return []
      const quantity = sales.reduce((sum, { line }) => sum + line.quantity, 0)
      return [{ orderId, orderType: 1, orderStatus, productName: sales[0]!.line.goodsName, quantity }]
    }
    if (channel === 'room' && cardDataType === 7 && soldBy === hotelCode) {
      const { arr, dep, rmnum, roomDescript } = findRoomOrder(orderId, visitor).record
      const [from, to] = [arr.slice(0, 10), dep.slice(0, 10)]
      // Counts nights, so the day of departure is excluded: a stay from the 1st to the 3rd shows
      // on the 1st and the 2nd. Comparing as text needs zero-padded dates with the year first.
      if (date < from || date >= to) return []
      const otherData = `${from} 入住，${to} 离店`
      return [
        {
          orderId,
          orderType: 2,
          orderStatus,
          productName: roomDescript,
          quantity: rmnum,
          otherData,
          merchantId: soldBy,
        },
      ]
    }
    // Vouchers of the hotel's shop are used in its restaurant.
    if (
      channel === 'shop' &&
      cardDataType === 8 &&
      soldBy === hotelCode &&
      summary.deliveryType !== deliveryTypes.POST
    ) {
      // The id is the summary's `orderId`, not the `orderNo` used for tickets and rooms. No date
      // is compared, so the order shows on each day that has the restaurant's card.
      return [{ orderId: summary.orderId!, orderType: 3, orderStatus, productName, quantity: 1 }]
    }
    return []
  })
}

/* ---------- recommendations ---------- */

const nearest = <T extends Place>(places: readonly T[], to: Place) =>
  [...places].sort((a, b) => distance(a, to) - distance(b, to))[0]!

/**
 * `nearest` sorts a copy, as the lists are shared, and expects at least one place in each. Types
 * 8, 7 and 3 match the keys of `kinds`; 9 marks a guide and has no lookup there.
 */
function recommend(place: Place, visitor: Visitor): Recommendation[] {
  const food = nearest(restaurants, place)
  const hotel = nearest(hotels, place)
  const play = nearest(entertainments, place)
  return [
    { relationType: 8, relationId: food.storeId, relationName: food.storeName },
    { relationType: 7, relationId: hotel.id, relationName: hotel.name, marlixCode: hotel.code },
    { relationType: 3, relationId: play.id, relationName: play.name },
    ...guidesFor(visitor)
      .slice(0, 3)
      .map(({ id, name }) => ({ relationType: 9, relationId: id, relationName: name ?? '' })),
  ]
}

/** The card of a place on a date, with recommendations if they are requested. */
export function describe(card: StoredCard, date: string, visitor: Visitor, recommends: boolean): TripCard {
  const facts = kinds[Number(card.cardDataType)]?.(`${card.cardDataId}`)
  // A place that no longer exists only has what is stored with the visitor's card.
  if (!facts) return card
  const orderList = ordersFor(card, date, visitor)
  // Without orders, the length of 0 is spread and adds no `orderList`. The facts don't replace the
  // card's type or id, since `Facts` leaves these out.
  return {
    ...card,
    ...facts,
    ...(orderList.length && { orderList }),
    ...(recommends && card.cardDataType === 1 && { relationTypeDTOS: recommend(facts, visitor) }),
  }
}
