import type { ComboGroup, HotelRecord, HotelTag, RateProduct, RoomExtra, RoomRecord } from '@/pages/hotelPKG/records'
import { picture } from '../server'
import { daysAhead, type Hotel } from '../world'
import {
  nightPrice,
  nightsOf,
  productCodeOf,
  ratesOf,
  roomsLeft,
  roomsOf,
  type Offer,
  type RoomType,
} from './catalogue'

/** Hotels, rooms and rates in the vendor's format. */

const combos: ComboGroup[] = [
  {
    productType: 'TEA',
    comboList: [
      {
        shortName: '采茶',
        comboName: '茶园采茶体验',
        comboNum: 2,
        comboUnitName: '人',
        marketPrice: 98,
        dimensionalityName: '每次入住',
        reservationMobile: '0850-5562099',
        comboDescribe: '<p>每天9:00、15:00在大堂集合，由茶农带队，采下的茶叶可以带走。</p>',
      },
      {
        shortName: '下午茶',
        comboName: '双人山景下午茶',
        comboNum: 1,
        comboUnitName: '份',
        marketPrice: 168,
        dimensionalityName: '每间每晚',
        comboDescribe: '<p>14:00至17:00，露台吧。</p>',
      },
    ],
  },
]

const number = ({ id }: Hotel, { rmtype }: RoomType) => `${id}${['STD', 'VIEW', 'FAM', 'SUI'].indexOf(rmtype) + 1}`

export function roomPicture(hotel: Hotel, room: RoomType): string {
  return room.bare ? '' : picture(`room/${number(hotel, room)}.jpg`)
}

export function roomExtra(hotel: Hotel, room: RoomType): RoomExtra {
  const pictures = [1, 2, 3].map((view) => picture(`room/${number(hotel, room)}-${view}.jpg`))
  return {
    descript: room.name,
    rmtype: room.rmtype,
    logo: roomPicture(hotel, room),
    pictures: room.bare ? '' : pictures.join(';'),
    videoUrl: room.film ? picture('film/1.webm') : '',
    squareMeter: room.squareMeter,
    floor: room.floor,
    bedType: room.bedType,
    landscape: room.landscape,
    window: room.window,
    extraBed: room.extraBed,
    smoke: '禁烟',
    net: '免费WiFi和有线宽带',
    equipment: '空调、智能马桶、电热水壶、吹风机',
    detail: room.bare
      ? null
      : '<p><b>浴室</b>：独立淋浴、24小时热水、洗漱用品</p><p><b>客房</b>：遮光窗帘、书桌、保险箱、迷你吧</p>',
  }
}

function rateProduct(offer: Offer, nights: string[], left: number): RateProduct {
  const { hotel, rate } = offer
  return {
    productCode: productCodeOf(offer),
    name: rate.name,
    minSaleNum: left,
    hotelCode: hotel.code,
    bookAble: rate.stopped ? 'F' : 'T',
    hasCloseFlag: rate.closed ? 'T' : 'F',
    pbMinPriceWithPromotion: Math.max(...nights.map((date) => nightPrice(offer, date))),
    productType: rate.combo,
    pmsRateCode: `R${rate.code}`,
    payMethod: rate.payMethod,
    cancelCondition: rate.cancelCondition,
    cancelPrehour: rate.cancelPrehour,
    cancelRules: rate.cancelRules,
    reservationNotes: rate.combo && '<p>套餐内容请在入住期间使用，逾期不退。采茶遇雨改为室内制茶。</p>',
    productIntroduce: `<p>${rate.breakfasts ? `每间每晚含${rate.breakfasts}份自助早餐，7:00至10:00供应。` : '房价不含早餐，可到店另购，58元/位。'}</p>`,
    arrivalFrom: '14:00',
    arrivalTo: '18:00',
    leaveTime: '12:00',
    resrvNumMin: rate.perOrder?.[0],
    resrvNumMax: rate.perOrder?.[1] ?? 5,
  }
}

function roomRecord(hotel: Hotel, room: RoomType, nights: string[], isMember: boolean): RoomRecord {
  const left = roomsLeft(hotel, room, nights)
  const products = ratesOf(room)
    .filter(({ membersOnly }) => isMember || !membersOnly)
    .map((rate) => rateProduct({ hotel, room, rate }, nights, left))
  const open = products.filter(({ bookAble, hasCloseFlag }) => bookAble === 'T' && hasCloseFlag === 'F')
  return {
    roomDescript: room.name,
    isFull: `${!left}`,
    roomMinPrice: Math.min(...open.map(({ pbMinPriceWithPromotion }) => Number(pbMinPriceWithPromotion))),
    mxRoomExtra: roomExtra(hotel, room),
    mxProductBases: products,
  }
}

const tag = (type: '01' | '02', descript: string, sign: string, paymentInfo = ''): HotelTag => ({
  type,
  descript,
  logo: picture(`icon/${sign}.png`),
  paymentInfo,
})
const tags = [
  tag('01', '免费停车场', 'parking-blue'),
  tag('01', '餐厅', 'bowl-orange'),
  tag('01', '茶室', 'cup-teal', '38元/位起'),
  tag('01', '会议室', 'flag-violet', '收费'),
  tag('02', '行李寄存', 'bag-green'),
  tag('02', '接站服务', 'bus-orange', '60元/趟'),
  tag('02', '叫醒服务', 'clock-blue'),
]

const policy = `<p><b>入住和离店</b>14:00以后入住，12:00以前离店</p>
<p><b>儿童</b>18岁以下需由成人陪同入住，1.2米以下不占床免费</p>
<p><b>宠物</b>不可携带宠物</p>`

export const hotelBase = (hotel: Hotel): HotelRecord['mxHotel'] => ({
  code: hotel.code,
  descript: hotel.name,
  photo: hotel.coverUrl,
  address1: hotel.address,
  phone: hotel.phone,
  hotelLatitude: `${hotel.latitude}`,
  hotelLongitude: `${hotel.longitude}`,
  score: hotel.score,
  liveReason: `<p>${hotel.intro}</p>`,
  openDate: hotel.opened,
  roomNum: hotel.rooms,
  otaChannel: 'WECHAT',
  htmlInfo: `<p>${hotel.intro}</p><p>${hotel.name}共有客房${hotel.rooms}间，主打${hotel.themes.join('、')}。</p>`,
  surroundDetail: `<p>位于${hotel.areaName}，周边有景区、餐馆和便利店，步行可达公交站。</p>`,
  hotelPolicy: policy,
  hotelGroupId: '100',
  mxHotelThemes: hotel.themes.map((descript) => ({ descript })),
})

/** The record of a hotel for a stay, or `undefined` if these days aren't on sale. */
export function hotelRecord(hotel: Hotel, from: string, to: string, isMember: boolean): HotelRecord | undefined {
  const nights = nightsOf(from, to)
  if (!nights.length || daysAhead(from) < 0 || daysAhead(to) > 90) return undefined
  return {
    id: hotel.id,
    hotelCode: hotel.code,
    hotelGroupCode: hotel.hotelGroupCode,
    srcHotelGroupCode: 'VELMORA',
    mxHotel: hotelBase(hotel),
    mxHotelExtra: { pictures: hotel.pictures.join(';'), reviewSumNum: hotel.reviews },
    mxHotelPicTags: tags.slice(0, hotel.star > 3 ? 7 : 3),
    productRoomList: roomsOf(hotel).map((room) => roomRecord(hotel, room, nights, isMember)),
    productComboList: combos,
  }
}
