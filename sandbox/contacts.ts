import type { DeliveryAddress } from '@/components/contacts/deliveryAddresses'
import type { NewTraveller, Traveller } from '@/components/contacts/travellers'
import type { ShippingAddress } from '@/components/contacts/shippingAddresses'
import type { IdCardReading } from '@/pages/myPKG/contacts/api'
import { encrypted, features, page, refuse, state, vendor, type PageQuery, type Visitor } from './server'
import { idNumbers } from './world'

/** The travellers that visitors have saved, by visitor. */
const travellers = state<Record<string, Traveller[]>>('travellers', () => ({
  1001: [
    person(1, '林疏桐', '13800001001', idNumbers.林疏桐, 1),
    person(2, '林见山', '13900006202', idNumbers.林见山),
    person(3, '苏晚晴', '13700006203', idNumber('529908199011264')),
    { ...person(4, 'Claire Moore', '13600006204', 'E51280937'), cardType: 1 },
  ],
  1003: [person(5, '石清和', '13800001003', idNumber('529902198903125'), 1)],
}))

const person = (number: number, name: string, phone: string, cardId: string, defaultSelection: 0 | 1 = 0) =>
  ({ contactId: `${8000 + number}`, name, phone, cardType: 0, cardId, defaultSelection }) satisfies Traveller

/** Completes a made-up identity card number from its first 15 digits. */
function idNumber(start: string): string {
  const digits = [...`${start}70`].map(Number)
  const sum = digits.reduce((total, digit, index) => total + digit * (2 ** (17 - index) % 11), 0)
  return digits.join('') + '10X98765432'[sum % 11]
}

const of = ({ id }: Visitor) => (travellers.value[id] ??= [])
const find = (visitor: Visitor, { contactId }: Pick<Traveller, 'contactId'>) =>
  of(visitor).find((one) => `${one.contactId}` === `${contactId}`) ?? refuse('联系人不存在')

/** There is one default traveller at most. */
function keepOneDefault(visitor: Visitor, chosen: Traveller) {
  if (chosen.defaultSelection) for (const one of of(visitor)) if (one !== chosen) one.defaultSelection = 0
}

function check({ name, phone }: Partial<Traveller>) {
  if (!name?.trim() || !phone) refuse('姓名和手机号不能为空')
}

/** The people on the identity cards that visitors photograph. The photo decides which one it is. */
const people = [
  { name: '周云起', idCard: idNumber('529903199206184') },
  { name: '沈听澜', idCard: idNumber('529905198503172') },
  { name: '田禾', idCard: idNumber('529904200112056') },
]

function readPhoto(photo: File): IdCardReading {
  // Too small to be legible.
  if (photo.size < 2000) return { errorCode: '00005' }
  return { errorCode: '00000', ...people[photo.size % people.length] }
}

/** The visitors' delivery addresses, by visitor. */
const addresses = state<Record<string, ShippingAddress[]>>('shippingAddresses', () => ({
  1001: [
    {
      id: 6001,
      receiver: '林疏桐',
      mobile: '13800001001',
      province: '贵州省',
      city: '贵阳市',
      area: '观山湖区',
      address: '林城东路18号云栖苑6栋1单元1203室',
      isDefault: 'T',
    },
    {
      id: 6002,
      receiver: '林见山',
      mobile: '13900006202',
      province: '四川省',
      city: '成都市',
      area: '锦江区',
      address: '望平街道滨河路77号',
      isDefault: 'F',
    },
  ],
  1006: [
    {
      id: 6003,
      receiver: '田知秋',
      mobile: '13800001006',
      province: '贵州省',
      city: '铜仁市',
      area: '碧江区',
      address: '环北街道锦江南路9号',
      isDefault: 'T',
    },
  ],
}))

/** The operator's own list of addresses. It doesn't include those that were added in the app. */
const delivery: Record<string, DeliveryAddress[]> = {
  1001: [
    {
      id: '6101',
      name: '林疏桐',
      phone: '13800001001',
      areaName: '贵州省贵阳市观山湖区',
      areaCode: '520115000000',
      address: '林城东路18号云栖苑6栋1单元1203室',
      defaultSelection: 1,
    },
    {
      id: '6102',
      name: '林见山',
      phone: '13900006202',
      areaName: '四川省成都市锦江区',
      areaCode: '510104000000',
      address: '望平街道滨河路77号',
      defaultSelection: 0,
    },
  ],
}

export default [
  features.post<{ records: DeliveryAddress[]; total: number }, PageQuery & { userId?: string }>(
    '/merchant/user-address/queryForPage',
    ({ params, visitor }) => {
      if (params.userId !== visitor.mchUserId) refuse('只能查看自己的地址')
      return page(delivery[visitor.id] ?? [], params)
    },
  ),
  features.post<string>('/merchant/contact/queryList', ({ visitor }) =>
    encrypted<Traveller[]>([...of(visitor)].sort((a, b) => (b.defaultSelection ?? 0) - (a.defaultSelection ?? 0))),
  ),
  features.post<string, Pick<Traveller, 'contactId'>>('/merchant/contact/queryContact', ({ params, visitor }) =>
    encrypted<Traveller>(find(visitor, params)),
  ),
  features.post<Traveller, NewTraveller>('/merchant/contact/createContact', ({ params, visitor }) => {
    check(params)
    const traveller: Traveller = { ...params, contactId: `${Date.now()}` }
    of(visitor).push(traveller)
    keepOneDefault(visitor, traveller)
    return traveller
  }),
  features.post<string, Traveller>('/merchant/contact/updateContact', ({ params, visitor }) => {
    check(params)
    const traveller = Object.assign(find(visitor, params), params)
    keepOneDefault(visitor, traveller)
    return `${traveller.contactId}`
  }),
  features.post<null, Pick<Traveller, 'contactId'>>('/merchant/contact/deleteContact', ({ params, visitor }) => {
    travellers.value[visitor.id] = of(visitor).filter((one) => one !== find(visitor, params))
    return null
  }),
  features.post<never>('/merchant/ocr/idCardOcr', async ({ request, visitor }) => {
    const photo = visitor && (await request.formData()).get('file')
    return Response.json(photo instanceof File ? readPhoto(photo) : { errorCode: 'A0400' })
  }),

  vendor.get<ShippingAddress[]>('/api/member/shippingAddress.json', ({ visitor }) => addresses.value[visitor.id] ?? []),
  vendor.post<null, ShippingAddress>('/api/member/shippingAddress', ({ params, visitor }) => {
    const { id, receiver, mobile, province, city, area, address, isDefault } = params
    if (!receiver || !mobile || !area || !address) refuse('地址信息不完整')
    const all = (addresses.value[visitor.id] ??= [])
    const saved = { id: id || Date.now(), receiver, mobile, province, city, area, address, isDefault }
    const at = all.findIndex((one) => one.id === saved.id)
    if (id && at < 0) refuse('地址不存在')
    if (isDefault === 'T') for (const one of all) one.isDefault = 'F'
    all.splice(id ? at : 0, id ? 1 : 0, saved)
    return null
  }),
  vendor.delete<null, Pick<ShippingAddress, 'id'>>('/api/member/shippingAddress', ({ params, visitor }) => {
    const all = addresses.value[visitor.id] ?? []
    const at = all.findIndex((one) => one.id === params.id)
    if (at < 0) refuse('地址不存在')
    all.splice(at, 1)
    return null
  }),
]
