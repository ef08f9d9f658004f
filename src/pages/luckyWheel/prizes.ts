import type { ShippingAddress } from '@/components/contacts/shippingAddresses'
import { emit } from '@/kit/events'
import { open } from '@/kit/nav'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { config, mxGet } from '@/utils/marlix/client'
import { $http } from '@/utils/requests/http'
import { assertCorrectionsSaved, recoverIfLost } from '@/utils/requests/lostAnswers'
import { listOf } from '@/utils/requests/oddAnswers'
import { setVisitorStorage } from '@/utils/visitor/visitorStorage'

/** The prizes of the vendor's games, and their winners. */

declare module '@/kit/events' {
  interface AppEvents {
    /** The address for a prize was saved, perhaps after the visitor had gone back to the list of prizes. */
    savePrizeAddress: [prize: Pick<PrizeRecord, 'uuid'>, saved: Partial<PrizeRecord>]
  }
}

/** Sent with every request about the games. */
export const identity = { appid: config.wechatAccount, componentAppid: config.componentAppid }
export const gamePath = (operation: string) => `/api/wechat/platform/game/${operation}`

export const prizeTypes = { GOODS: 1, COUPON: 2, POINTS: 3, GIFT_BAG: 6 } as const
export type PrizeType = (typeof prizeTypes)[keyof typeof prizeTypes]

export interface Reward {
  uuid: string
  name: string
  prizeType: PrizeType
  /** From 1, the best. */
  prizeLevelNo?: number | null
  /** The number of points. */
  integratePrize?: number | null
  /** How long a coupon is valid: "byDate" between two days. */
  expiredType?: string | null
  startedDate?: string | null
  expiredDate?: string | null
}

export interface PrizeRecord {
  uuid: string
  activityCode: string
  activityName?: string | null
  /** When the prize was won, as the vendor writes it. */
  zjTime?: string | null
  /** The winner. */
  zjrName?: string | null
  memberPhone?: string | null
  prize: Reward
  prizeUuid?: string | null
  /** 0: to be claimed, 2: expired, anything else: claimed. */
  prizeState: number
  /** The delivery address of goods. Empty until the winner has set it. */
  deliveryAddress?: string | null
  deliveryReceiver?: string | null
  contact?: string | null
  /** Shown in place of the number of points. */
  remark?: string | null
}

/** A page of prize records. */
interface PrizeRecords {
  datas: PrizeRecord[]
  totalRows: number | string
}

interface Rows {
  firstResult: number
  pageSize: number
}

async function queryPrizes(query: object): Promise<PrizeRecords> {
  const address = `${settings.TQV_API}/marlix/game/prizeWinner`
  const { datas, totalRows } = await $http.load<PrizeRecords>(address, { ...identity, ...query })
  // Every page shows the prize, so leave out records without one.
  return { datas: listOf(datas).filter(({ prize }) => prize), totalRows }
}

/** Loads the winners of a game. */
export const fetchWinners = (code: string, { firstResult, pageSize }: Rows) =>
  queryPrizes({ code, firstResult, pageSize })

/**
 * Loads the member's prizes from one game or from all. Empty without a member: the vendor would return everyone's
 * prizes.
 */
export async function fetchOwnPrizes({ firstResult, pageSize }: Rows, code?: string): Promise<PrizeRecords> {
  const { memberId } = useStore().mxUserInfo
  return memberId ? queryPrizes({ code, memberId, firstResult, pageSize }) : { datas: [], totalRows: 0 }
}

/** Loads a prize that the member has won, as the vendor has it now. */
export async function fetchOwnPrize({ uuid, activityCode }: PrizeRecord): Promise<PrizeRecord | undefined> {
  const { datas } = await fetchOwnPrizes({ firstResult: 0, pageSize: 100 }, activityCode)
  return datas.find((one) => one.uuid === uuid)
}

/**
 * Saves the winner's delivery address for goods, and emits the event of that name. The address can't be changed
 * afterwards.
 */
export async function savePrizeAddress(record: PrizeRecord, address: ShippingAddress): Promise<void> {
  assertCorrectionsSaved()
  const { receiver: name, mobile, province, city, area } = address
  const place = { province, city, area, address: wholeAddress(address) }
  const save = async () => {
    await mxGet(gamePath('savePrizeAddress'), { ...identity, recordUuid: record.uuid, name, mobile, ...place })
    return { deliveryReceiver: name, contact: mobile, deliveryAddress: place.address }
  }
  const findSaved = async () => {
    const now = await fetchOwnPrize(record)
    return now?.deliveryAddress ? now : undefined
  }
  emit('savePrizeAddress', record, await recoverIfLost<Partial<PrizeRecord>>(save, findSaved))
}

export const wholeAddress = ({ province, city, area, address }: ShippingAddress): string =>
  [province, city, area, address].join('')

const numerals = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十']
/** "三等奖" */
export const levelText = ({ prizeLevelNo: level }: Pick<Reward, 'prizeLevelNo'>): string =>
  level ? `${numerals[Number(level) - 1] ?? level}等奖` : ''

const types: Record<string, string> = { 1: '实物', 2: '优惠券', 3: '积分', 6: '大礼包' }
export const typeText = ({ prizeType }: Pick<Reward, 'prizeType'>): string =>
  types[prizeType] ?? `${(prizeType as unknown) ?? ''}`

/** Opens the page of a prize, whether it has been won or not. */
export function showPrize(prize: PrizeRecord | Reward): void {
  setVisitorStorage('prize-detail', prize)
  void open('/pages/luckyWheel/marlix/prize-detail')
}
