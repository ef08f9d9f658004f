/// <reference types="vite/client" />

interface ImportMetaEnv {
  readonly VITE_HOST: string
  readonly VITE_API_PREFIX: string
  readonly VITE_H5_URL: string
  readonly VITE_VENDOR_WEB_HOSTS: string
  readonly VITE_VENDOR_STATIC: string
  readonly VITE_VENDOR_DISTRICTS: string
  readonly VITE_VENDOR_CARD_BACK: string
  readonly VITE_ACCOUNT_QRCODE: string
  readonly VITE_FRAME_API: string
  readonly VITE_WEB_SITE: string
  readonly VITE_APPID: string
  readonly VITE_COMPONENTAPPID: string
  readonly VITE_WECHAT_ACCOUNT: string
  readonly VITE_GH_ID: string
  readonly VITE_ROOM_SERVICE_GH_ID: string
  readonly VITE_ROOM_SERVICE_APPID: string
  readonly VITE_HOTEL_GROUP_CODE: string
  readonly VITE_HOTEL_GROUP_ID: string
  readonly VITE_LINK_HOTEL_GROUP_CODE: string
  readonly VITE_PARTNER_GROUP_ID: string
  readonly VITE_MERCHANT_GROUP_CODE: string
  readonly VITE_BOAT_TRIP_NAME: string
  readonly VITE_AREA_CODE: string
  readonly VITE_LATITUDE: string
  readonly VITE_LONGITUDE: string
  readonly VITE_REGION_PREFIX: string
  readonly VITE_MEMBER_PAGE_ID: string
  readonly VITE_TOUR_PRODUCTS_ID: string
  readonly VITE_HOTEL_CITIES: string
  readonly VITE_TRY_POSITION: string
  readonly VITE_MAP_TILES: string
  readonly VITE_MAP_PAGE: string
  readonly VITE_PLACE_SEARCH: string
  readonly VITE_PUSH: string
  readonly VITE_FOLDER_THUMBNAIL_HOST: string
  readonly VITE_NAMED_THUMBNAIL_HOST: string
  readonly VITE_EXCHANGE_PAGE_ID: string
  readonly VITE_MEMBER_POLICY_ID: string
  readonly VITE_NEWS_LINE: string
  readonly VITE_STUDY_TOUR_CATEGORY_ID: string
  readonly VITE_IMG_Q: string
  readonly VITE_IMG_D: string
  readonly VITE_COUPON_KEY: string
}

interface ImportMeta {
  readonly env: ImportMetaEnv
}
