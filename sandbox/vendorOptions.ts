/*
 * Answers requests for the vendor's settings from two fixed tables: `options` for all pages and
 * `shopConfig` for the shop. Three calls read `options` through `chosenOptions`; two return its
 * list, and one turns the list into a record. The shop's call looks up a single item.
 */
import type { ShopConfigItem } from '@/utils/marlix/options'
import { options as distribution } from './distribution/options'
import { picture, vendor } from './server'

/** The switches and texts for all pages of the vendor, by their codes. */
const options: Record<string, string> = {
  isOpenTicketCoupon: 'T',
  isOpenTicketCouponUserToday: 'F',
  isSubmitOrderNickname: 'F',
  otaBookTips: '',
  countdowns: '3',
  isOpenUseAnyCard: 'F',
  isShowBookingNotice: 'T',
  showPersonCode: 'T',
  showZYBCode: 'F',
  isOpenPartRefund: 'T',
  ...distribution,
}

type Options = { code: string; value: string }[]

/**
 * Answers in the order asked, with an entry for each code, even one it doesn't know, which gets an
 * empty `value`. A code asked for twice is listed twice, but appears once in the record.
 */
const chosenOptions = ({ params }: { params: { codes: string } }): Options =>
  params.codes.split(',').map((code) => ({ code, value: options[code] ?? '' }))

/** The switches and texts of the vendor's shop, by their codes. */
const shopConfig: Record<string, () => Omit<ShopConfigItem, 'configItem'>> = {
  // Entries are functions, so a value such as the text with the picture's URL is built only when
  // it is asked for.
  is_open_memberLV_limit: () => ({ itemValue: 'T' }),
  /** The exchange zone. */
  eventManageConfig: () => ({
    describeInfo: JSON.stringify({
      background: picture('video/zone-tea.jpg'),
      describe:
        '<h3>兑换规则</h3><ol><li>兑换码印在礼品卡背面，每个码只能兑换一次。</li>' +
        '<li>企业客户可用登记的手机号获取验证码后兑换。</li><li>选择物流配送的商品三天内发出，自提的商品请到门店领取。</li></ol>' +
        '<h3>温馨提示</h3><p>兑换的商品不能退换，也不能折现。</p>',
    }),
  }),
}

export default [
  vendor.get<ShopConfigItem[], { configItem: string }>(
    '/api/shop/batchQueryShopConfig.json',
    ({ params: { configItem } }) => {
      // The whole of `configItem` is one key. An unknown key gives an empty list, not a refusal.
      const item = shopConfig[configItem]
      return item ? [{ configItem, ...item() }] : []
    },
  ),
  vendor.get<Options, { codes: string }>('/api/cache/sysOptions/getMultiSysOptionCommon.json', chosenOptions),
  vendor.get<Options, { codes: string }>('/api/cache/sysOptions/getMultiSysOptionCommonForHigh.json', chosenOptions),
  /** The same options as a single record. */
  vendor.get<Record<string, string>, { codes: string }>(
    '/api/cache/sysOptions/getConfigSysOptionFromCache.json',
    (asked) => Object.fromEntries(chosenOptions(asked).map(({ code, value }) => [code, value])),
  ),
]
