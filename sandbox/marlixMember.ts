import type { MxUserInfo } from '@/store/types'
import type { DistributorBase } from '@/utils/marlixMember'
import { refuse, vendor, visitors } from './server'

/** The vendor's members, and which of them promote what it sells. */

const findBy = (key: 'openId' | 'memberId', value?: string) =>
  visitors.value.find((visitor) => value && value === (key === 'openId' ? visitor.openId : visitor.member?.memberId))

const unionIdOf = ({ id }: { id: string }) => `union-${id}`

/** The accounts of distributors. */
const distributors = ['1001', '1003']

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
      if (!visitor || !distributors.includes(visitor.id)) return { resultInfo: null }
      return { resultInfo: { id: `90${visitor.id}`, openid: visitor.openId, roleType: '2', parentId: '', sta: 'I' } }
    },
  ),

  vendor.get<{ templateId: string }[], { codes: string }>(
    '/api/microSoftWare/msgtemplate/getTmplIds.json',
    ({ params }) => params.codes.split(',').map((code) => ({ templateId: `template-${code}` })),
  ),
]
