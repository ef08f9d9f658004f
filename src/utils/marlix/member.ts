import { useStore } from '@/store'
import type { MxMemberCard, MxUserInfo } from '@/store/types'
import { $numberCalculate } from '../globalMethods/values'
import { listOf } from '../requests/oddAnswers'
import { setVisitorStorage } from '../visitor/visitorStorage'
import { config, mxGet, mxPost } from './client'
import { getStorage, removeStorage } from './storage'

/** The visitor as the vendor's member: the card that sets their prices, their company, and their distributor record. */

declare module '@/store/types' {
  interface UserInfo {
    unionid?: string
    avatarUrl?: string
  }
  interface MxUserInfo {
    isCompany?: 'T' | 'F'
    companyCode?: string
    /** The member's roles in companies: `memberRole` "2" is a travel agency's. */
    memberRoleLDtoList?: { memberRole: string; companyCode: string }[] | null
  }
}

/** The card that the member has chosen, or else the first. `undefined` if the visitor isn't a member. */
export function getCurrentCard(): MxMemberCard | undefined {
  const { memberId, cardNo, cardListDto } = useStore().mxUserInfo
  if (!memberId) return undefined
  const cards = listOf(cardListDto)
  return cards.find((card) => card.cardNo === cardNo) ?? cards[0]
}

/** The money on a card, in yuan: what was paid in and what was given on top. */
export const moneyOn = (card: Partial<MxMemberCard> | undefined): number =>
  $numberCalculate(card?.accountBalance || 0, card?.accountTreatBalance || 0, '+')

/** The member's role in a travel agency, if they book for one. */
export const getReservationMan = () => {
  const { memberId, memberRoleLDtoList } = useStore().mxUserInfo
  return memberId
    ? listOf(memberRoleLDtoList)
        .filter(({ memberRole }) => `${memberRole}` === '2')
        .pop()
    : undefined
}

export const isReservationMan = (): boolean => Boolean(getReservationMan())

/** Loads the member's token from the vendor, and sends it their portrait. No page waits for this. */
export async function getToken(): Promise<void> {
  const { mxUserInfo, userInfo } = useStore()
  if (!mxUserInfo.memberId || !mxUserInfo.mobile) return
  const response = await mxGet<{ token?: string } | null>(
    '/api/member/getToken.json',
    { appid: config.appid, memberId: mxUserInfo.memberId, headPortraitUrl: userInfo.avatarUrl ?? '' },
    true,
  ).catch(() => undefined)
  if (response?.token) setVisitorStorage('marlixToken', response.token)
}

/** Reloads the member's record. `undefined` if the visitor isn't a member, or if the request fails. */
export async function refreshMemberInfo(): Promise<Partial<MxUserInfo> | undefined> {
  const { mxUserInfo } = useStore()
  const { cardId, cardNo, memberId } = mxUserInfo
  if (!memberId) return undefined
  const { hotelCode, hotelGroupCode, hotelGroupId, appid, componentAppid } = config
  const member = await mxGet<Partial<MxUserInfo> | null>('/api/member/refreshMemberInfo.json', {
    cardId,
    cardNo,
    memberId,
    hotelCode,
    hotelGroupCode,
    hotelGroupId,
    appid,
    componentAppid,
  }).catch(() => undefined)
  if (!member) {
    await removeStorage('marlixToken')
    return undefined
  }
  await queryCompanyInfo(member)
  return member
}

/** Stores the level of the member's company, by which the vendor's shop lists its goods. */
async function queryCompanyInfo({ memberRoleLDtoList }: Partial<MxUserInfo>): Promise<void> {
  const [role] = listOf(memberRoleLDtoList)
  if (!role) return removeStorage('levelCode')
  const { appid, componentAppid, hotelGroupCode } = config
  const company = await mxPost<{ companyCode?: string; levelCode?: string } | null>(
    '/api/company/queryCompanyInfo.json',
    { appid, componentAppid, companyCode: role.companyCode, hotelGroupCode },
  ).catch(() => undefined)
  // If the request fails, the level stays as it was.
  if (company) setVisitorStorage('levelCode', company.companyCode ? (company.levelCode ?? '') : '')
}

/* ---------- promoting ---------- */

/** The visitor as a distributor. Purchases through their links are credited to them. */
export interface DistributorBase {
  id: string
  openid: string
  roleType?: string | number
  parentId?: string
}

/** The visitor's distributor record, if they have one: from the phone's storage, or else from the vendor. */
export async function getDistribution(): Promise<DistributorBase | undefined> {
  const known =
    getStorage<DistributorBase>('distributorBase') ||
    (getStorage<{ distributorBase?: DistributorBase }>('distributionUser') || {}).distributorBase
  return known?.id ? known : lookUpDistribution()
}

async function lookUpDistribution(): Promise<DistributorBase | undefined> {
  const { userInfo } = useStore()
  const unionid = userInfo.unionid || (userInfo.openId && (await fetchUnionId(userInfo.openId)))
  if (!unionid) return undefined
  const response = await mxGet<{ resultInfo?: (DistributorBase & { sta: string }) | null } | null>(
    '/api/distribution/getMxDistributorBase.json',
    { hotelGroupCode: config.hotelGroupCode, unionid },
  ).catch(() => undefined)
  // Another visitor may have signed in since.
  if (!response || useStore().userInfo.openId !== userInfo.openId) return undefined
  const found = response.resultInfo
  if (!found?.id || found.sta !== 'I') {
    await removeStorage('distributorBase')
    return undefined
  }
  const { openid, id, roleType, parentId } = found
  const distributor = { openid, id, roleType, parentId }
  setVisitorStorage('distributorBase', distributor)
  return distributor
}

/** Looks up the vendor's id of a visitor by their id in the operator's mini program. */
async function fetchUnionId(openId: string): Promise<string | undefined> {
  const { hotelGroupCode, hotelGroupId } = config
  const response = await mxGet<{ unionid?: string } | null>(
    '/api/wxMiniApp/getUserinfoByMiniOpenId.json',
    { hotelGroupCode, hotelGroupId, openType: 'WEIXIN', openid: openId, miniOpenId: openId },
    true,
  ).catch(() => undefined)
  return response?.unionid
}

/* ---------- messages about orders ---------- */

/** Loads the ids of message templates by their codes, which are joined by ",". An empty list if the request fails. */
export async function getTmplIds(codes: string): Promise<string[]> {
  const templates = await mxGet<{ templateId: string }[] | null>(
    '/api/microSoftWare/msgtemplate/getTmplIds.json',
    { codes, appid: config.appid },
    true,
  ).catch(() => undefined)
  return listOf(templates).map(({ templateId }) => templateId)
}

export { requestSubscription as requestMsg } from '@/kit/wechat'
