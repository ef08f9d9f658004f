import type { MxUserInfo } from '@/store/types'
import type { DistributorBase } from '@/utils/marlix/member'
import { findDistributor } from './distribution/members'
import { refuse, vendor, visitors } from './server'

/** The vendor's members, and which of them promote its products. */

const findBy = (key: 'openId' | 'memberId', value?: string) =>
  visitors.value.find((visitor) => value && value === (key === 'openId' ? visitor.openId : visitor.member?.memberId))

const unionIdOf = ({ id }: { id: string }) => `union-${id}`

export default [
  vendor.get<Partial<MxUserInfo>, { memberId: string }>(
    '/api/member/refreshMemberInfo.json',
    ({ params }) => findBy('memberId', params.memberId)?.member ?? refuse('会员不存在'),
  ),
  vendor.post<{ companyCode: string; levelCode: string }, { companyCode: string }>(
    '/api/company/queryCompanyInfo.json',
    ({ params }) => ({ companyCode: params.companyCode, levelCode: 'AGENCY' }),
  ),

  vendor.get<{ unionid?: string }, { openid: string }>('/api/wxMiniApp/getUserinfoByMiniOpenId.json', ({ params }) => {
    const visitor = findBy('openId', params.openid)
    return { unionid: visitor && unionIdOf(visitor) }
  }),
  vendor.get<{ resultInfo: (DistributorBase & { sta: string }) | null }, { unionid?: string }>(
    '/api/distribution/getMxDistributorBase.json',
    ({ params }) => {
      const visitor = visitors.value.find((one) => unionIdOf(one) === params.unionid)
      const distributor = visitor && findDistributor(visitor)
      if (!distributor) return { resultInfo: null }
      const { id, roleType, sta } = distributor
      return { resultInfo: { id, openid: visitor.openId, roleType, parentId: '', sta } }
    },
  ),

  vendor.get<{ templateId: string }[], { codes: string }>(
    '/api/microSoftWare/msgtemplate/getTmplIds.json',
    ({ params }) => params.codes.split(',').map((code) => ({ templateId: `template-${code}` })),
  ),
]
