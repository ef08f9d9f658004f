import { defineStore } from 'pinia'
import { computed, customRef, shallowRef } from 'vue'
import type { ShallowRef } from 'vue'
import { getStorage, setStorage } from '@/kit/storage'
import type { SystemInfo } from '@/kit/system'
import { settings } from '@/settings'
import { destinationDate, serverNow, weekdayName } from '@/utils/dates'
import { $http } from '@/utils/requests/http'
import { clearVisitorStorage } from '@/utils/visitor/visitorStorage'
import type {
  CarPark,
  CheckUserInfo,
  City,
  HotelCity,
  HotelKeyword,
  IconConfig,
  LevelPrice,
  MxMemberCard,
  MxUserInfo,
  PhoneLocation,
  StayCalendar,
  TabItem,
  UserInfo,
} from './types'

export type * from './types'

/**
 * A field that survives a restart. Every change is stored on the phone at once, as requests read it there. The third
 * function reads the stored value again, which another tab may have changed.
 */
function stored<T>(key: string, empty: T) {
  const read = () => getStorage<T>(key) || empty
  const field = shallowRef(read()) as ShallowRef<T>
  function set(value: T) {
    setStorage(key, value)
    field.value = value
  }
  return [computed(() => field.value), set, () => void (field.value = read())] as const
}

/** A field that is reset when the app restarts. */
function kept<T>(initial: T) {
  const field = shallowRef(initial) as ShallowRef<T>
  return [computed(() => field.value), (value: T) => void (field.value = value)] as const
}

const DAY_MS = 86_400_000

function tonight(): StayCalendar {
  const startDate = destinationDate()
  const endDate = destinationDate(serverNow() + DAY_MS)
  return { startDate, startWeek: weekdayName(startDate), endDate, endWeek: weekdayName(endDate), checkInDays: 1 }
}

/**
 * The state that all features share: the session, the chosen city, the stay, and what the operator sets. `cityHistory`,
 * `indexLoad`, `noLocation`, `scenicAT`, `scenicName` and `windowInfo` belong to it although no page reads them.
 */
