import { settings } from '@/settings'
import { withQuery } from '@/kit/query'
import type { Distributor } from '../api'
import { promoterQuery } from '../promotion'

/** The operator's settings for its mini programs on the payment platform, with defaults until they have loaded. */
export const aliSwitches = {
  isOpenAli: 'F',
  /** The app id and the name of a mini program, joined by ",". */
  aliRoomApp: '',
  aliShopApp: '',
  aliPayDisRoomLink: '',
  aliPayDisShopLink: '',
  /** Posters with space for a QR code at the lower right. */
  aliRoomImg: settings.VENDOR_NO_PICTURE as string,
  aliShopImg: settings.VENDOR_NO_PICTURE as string,
}

export interface AliEntry {
  name: string
  line: string
  /** Empty if the operator has set no link. */
  link: string
  withoutLink: string
  /** The name by which customers know the mini program. */
  appName: string
  picture: string
}

const nameIn = (app: string) => app.split(',')[1]?.trim()

export const aliEntries = (switches: typeof aliSwitches): AliEntry[] => [
  {
    name: '酒店预订',
    line: '酒店支付宝官方小程序预订',
    link: switches.aliPayDisRoomLink,
    withoutLink: '未配置支付宝小程序客房链接',
    appName: nameIn(switches.aliRoomApp) || '酒店预订',
    picture: switches.aliRoomImg,
  },
  {
    name: '酒店商城',
    line: '商城支付宝官方小程序预订',
    link: switches.aliPayDisShopLink,
    withoutLink: '未配置支付宝小程序商城链接',
    appName: nameIn(switches.aliShopApp) || '酒店商城',
    picture: switches.aliShopImg,
  },
]

/** Returns the entry's link with the distributor's id; `undefined` until the distributor has loaded. */
export function aliLink({ link }: AliEntry, distributor: Partial<Distributor>): string | undefined {
  const promoter = promoterQuery(distributor)
  return promoter && withQuery(link, promoter)
}
