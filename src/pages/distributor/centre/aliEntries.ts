import { settings } from '@/settings'
import { withQuery } from '@/kit/query'
import type { Distributor } from '../api'
import { promoterQuery } from '../promotion'

/** What the operator offers in the mini programs of the payment platform, as it is until the vendor has told more. */
export const aliSwitches = {
  isOpenAli: 'F',
  /** An app id and the name of its mini program, joined by ",". */
  aliRoomApp: '',
  aliShopApp: '',
  aliPayDisRoomLink: '',
  aliPayDisShopLink: '',
  /** Posters, on which there is room for a code at the lower right. */
  aliRoomImg: settings.VENDOR_NO_PICTURE as string,
  aliShopImg: settings.VENDOR_NO_PICTURE as string,
}

export interface AliEntry {
  name: string
  line: string
  /** Empty where the operator has set none. */
  link: string
  withoutLink: string
  /** What customers know the mini program as. */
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

/** The entry's link with the distributor in it; there is none before they are known. */
export function aliLink({ link }: AliEntry, distributor: Partial<Distributor>): string | undefined {
  const promoter = promoterQuery(distributor)
  return promoter && withQuery(link, promoter)
}
