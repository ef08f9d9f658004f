import type { DictionaryEntry } from '@/utils/forms/dictionary'
import type { DayPrice, TourGuide } from '@/pages/guide/records'
import { picture } from '../server'
import { day, days, daysAhead, findScenicArea, guides, priceOn, stockOn } from '../world'
import type { Guide } from '../world'

/** The tour guides that visitors can book. */

const languages: DictionaryEntry[] = ['普通话', '苗语', '英语'].map((dataName, index) => ({
  dataName,
  dataValue: `${index + 1}`,
}))

export const guideDictionary = {
  tour_guide_grade: ['五星', '四星', '三星'].map((dataName, index) => ({ dataName, dataValue: `${5 - index}` })),
  tour_guide_language: languages,
}

const BOOKINGS_A_DAY = 3
const notice =
  '1. 请提前一天与导游确认见面时间。\n2. 费用为导游一天（8小时）的服务费，不含门票与餐饮。\n3. 核销前可申请退款。'

/** 5002 and 5006 have no voice introduction, 5003 gives no refunds, 5004 can't be booked from the list. */
const facts: Record<string, Partial<TourGuide>> = {
  5002: { voiceIntro: null },
  5003: { returnSet: 0, bookingNotice: null },
  5004: { reserveFlag: 0 },
  // A record that lacks most fields.
  5006: { voiceIntro: null, tags: null, tourRouteScneicList: null, tourGuideProductDatePrice: null, reserveFlag: 0 },
}

/** 5005 is fully booked today. 5003 has today off, whatever the record says, and no guide works every day. */
const isFull = (id: string, date: string) => id === '5005' && date === day()
const works = (id: string, date: string) => id !== '5006' && (daysAhead(date) + Number(id)) % 9 !== 8

export const guideRecord = (guide: Guide): TourGuide => ({
  id: guide.id,
  name: guide.name,
  avatar: guide.avatar,
  starLevel: guide.starLevel,
  tags: guide.tags,
  tourRouteScneicList: guide.scenicIds.map((scenicId) => ({
    scenicId,
    scenicName: findScenicArea(scenicId)?.name ?? '',
  })),
  reserveFlag: 1,
  voiceIntro: picture(`sound/guide-${guide.id}`),
  // A number here, a string in the dictionary.
  language: Number(languages.find(({ dataName }) => dataName === guide.language)?.dataValue),
  meetingPoint: guide.meetingPoint,
  introduction: guide.introduction,
  tourGuideProductDatePrice: { priceDate: day(), salePrice: priceOn(day(), guide.dayPrice) },
  bookingNotice: notice,
  phone: guide.phone,
  returnSet: 1,
  ...facts[guide.id],
})

export const findGuide = (id: string) => guides.find((guide) => guide.id === `${id}`)

/** The prices of a guide on the days of a period. `taken` returns the number of bookings made here for a day. */
export const dayPrices = (guide: Guide, from: string, to: string, taken: (date: string) => number): DayPrice[] =>
  days(from, to)
    .filter((date) => works(guide.id, date))
    .map((priceDate) => {
      const left = isFull(guide.id, priceDate) ? 0 : stockOn(priceDate, `guide${guide.id}`, BOOKINGS_A_DAY)
      return {
        priceDate,
        salePrice: priceOn(priceDate, guide.dayPrice),
        inventory: BOOKINGS_A_DAY,
        purchasedNumber: Math.min(BOOKINGS_A_DAY, BOOKINGS_A_DAY - left + taken(priceDate)),
      }
    })
