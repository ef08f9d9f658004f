/**
 * The requests for the home tab's sections. The script in `index.html` sends the same requests before the app has
 * loaded, so this file contains nothing else.
 */

type Request = readonly [path: string, body: object]

/** From top to bottom: a section is shown after those above it. */
export const homeRequests = {
  bgImgList: (districtCode) => ['/districtbackground/queryForList', { districtCode, status: 1 }],
  iconList: (areaCode) => ['/home-shortcut/queryForList', { areaCode, status: 1 }],
  centerBannerGroupList: (areaCode) => [
    '/banner/queryForPage',
    { pageSize: 2, areaCode, status: 1, positionTypeList: [33, 34] },
  ],
  centerBannerList: (areaCode) => ['/banner/queryForPage', { pageSize: 99, areaCode, status: 1, positionType: '01' }],
  noticeList: (areaCode) => ['/news-info/queryForPage', { status: 1, pageSize: 10, pageNo: 1, areaCode, effect: true }],
  scenicList: (areaCode) => ['/scenic/queryForList', { areaCode, status: 1, isMarlix: true }],
  hotelList: (areaCode) => ['/mustHotel/queryForAppList', { areaCode, status: 1 }],
  productLabelList: (areaCode) => ['/bizLabel/queryForAppList', { bizType: 2, areaCode, status: 1 }],
  routeList: (areaCode) => ['/route-strategy/queryForPage', { pageSize: 99, areaCode, status: 1, dataSource: 1 }],
  vmInfo: (areaCode) => ['/VelmoraNews/text/queryForText', { areaCode, display: 1 }],
} satisfies Record<string, (areaCode: string | undefined) => Request>

export type Section = keyof typeof homeRequests

/** The sections on the first screen. */
export const firstSections: readonly Section[] = [
  'bgImgList',
  'iconList',
  'centerBannerGroupList',
  'centerBannerList',
  'noticeList',
  'scenicList',
]