export const useStore = defineStore('app', () => {
  const [windowInfo, setWindowInfo] = stored<SystemInfo | null>('windowInfo', null)

  /* ---------- the session ---------- */

  const [token, setToken, restoreToken] = stored('token', '')
  const [userInfo, setUserInfo, restoreUserInfo] = stored<Partial<UserInfo>>('userInfo', {})
  const [mxUserInfo, setMxUserInfo, restoreMxUserInfo] = stored<Partial<MxUserInfo>>('mxUserInfo', {})
  const [mxMemberCardInfo, setCard, restoreCard] = stored<Partial<MxMemberCard>>('mxMemberCardInfo', {})
  const [checkToken, setCheckToken, restoreCheckToken] = stored('checkToken', '')
  const [checkUserInfo, setCheckUserInfo, restoreCheckUserInfo] = stored<Partial<CheckUserInfo>>('checkUserInfo', {})

  const updateUserInfo = (changes: Partial<UserInfo>) => setUserInfo({ ...userInfo.value, ...changes })

  /** Chooses a member card: its number, level and balances become the member's. The card is empty if they have none. */
  function setMxMemberCardInfo(card: Partial<MxMemberCard>) {
    setCard(card)
    const { accountBalance, accountTreatBalance, pointBalance, dateEnd } = card
    // Balances that this card's record lacks must not be taken over from the previous card.
    const own = card.cardNo ? { accountBalance, accountTreatBalance, pointBalance, dateEnd } : {}
    setMxUserInfo({ ...mxUserInfo.value, ...own, ...card })
  }

  /** Takes over the staff's session that another tab has stored on the phone, or its end. */
  function restoreStaff() {
    restoreCheckUserInfo()
    restoreCheckToken()
  }

  /**
   * Takes over the sessions that other tabs have stored on the phone, or their end. Stores nothing itself: another tab
   * may be changing the session right now.
   */
  function restoreSession() {
    restoreStaff()
    restoreUserInfo()
    restoreMxUserInfo()
    restoreCard()
    // Last, as in `beginSession`: code that waits for the token needs the rest.
    restoreToken()
  }

  /** Ends the visitor's session and clears their data. */
  function forgetVisitor() {
    setToken('')
    setUserInfo({})
    setMxUserInfo({})
    setCard({})
    clearVisitorStorage()
  }

  function forgetStaff() {
    setCheckToken('')
    setCheckUserInfo({})
  }

  /** Ends the visitor's and the staff's session. Pages call `signOut` of `@/utils/visitor/session`. */
  function logout() {
    forgetVisitor()
    forgetStaff()
  }

  /* ---------- where and when ---------- */

  const [city, setCity] = stored<Partial<City>>('city', {})
  const [cityList, setCityList] = stored<City[]>('cityList', [])
  const [cLocation, setLocation] = stored<Partial<PhoneLocation>>('cLocation', {})
  const [noLocation, setNoLocation] = kept<boolean | null>(null)

  const [hotelCity, setHotelCity] = stored<Partial<HotelCity>>('hotelCity', {})
  const [cityHistory, setHistory] = kept<HotelCity[]>([])

  /** Remembers a city of the hotel search: the newest first, four at most. */
  function setCityHistory(chosen: HotelCity) {
    if (cityHistory.value.some(({ descript }) => descript === chosen.descript)) return
    setHistory([chosen, ...cityHistory.value].slice(0, 4))
  }

  let stay = getStorage<Partial<StayCalendar>>('calendar')
  /**
   * Whether the stay is the default one, which changes with the date. The date may also go back, if the phone's clock
   * was ahead.
   */
  let isProposed = false
  let showStay: () => void
  /** Checked whenever it is read: a stay that began before today is over, and is replaced by tonight. */
  const calendar = customRef<StayCalendar>((track, trigger) => {
    showStay = trigger
    return {
      get() {
        track()
        const today = destinationDate()
        if (!stay?.startDate || stay.startDate < today || (isProposed && stay.startDate !== today)) {
          setStorage('calendar', (stay = tonight()))
          isProposed = true
        }
        return stay as StayCalendar
      },
      set: setCalendar,
    }
  })
  function setCalendar(value: StayCalendar) {
    setStorage('calendar', (stay = value))
    isProposed = false
    showStay()
  }

  /* ---------- the hotel search ---------- */

  const [levelPrice, setLevelPrice] = kept<Partial<LevelPrice>>({})
  const [searchData, setKeyword] = kept<HotelKeyword>({ title: '', srcId: '', dataType: '' })

  function setSearchData(keyword: HotelKeyword) {
    if (keyword.keywords === undefined) return
    setKeyword(keyword)
    // The back end counts how often a known keyword is used. Nothing waits for this request.
    if (keyword.id) $http.post(`${settings.HOTEL_API}/hotel-search/kwHit`, keyword).catch(() => {})
  }
  const clearSearchData = () => setKeyword({})

  /* ---------- the scenic area and the shop ---------- */

  const [scenicId, setScenicId] = kept('')
  const [scenicName, setScenicName] = kept('')
  const [scenicAT, setScenicAT] = kept(true)
  const [inScenic, setInScenic] = kept(false)
  const [mchId, setMchId] = kept('')
  const [subMchId, setSubMchId] = kept('')
  const [shopBreak, setShopBreak] = kept(false)
  const [currentPark, updateCurrentPark] = kept<CarPark | null>(null)

  /* ---------- what the operator sets ---------- */

  const [appHomePageIcon, setAppHomePageIcon] = kept<TabItem[]>([])
  const [appScenicPageIcon, setAppScenicPageIcon] = kept<TabItem[]>([])
  const [indexLoad, setIndexLoad] = kept(false)
  const [iconConfig, setIcons] = kept<IconConfig>({
    logo: '',
    illustration: '',
    myBgImg: '',
    shareImg: '',
    indexNoticeIcon: '',
    scenicNoticeIcon: '',
  })
  function setIconConfig([key, address]: [key: keyof IconConfig, address: string]) {
    if (key in iconConfig.value && address !== undefined) setIcons({ ...iconConfig.value, [key]: address })
  }
  const icon = (key: keyof IconConfig) => computed(() => iconConfig.value[key])

  return {
    windowInfo,
    setWindowInfo,
    token,
    setToken,
    userInfo,
    setUserInfo,
    updateUserInfo,
    mxUserInfo,
    setMxUserInfo,
    mxMemberCardInfo,
    setMxMemberCardInfo,
    checkToken,
    setCheckToken,
    checkUserInfo,
    setCheckUserInfo,
    restoreStaff,
    restoreSession,
    forgetVisitor,
    forgetStaff,
    logout,
    city,
    setCity,
    cityList,
    setCityList,
    cLocation,
    setLocation,
    noLocation,
    setNoLocation,
    hotelCity,
    setHotelCity,
    cityHistory,
    setCityHistory,
    calendar: calendar as Readonly<typeof calendar>,
    setCalendar,
    levelPrice,
    setLevelPrice,
    searchData,
    setSearchData,
    clearSearchData,
    scenicId,
    setScenicId,
    scenicName,
    setScenicName,
    scenicAT,
    setScenicAT,
    inScenic,
    setInScenic,
    mchId,
    setMchId,
    subMchId,
    setSubMchId,
    shopBreak,
    setShopBreak,
    currentPark,
    updateCurrentPark,
    appHomePageIcon,
    setAppHomePageIcon,
    appScenicPageIcon,
    setAppScenicPageIcon,
    indexLoad,
    setIndexLoad,
    iconConfig,
    setIconConfig,
    logo: icon('logo'),
    illustration: icon('illustration'),
    myBgImg: icon('myBgImg'),
    shareImg: icon('shareImg'),
    indexNoticeIcon: icon('indexNoticeIcon'),
    scenicNoticeIcon: icon('scenicNoticeIcon'),
  }
})
