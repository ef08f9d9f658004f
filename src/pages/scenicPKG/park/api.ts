import { settings } from '@/settings'
import type { CarPark } from '@/store'
import { $http } from '@/utils/requests/http'
import { addOnce, recoverIfLost } from '@/utils/requests/lostAnswers'
import { listOf, recordOf } from '@/utils/requests/oddAnswers'
import type { ListResponse } from '@/utils/requests/oddAnswers'
import type { ParkingFee } from './parkingFee'

declare module '@/kit/events' {
  interface AppEvents {
    /** A plate was saved. */
    getCarList: []
    /** The visitor may have chosen another plate. */
    getSelectCarDetail: []
  }
}

export interface Plate {
  id: string
  plate: string
  /** 1 if the visitor has chosen this plate. */
  selected: 0 | 1
}

/** A scenic area that has car parks. */
export interface ParkingArea {
  scenicId: string
  scenicName: string
  latitude: number | null
  longitude: number | null
}

export interface FeeQuery {
  areaId?: string
  /** The car park's `outNum`. */
  parkNumber: string
  plate: string
}

export interface ParkingOrder {
  orderId: string
  /** The order of the pay service. */
  payContent: { orderId: string }
}

export interface NearbyQuery {
  latitude?: number
  longitude?: number
  scenicId?: string
  pageSize?: number
}

const ask = <T>(path: string, body: object = {}) => $http.ask<T>(`${settings.TQV_API}${path}`, body)

const askOne = async <T extends object>(path: string, body?: object) => recordOf(await ask<T>(path, body))

/* ---------- plates ---------- */

export const fetchPlates = async () => listOf(await ask<ListResponse<Plate>>('/userPlate/queryMyPlates'))

export const fetchChosenPlate = () => askOne<Plate>('/userPlate/selected')

export const choosePlate = (id: string) => ask('/userPlate/select', { id })

const find = async (is: (plate: Plate) => boolean) => (await fetchPlates()).some(is) || undefined

/** Adds a plate, or changes the one with this id. `selected` is "1" for the first one. */
export const savePlate = ({ id, plate, selected = '' }: { id?: string; plate: string; selected?: string }) =>
  id
    ? recoverIfLost(
        () => ask('/userPlate/update', { id, plate }).then(() => true),
        () => find((one) => `${one.id}` === id && one.plate === plate),
      )
    : addOnce(
        `plate/${plate}`,
        () => ask('/userPlate/create', { plate, selected }).then(() => true),
        () => find((one) => one.plate === plate),
      )

export const deletePlate = (id: string) =>
  recoverIfLost(
    () => ask('/userPlate/delete', { id }).then(() => true),
    async () => !(await find((one) => `${one.id}` === `${id}`)) || undefined,
  )

/* ---------- car parks ---------- */

export const fetchParkingAreas = async () =>
  listOf(await ask<ListResponse<ParkingArea>>('/parking-lot/queryBelongScenicList'))

export const fetchNearbyLots = async (query: NearbyQuery) =>
  listOf(await ask<ListResponse<CarPark>>('/parking-lot/nearbyPark', { pageSize: 99, ...query }))

/** Loads the car park that the car is in. */
export const fetchLotOfCar = (query: { areaId: string; plateNumber: string }) =>
  askOne<CarPark>('/parking-lot/queryUserCurrentPlateLotArea', query)

/* ---------- fees ---------- */

/** `null` if the car isn't in the car park. */
export const fetchFee = (query: FeeQuery) => askOne<ParkingFee>('/parkade/calculate-fee/getPayFee', query)

export const orderFee = (order: { orderId: string; plate: string; parkNumber: string }) =>
  $http.load<ParkingOrder>(`${settings.TQV_API}/parkade/order/payForOrder`, order)
