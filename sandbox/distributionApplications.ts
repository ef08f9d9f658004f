import type { Result } from '@/pages/distributor/api'
import type { ApplicationStatus } from '@/pages/distributor/application/api'
import type { Merchant } from '@/pages/distributor/centre/api'
import { applicationOf, members, visitorBy } from './distribution/members'
import { refuse, vendor, VendorResponse } from './server'
import { checkSms } from './verification'
import { hotels } from './world'

/** How members become distributors of the vendor. */

interface Sent {
  openId: string
  roleType: string
  memberId: string
  cardId?: string
  requestStr: string
  verifyId: string
  verifyCode: string
}

const departments = ['前厅部', '客房部', '餐饮部', '市场营销部', '工程部', '人力资源部']

export default [
  vendor.get<{ code: string; descript: string; hotelGroupCode: string | null }[]>(
    '/api/distribution/registerHotelList',
    () => [
      { code: '0', descript: 'Velmora酒店集团', hotelGroupCode: 'VELMORA' },
      // This hotel's record doesn't name its group.
      ...hotels.map(({ code, name }) => ({
        code,
        descript: name,
        hotelGroupCode: code === 'VH2002' ? null : 'VELMORA',
      })),
    ],
  ),
  vendor.get<{ code: string; name: string }[], { hotelCode: string }>(
    '/api/distribution/distributorDepListNew.json',
    // Small hotels have fewer departments.
    ({ params }) => {
      const { star } = hotels.find(({ code }) => code === params.hotelCode) ?? { star: 5 }
      return departments.slice(0, star + 1).map((name, index) => ({ code: `${params.hotelCode}-D${index + 1}`, name }))
    },
  ),

  vendor.post<Result, Sent>('/api/distribution/registerDistributorNew.json', ({ params, visitor }) => {
    if (visitor.member?.memberId !== params.memberId) refuse('会员不存在')
    const no = (resultMessage: string): Result => ({ resultCode: -1, resultMessage })
    const known = applicationOf(visitor)
    if (known?.sta === 'W') return no('您的申请正在审核中，请勿重复提交')
    if (known?.sta === 'I') return no('您已经是分销员')
    if (known?.sta === 'H') return no('您的分销资格已被停用，请联系客服')
    const { name, mobile, hotelCode } = JSON.parse(params.requestStr) as Record<string, string>
    if (!params.cardId) checkSms(mobile!, params.verifyCode, params.verifyId)
    const isStaff = `${params.roleType}` === '1'
    members.value = [
      ...members.value.filter((one) => one !== known),
      {
        visitorId: visitor.id,
        id: `90${visitor.id}`,
        roleType: `${params.roleType}`,
        sta: isStaff ? 'W' : 'I',
        name: name!,
        mobile: mobile!,
        hotelCode: hotelCode || '0',
        sells: false,
        taken: 0,
      },
    ]
    return { resultCode: 0, resultMessage: '' }
  }),

  vendor.get<ApplicationStatus, { openId?: string }>('/api/distribution/isDistributor.json', ({ params }) => {
    const visitor = visitorBy(params.openId)
    const found = visitor && applicationOf(visitor)
    if (!found || found.sta === 'I') return new VendorResponse({ result: 1, retVal: null, msg: '' })
    const { roleType, sta, remark } = found
    return new VendorResponse({ result: 0, retVal: { roleType, sta, remark }, msg: '' })
  }),

  vendor.get<null, { distributorId: string; memberId: string }>(
    '/api/distribution/activeDistributor.json',
    ({ params }) => {
      const found = members.value.find(({ id }) => id === params.distributorId) ?? refuse('分销员不存在')
      if (`70${found.visitorId}` !== params.memberId) refuse('该分销资格不属于您')
      found.sta = 'I'
      return null
    },
  ),
  vendor.get<null, { userId: string }>('/api/distribution/findDisInfoByUserId.json', ({ params }) =>
    members.value.some(({ id }) => id === params.userId) ? null : refuse(''),
  ),
  vendor.get<null>('/api/distribution/disBindUserId.json', () => refuse('')),
  vendor.get<Merchant[]>('/api/distribution/findDistributorAccount.json', () => [
    { name: 'Velmora酒店集团', sta: 'I', hotelId: 0 },
    { name: '篁坪乡村民宿合作社', sta: 'I', hotelId: 31 },
    { name: '清溪漂流', sta: 'A', hotelId: 32 },
  ]),
]
