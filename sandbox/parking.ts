import type { ParkingArea, Plate, NearbyQuery } from '@/pages/scenicPKG/park/api'
import type { CarPark } from '@/store'
import { features, refuse, state, type Visitor } from './server'
import { carParks, distance, findScenicArea, placeOf } from './world'
import { parkedCars } from './parkingFees'

/** Car parks, and the number plates of the visitors. */

interface OwnedPlate extends Plate {
  visitorId: string
}

/** The first car hasn't paid, nor has the second one, which is in another car park. The third has just paid. */
const plates = state<OwnedPlate[]>('plates', () =>
  ['贵D58K26', '贵DF06688', '贵A7Q310'].map((plate, index) => ({
    id: `${index + 1}`,
    plate,
    selected: index ? 0 : 1,
    visitorId: '1001',
  })),
)

const platesOf = (visitor?: Visitor) => plates.value.filter(({ visitorId }) => visitorId === visitor?.id)
const ownPlate = (visitor: Visitor, id: unknown) =>
  platesOf(visitor).find((plate) => plate.id === `${id}`) ?? refuse('车牌不存在')
const chosenPlate = (visitor?: Visitor) => platesOf(visitor).find(({ selected }) => selected)

function choose(visitor: Visitor, id: string) {
  for (const plate of platesOf(visitor)) plate.selected = plate.id === id ? 1 : 0
}

function checkPlate(visitor: Visitor, text: string, id?: string) {
  if (!/^\p{Script=Han}[A-Z][\dA-Z]{4,5}[\dA-Z学挂警]$/u.test(text)) refuse('车牌号格式不正确')
  if (platesOf(visitor).some((one) => one.plate === text && one.id !== id)) refuse('该车牌已绑定')
}

const lotOf = (plate?: string) =>
  carParks.find(({ outNum }) => parkedCars.value.some((car) => car.plate === plate && car.parkNumber === outNum))

export default [
  features.post<Plate[]>('/userPlate/queryMyPlates', ({ visitor }) => platesOf(visitor)),
  features.post<Plate | null>('/userPlate/selected', ({ visitor }) => chosenPlate(visitor) ?? null),
  features.post<null, { id: string }>('/userPlate/select', ({ params, visitor }) => {
    choose(visitor, ownPlate(visitor, params.id).id)
    return null
  }),
  features.post<null, { id: string }>('/userPlate/delete', ({ params, visitor }) => {
    const gone = ownPlate(visitor, params.id)
    plates.value = plates.value.filter((plate) => plate !== gone)
    return null
  }),
  features.post<null, { plate: string; selected: string }>('/userPlate/create', ({ params, visitor }) => {
    checkPlate(visitor, params.plate)
    if (platesOf(visitor).length >= 5) refuse('最多可绑定5个车牌')
    const id = `${Date.now()}`
    plates.value.push({ id, plate: params.plate, selected: 0, visitorId: visitor.id })
    if (params.selected === '1') choose(visitor, id)
    return null
  }),
  features.post<null, { id: string; plate: string }>('/userPlate/update', ({ params, visitor }) => {
    const plate = ownPlate(visitor, params.id)
    checkPlate(visitor, params.plate, plate.id)
    plate.plate = params.plate
    return null
  }),

  /** The last area has no position. */
  features.post<ParkingArea[]>('/parking-lot/queryBelongScenicList', () =>
    [...new Set(carParks.map(({ scenicId }) => scenicId))].map((scenicId): ParkingArea => {
      const { name, latitude, longitude } = findScenicArea(scenicId)!
      const place = scenicId === '1008' ? { latitude: null, longitude: null } : { latitude, longitude }
      return { scenicId, scenicName: name, ...place }
    }),
  ),
  features.post<{ records: CarPark[] }, NearbyQuery>('/parking-lot/nearbyPark', ({ params, guest }) => {
    const from = placeOf(params)
    const here = lotOf(chosenPlate(guest)?.plate)
    const records = carParks
      .filter(({ scenicId }) => !params.scenicId || scenicId === params.scenicId)
      .map((lot): CarPark => {
        const place = placeOf(lot)
        return {
          ...lot,
          currentParting: lot === here ? 1 : 0,
          ...(from && place && { distance: distance(place, from) }),
        }
      })
    return { records: records.sort((a, b) => (a.distance ?? Infinity) - (b.distance ?? Infinity)) }
  }),
  features.post<CarPark | null, { plateNumber: string }>(
    '/parking-lot/queryUserCurrentPlateLotArea',
    ({ params }) => lotOf(params.plateNumber) ?? null,
  ),
]
