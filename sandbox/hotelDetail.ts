import type {
  GoodsGroup,
  HotelAddOn,
  HotelAlbum,
  HotelGoods,
  MeetingRoomRecord,
  NearFood,
  NearHotel,
  NearScenic,
} from '@/pages/hotelPKG/hotelDetail/api'
import { guidesFor } from './guides'
import { roomExtra } from './rooms/records'
import { roomsOf } from './rooms/catalogue'
import { address, app, features, picture, refuse, vendor, VendorResponse, type Visitor } from './server'
import { distance, findHotel, goods, hotels, pageLink, restaurants, scenicAreas, type Hotel } from './world'

/** The content of a hotel's page besides its rooms. 2001 has everything, 2005 nothing but its rooms. */

const theHotel = (key: string) => findHotel(key) ?? refuse('酒店不存在')

function addOn(hotel: Hotel): HotelAddOn {
  // The operator has no record of this hotel.
  if (hotel.id === '2010') return {}
  if (hotel.id !== '2001') return { hotelId: hotel.id }
  const [coupons, cars] = ['/pages/couponPKG/coupon/main?id=7601', '/pages/shopPKG/tourBus/main'].map(pageLink)
  return {
    hotelId: hotel.id,
    vrUrl: address('panorama/index.html?picture=ridges&turns=1'),
    couponSourceType: coupons!.type,
    couponSourceId: coupons!.sourceId,
    couponTitle: '住店礼券',
    couponTitleSub: '最高减60元',
    sourceType: cars!.type,
    sourceId: cars!.sourceId,
  }
}

const goodsOf = (ids: string[]): HotelGoods[] =>
  goods
    .filter(({ id }) => ids.includes(id))
    .map(({ goodsId, name, logo, sold, price }) => ({ goodsId, goodsName: name, logo, sold, price }))

function goodsGroups({ id, code }: Hotel): GoodsGroup[] {
  const [dinner, tea, , cakes, pillow] = goods.map((one) => one.id)
  if (id === '2001')
    return [
      { name: '伴手礼', goods: goodsOf([cakes!, pillow!]) },
      { name: '会议', goods: [{ goodsId: code, goodsName: '会议室' }] },
      { name: '餐饮', goods: goodsOf([dinner!, tea!]) },
      { name: '待上架', goods: [] },
    ]
  return id === '2008' ? [{ name: '会议', goods: [{ goodsId: code, goodsName: '会议室' }] }] : []
}

const near = <T extends { latitude: number; longitude: number }>(hotel: Hotel, places: readonly T[], count: number) =>
  places
    .filter((one) => one !== (hotel as unknown))
    .sort((a, b) => distance(a, hotel) - distance(b, hotel))
    .slice(0, count)

function nearHotel(hotel: Hotel, guest?: Visitor): NearHotel {
  if (hotel.id === '2005') return {}
  const scenicList = near(hotel, [...scenicAreas], 3).map((area): NearScenic => ({
    scenicId: area.id,
    scenicName: area.name,
    detailPath: area.imageList,
    coverUrl: area.coverUrl,
    scenicLevel: area.scenicLevel,
    closed: area.closed,
    address: area.detailArea,
    openingTime: area.openStartTime,
    endingTime: area.openEndTime,
    latitude: area.latitude,
    longitude: area.longitude,
  }))
  const [neighbour] = near(hotel, [...hotels], 1)
  const foodList: NearFood[] = [
    ...near(hotel, [...restaurants], 3).map(({ storeId, storeName, coverPath, introduce }) => ({
      storeId,
      storeName,
      coverPath,
      briefing: introduce,
    })),
    // A hotel's restaurant opens the hotel's page.
    {
      marlixCode: neighbour!.code,
      storeId: neighbour!.id,
      storeName: `${neighbour!.name}·餐厅`,
      coverPath: picture(`food/${neighbour!.id}.jpg`),
      address: neighbour!.address,
    },
  ]
  const strategyList = guidesFor(guest, hotel.areaCode)
    .slice(0, 5)
    .map((guide) => ({ ...guide, placeName: hotel.areaName }))
  return { scenicList, foodList, strategyList }
}

const albums = (hotel: Hotel): HotelAlbum[] => [
  { typeDescript: '外观', mxHotelAlbumList: hotel.pictures.map((url) => ({ url })) },
  ...roomsOf(hotel).map((room) => ({
    typeDescript: room.name,
    mxHotelAlbumList: (roomExtra(hotel, room).pictures || '')
      .split(';')
      .filter(Boolean)
      .map((url) => ({ url })),
  })),
]

const meetingRooms: MeetingRoomRecord[] = [
  {
    descript: '云海厅',
    picture: picture('room/hall-1.jpg'),
    maximumCapacity: 260,
    area: 320,
    height: 5.2,
    floor: '2层',
    hasWindow: 'T',
    hasClumn: 'F',
  },
  {
    descript: '听松会议室',
    picture: picture('room/hall-2.jpg'),
    maximumCapacity: 24,
    area: 56,
    height: 3,
    floor: '3层',
    hasWindow: 'F',
    hasClumn: 'T',
  },
]

export default [
  features.post<HotelAddOn, { hotelCode: string }>('/marlixHotel/queryForDetail', ({ params }) =>
    addOn(theHotel(params.hotelCode)),
  ),
  app.post<{ hotelId: string }, { marlixCode: string }>('/hotel/queryForDetailByHotelCode', ({ params }) => ({
    hotelId: theHotel(params.marlixCode).id,
  })),
  features.post<NearHotel, { dataId: string }>('/dataRelation/queryHotelRecommend', ({ params, guest }) =>
    nearHotel(theHotel(params.dataId), guest),
  ),
  vendor.get<GoodsGroup[], { code: string }>(
    '/shopapi/aggregateTypeGoods/listAllGoodsDetailByParentCode',
    ({ params }) => goodsGroups(theHotel(params.code)),
  ),
  vendor.post<{ resultInfo: HotelAlbum[] }, { hotelCode: string }>('/api/hotel/hotelAlbum.json', ({ params }) => ({
    resultInfo: albums(theHotel(params.hotelCode)),
  })),
  vendor.post('/api/meeting/getMeetingList', () => new VendorResponse({ resultCode: 0, resultInfo: meetingRooms })),
]
