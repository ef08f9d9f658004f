import { vendor } from './server'

/** Switches and texts of the vendor's pages, whatever they sell; it hands them out by their codes. */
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
}

type Options = { code: string; value: string }[]

const chosenOptions = ({ params }: { params: { codes: string } }): Options =>
  params.codes.split(',').map((code) => ({ code, value: options[code] ?? '' }))

export default [
  vendor.get<Options, { codes: string }>('/api/cache/sysOptions/getMultiSysOptionCommon.json', chosenOptions),
  vendor.get<Options, { codes: string }>('/api/cache/sysOptions/getMultiSysOptionCommonForHigh.json', chosenOptions),
  /** The same as one record. */
  vendor.get<Record<string, string>, { codes: string }>(
    '/api/cache/sysOptions/getConfigSysOptionFromCache.json',
    (asked) => Object.fromEntries(chosenOptions(asked).map(({ code, value }) => [code, value])),
  ),
]
