import { BASE_URL, HOST, IMG_URL, ROOT, SOURCE } from '@/backend'

const FEATURES = `${ROOT}/qel-app-api`
/** Adds the host of the back end to a URL that begins with "/". */
const address = (text: string) => (text.startsWith('/') ? HOST + text : text).replace(/\/+$/, '')
const overHttps = (host: string) => `https://${host}`

/** Build settings, read from the `.env` files. URLs end without "/". */
export const settings = {
  HOST,
  API_PREFIX: import.meta.env.VITE_API_PREFIX,

  /** The deployment's web pages, and the links in its QR codes and shared pages. */
  ROOT,
  H5_HOST: ROOT,
  TQV_HOST: ROOT,
  SCAN_QRCODE_URL: ROOT,
  /** Web pages of the lucky draws and of the distribution centre. */
  H5_HOST_LUCKY: `${ROOT}/h5-mp`,

  BASE_URL,
  /** The feature services: most features, the vendor proxy, configured properties. */
  TQV_API: FEATURES,
  MEMBERS: FEATURES,
  HOTEL_API: `${FEATURES}/hotel`,
  ADMIN_API: `${ROOT}/qel-admin-api`,
  RESERVATION_API: `${ROOT}/qel-reservation-api`,
  COUPON_API: `${ROOT}/orvanto-coupon`,
  LUCKY_DRAW_API: `${ROOT}/qel-lucky-draw-app-api`,
  PAY: `${ROOT}/pay-app-api`,
  UPLOAD: `${ROOT}/upload-api`,
  IMG_URL,
  /** The media server of the live streams. */
  ZMD: `${ROOT}/zlmediakit`,
  /** The streamed responses of the AI chat. */
  EVENT_STREAM: `${ROOT}/qel-app-eventstream`,

  /** The vendor's own hosts: its web pages for members, and its static files. */
  H5_URL: address(import.meta.env.VITE_H5_URL),
  VENDOR_STATIC: address(import.meta.env.VITE_VENDOR_STATIC),
  /** The vendor's file of regions, and its picture of the back of a printed card. */
  VENDOR_DISTRICTS: address(import.meta.env.VITE_VENDOR_DISTRICTS),
  VENDOR_CARD_BACK: address(import.meta.env.VITE_VENDOR_CARD_BACK),
  /** The messaging platform's pictures of the codes of official accounts. */
  ACCOUNT_QRCODE: address(import.meta.env.VITE_ACCOUNT_QRCODE),
  /** The placeholder for pictures that the vendor lacks. */
  VENDOR_NO_PICTURE: `${address(import.meta.env.VITE_VENDOR_STATIC)}/distribution/images/aliBg.png`,
  /** The vendor's placeholder for people without a portrait. */
  VENDOR_NO_FACE: `${address(import.meta.env.VITE_VENDOR_STATIC)}/hotel/images/avatar.jpg`,
  /** Origins whose pages may get the visitor's sign-in: the vendor's, only over https unless they are the sandbox's. */
  VENDOR_WEB_ORIGINS: [
    address(import.meta.env.VITE_H5_URL),
    ...(import.meta.env.VITE_VENDOR_WEB_HOSTS.match(/[^\s,]+/g) ?? []).map(overHttps),
  ]
    .map((page) => new URL(page).origin)
    .filter((origin) => origin.startsWith('https:') || import.meta.env.VITE_H5_URL.startsWith('/')),
  /** The service that describes the framed cards of composed pages. */
  FRAME_API: address(import.meta.env.VITE_FRAME_API),
  /** The product's website, for chats that can't open a mini program. */
  WEB_SITE: address(import.meta.env.VITE_WEB_SITE),

  SOURCE,
  DOMAINID: '1',
  NAME: 'Velmora旅游',
  DARK_MODE: 'false',

  /** Ids at the messaging platform: mini program, component, official account, and the account that is launched. */
  APPID: import.meta.env.VITE_APPID,
  COMPONENTAPPID: import.meta.env.VITE_COMPONENTAPPID,
  WECHAT_ACCOUNT: import.meta.env.VITE_WECHAT_ACCOUNT,
  GH_ID: import.meta.env.VITE_GH_ID,
  /** The vendor's mini program for room service. */
  ROOM_SERVICE_GH_ID: import.meta.env.VITE_ROOM_SERVICE_GH_ID,
  ROOM_SERVICE_APPID: import.meta.env.VITE_ROOM_SERVICE_APPID,

  /** The operator's hotel group at the vendor. Links to vendor hotels use a group of their own. */
  HOTEL_GROUP_CODE: import.meta.env.VITE_HOTEL_GROUP_CODE,
  HOTEL_GROUP_ID: Number(import.meta.env.VITE_HOTEL_GROUP_ID),
  LINK_HOTEL_GROUP_CODE: import.meta.env.VITE_LINK_HOTEL_GROUP_CODE,
  /** Other groups at the vendor: for members who come by a partner's links, and for the merchants of distributors. */
  PARTNER_GROUP_ID: Number(import.meta.env.VITE_PARTNER_GROUP_ID),
  MERCHANT_GROUP_CODE: import.meta.env.VITE_MERCHANT_GROUP_CODE,
  /** The name of the boat trip that distributors promote, as on its tab. */
  BOAT_TRIP_NAME: import.meta.env.VITE_BOAT_TRIP_NAME,
  /** The vendor's page that lists what members can get for their points. */
  MEMBER_PAGE_ID: import.meta.env.VITE_MEMBER_PAGE_ID,
  /** The label of the articles that recommend products to visitors who plan a tour. */
  TOUR_PRODUCTS_ID: import.meta.env.VITE_TOUR_PRODUCTS_ID,

  /** The destination: its area code and its centre, in GCJ-02. */
  AREA_CODE: import.meta.env.VITE_AREA_CODE,
  LATITUDE: Number(import.meta.env.VITE_LATITUDE),
  LONGITUDE: Number(import.meta.env.VITE_LONGITUDE),
  /** The common beginning of the area codes of the whole region. */
  REGION_PREFIX: import.meta.env.VITE_REGION_PREFIX,
  /** The vendor's code of the city, by area code. */
  HOTEL_CITIES: Object.fromEntries(
    import.meta.env.VITE_HOTEL_CITIES.split(',').map((pair) => pair.trim().split(':')),
  ) as Partial<Record<string, string>>,

  /** The visitor's simulated position while the app is tried out in a browser with the sandbox. */
  TRY_POSITION: import.meta.env.VITE_HOST ? [] : (import.meta.env.VITE_TRY_POSITION.match(/[\d.]+/g) ?? []).map(Number),

  /** Whether the sandbox simulates the messaging platform in browsers, while the app is tried out with it. */
  TRY_PLATFORM: !import.meta.env.VITE_HOST,

  /** Maps: their tiles, the web page that shows a place, and the search for places. Values replace the {names}. */
  MAP_TILES: address(import.meta.env.VITE_MAP_TILES),
  MAP_PAGE: address(import.meta.env.VITE_MAP_PAGE),
  PLACE_SEARCH: address(import.meta.env.VITE_PLACE_SEARCH),

  /** Whether the installed app was built with a push service. */
  PUSH: import.meta.env.VITE_PUSH === 'on',

  /** Picture hosts of two travel platforms that keep smaller versions: in a folder, and with the size in the name. */
  FOLDER_THUMBNAIL_HOST: import.meta.env.VITE_FOLDER_THUMBNAIL_HOST,
  NAMED_THUMBNAIL_HOST: import.meta.env.VITE_NAMED_THUMBNAIL_HOST,

  /** Content that the my tab and the members' pages show, by its id. */
  EXCHANGE_PAGE_ID: import.meta.env.VITE_EXCHANGE_PAGE_ID,
  MEMBER_POLICY_ID: import.meta.env.VITE_MEMBER_POLICY_ID,

  /** The line above the news, which describes the destination. */
  NEWS_LINE: import.meta.env.VITE_NEWS_LINE,

  /** The study tours' category of recommended courses. */
  STUDY_TOUR_CATEGORY_ID: import.meta.env.VITE_STUDY_TOUR_CATEGORY_ID,

  /** The SM2 key pair of the encrypted bodies: public point, private key, both hexadecimal. */
  IMG_Q: import.meta.env.VITE_IMG_Q,
  IMG_D: import.meta.env.VITE_IMG_D,
  /** The AES key that the coupon service shares with the app. */
  COUPON_KEY: import.meta.env.VITE_COUPON_KEY,
} as const
