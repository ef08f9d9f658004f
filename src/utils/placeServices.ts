/**
 * The kinds of places at the destination. Each kind has a service of its own. How to search a service by name differs
 * from page to page, and is defined there.
 */
export const placeServices = {
  hotel: {
    label: '酒店',
    /** The service's name for the id. */
    id: 'hotelId',
    path: '/hotel/pageList',
    detail: '/hotel/queryForDetail',
    page: '/pages/indexPKG/hotelDetail/main',
  },
  scenic: {
    label: '景区',
    id: 'id',
    path: '/scenic/queryForPage',
    detail: '/scenic/queryForDetail',
    page: '/pages/scenic/main',
  },
  food: {
    label: '餐饮',
    id: 'storeId',
    path: '/foodmap/pageList',
    detail: '/foodmap/queryForDetail',
    page: '/pages/indexPKG/foodsDetail/main',
  },
  country: {
    label: '农家乐',
    id: 'id',
    path: '/country/queryForPage',
    detail: '/country/queryForDetail',
    page: '/pages/playToolsPKG/xcyDetail/main',
  },
  entertainment: {
    label: '娱乐场所',
    id: 'id',
    path: '/entertainment/pageList',
    detail: '/entertainment/queryForDetail',
    page: '/pages/indexPKG/recreationDetail/main',
  },
  shopping: {
    label: '购物场所',
    id: 'id',
    path: '/shopping/pageList',
    detail: '/shopping/queryForDetail',
    page: '/pages/indexPKG/shopingDetail/main',
  },
  traffic: {
    label: '交通出行',
    id: 'id',
    path: '/traffic/queryAppPage',
    detail: '/traffic/queryForDetail',
    page: '/pages/indexPKG/tripDetail/main',
  },
  travelAgency: {
    label: '旅行社',
    id: 'id',
    path: '/travelAgency/queryAppPage',
    detail: '/travelAgency/queryForDetail',
    page: '/pages/indexPKG/travelDetail/main',
  },
} as const

export type PlaceService = keyof typeof placeServices
