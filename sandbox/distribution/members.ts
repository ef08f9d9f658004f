import type { DistributorRecord } from '@/pages/distributor/api'
import type { PayoutAccount } from '@/pages/distributor/payout'
import { address, picture, refuse, state, visitors, type Visitor } from '../server'
import { hotels } from '../world'

/** A distributor for the vendor, or a visitor who has applied to be one. */
export interface Member {
  visitorId: string
  id: string
  /** "1": staff of a hotel. */
  roleType: string
  /** "W" in review, "X" refused, "H" disabled, "I" a distributor. */
  sta: 'W' | 'X' | 'H' | 'I'
  name: string
  mobile: string
  hotelCode: string
  remark?: string
  inPoints?: boolean
  /** The `openId` of the distributor who recruited them. */
  parentOpenid?: string
  /** The account that their money is paid to; missing until they have verified their identity. */
  account?: PayoutAccount
  /** Whether something is bought through their links every month. */
  sells: boolean
  /** The sum of their withdrawals, in yuan. */
  taken: number
}

const member = (visitorId: string, name: string, more: Partial<Member> = {}): Member => ({
  visitorId,
  id: `90${visitorId}`,
  roleType: '2',
  sta: 'I',
  name,
  mobile: `1380000${visitorId}`,
  hotelCode: '0',
  sells: false,
  taken: 0,
  ...more,
})

/** The picture that the vendor returns instead of a photo of an identity card. */
export const idPhoto = picture('my/idCard.png')

const account = (name: string, mobile: string): PayoutAccount => ({
  name,
  mobile,
  idNo: '522201199003074518',
  recvCustName: name,
  recvMobile: mobile,
  recvBankName: '霁川农村商业银行',
  recvCardNo: '6222020200112230004',
  bankCode: 'JCRCB',
  idCardFront: idPhoto,
  idCardBack: idPhoto,
})

export const members = state<Member[]>('distributors', () => [
  member('1001', '林疏桐', { sells: true, taken: 120, account: account('林疏桐', '13800001001') }),
  member('1003', '石清和', { sells: true, taken: 20, inPoints: true, parentOpenid: 'oVelmora1001' }),
  member('1021', '吴采薇', { roleType: '1', sta: 'W', hotelCode: 'VH2001' }),
  member('1022', '杨布云', { roleType: '0', sta: 'X', remark: '姓名与会员信息不一致，请核对后重新申请。' }),
  member('1023', '龙过溪', { sta: 'H' }),
  member('1024', '唐晓棠', { roleType: '1', hotelCode: 'VH2001', sells: true }),
])

export const applicationOf = ({ id }: Pick<Visitor, 'id'>) => members.value.find(({ visitorId }) => visitorId === id)

/** Returns the visitor as a distributor, if they have been accepted and not disabled since. */
export const findDistributor = (visitor: Pick<Visitor, 'id'>) => {
  const found = applicationOf(visitor)
  return found?.sta === 'I' ? found : undefined
}

/** The distributor that a request names. */
export const distributorOf = ({ distributorId }: { distributorId?: string }): Member =>
  members.value.find(({ id, sta }) => sta === 'I' && id === `${distributorId}`) ?? refuse('分销员不存在')

export const visitorBy = (openId?: string) => visitors.value.find((visitor) => openId && visitor.openId === openId)

export function recordOf({ inPoints, ...member }: Member, totalSum: number, totalOrder = 0): DistributorRecord {
  const { avatar, nick, openId } = visitors.value.find(({ id }) => id === member.visitorId)!
  const { id, roleType, name, mobile, hotelCode, parentOpenid } = member
  return {
    distributorBase: {
      id,
      openid: openId,
      roleType,
      name,
      mobile,
      hotelCode,
      parentOpenid,
      totalSum,
      logoUrl: avatar,
      nickName: nick,
      hotelGroupCode: 'VELMORA',
      commissionsMode: inPoints ? 'Point' : 'Money',
      appid: 'wx00000000000000c3',
      hotelName: hotels.find(({ code }) => code === hotelCode)?.name ?? 'Velmora酒店集团',
    },
    totalOrder,
    qcodeUrl: address(`vendor/static/fans/${id}.svg`),
  }
}
