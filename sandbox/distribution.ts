import type { DistributorRecord, Result } from '@/pages/distributor/api'
import { accountOf, inUnits } from './distribution/earnings'
import { countFans } from './distribution/fans'
import type { Period } from './distribution/fans'
import { applicationOf, findDistributor, members, recordOf, visitorBy } from './distribution/members'
import type { Member } from './distribution/members'
import { pageOptions } from './distribution/options'
import { placeOf } from './distribution/ranking'
import { refuse, vendor, VendorResponse, visitors, web } from './server'

/** The vendor's distribution centre: its distributors, and the options that the operator has set for it. */

type Items = { item: string; setValue: string }
const chosen = ({ item }: { item: string }): Result<null, Items> => ({
  resultCode: 0,
  resultInfos: item.split(',').map((name) => ({ item: name, setValue: pageOptions[name] ?? '' })),
})

export default [
  vendor.get<DistributorRecord, Period & { memberId: string }>(
    '/api/distribution/myDistributionCenter.json',
    ({ params }) => {
      const visitor = visitors.value.find(({ member }) => member?.memberId === params.memberId) ?? refuse('会员不存在')
      const distributor = findDistributor(visitor)
      return distributor
        ? {
            ...recordOf(distributor, inUnits(distributor, accountOf(distributor).total), placeOf(distributor)),
            ...countFans(distributor.id, params),
          }
        : { distributorBase: null, fansNum: 0, totalOrder: 0 }
    },
  ),
  /** The state of an application is in `msg`, not in the data. */
  vendor.get<null, { openId?: string }>('/api/distribution/fillInformation.json', ({ params }) => {
    const visitor = visitorBy(params.openId)
    const sta = visitor && applicationOf(visitor)?.sta
    return new VendorResponse({ result: 1, retVal: null, msg: sta && sta !== 'I' ? sta : '' })
  }),

  vendor.get<Result<null, Items>, { item: string }>('/api/distribution/pageSysOption.json', ({ params }) =>
    chosen(params),
  ),
  vendor.post<Result<null, Items>, { item: string }>('/hotelapi/distributionNew/pageSysOption', ({ params }) =>
    chosen(params),
  ),
  vendor.get<{ key: string; value: string }[], { key: string }>(
    '/api/distribution/findDistributorConfig',
    ({ params }) => params.key.split(',').map((key) => ({ key, value: '' })),
  ),
  vendor.post<null, { type: string }>(
    '/hotelapi/distributionCenterConfig/findDistributorCenterPageConfigInfo',
    ({ params }) => {
      const componentsInfo = params.type === 'bottomBar' ? JSON.stringify({ settings: { style: 'round' } }) : ''
      return new VendorResponse({ result: 0, retVal: { resultInfo: { componentsInfo } }, msg: '' })
    },
  ),

  vendor.get<null>('/api/member/memberLoginByMobileAndOpenId.json', () => null),

  /** For tests: accepts or refuses an application, or changes a distributor. */
  web.post<null, Partial<Member> & { phone: string }>('sandbox/distributor', ({ params: { phone, ...changes } }) => {
    const visitor = visitors.value.find((one) => one.phone === phone) ?? refuse('该手机号未注册')
    const member = applicationOf(visitor) ?? refuse('没有分销申请')
    Object.assign(member, changes)
    members.value = [...members.value]
    return null
  }),
]
