import type { NewTraveller, Traveller } from '@/components/travellers'
import { encrypted, features, refuse, state, type Visitor } from './server'

/** The travellers that visitors have saved, by visitor. */
const travellers = state<Record<string, Traveller[]>>('travellers', () => ({
  1001: [
    person(1, '林疏桐', '13800001001', idNumber('529901198804123'), 1),
    person(2, '林见山', '13900006202', idNumber('529902201507083')),
    person(3, '苏晚晴', '13700006203', idNumber('529908199011264')),
    { ...person(4, 'Claire Moore', '13600006204', 'E51280937'), cardType: 1 },
  ],
  1003: [person(5, '石清和', '13800001003', idNumber('529902198903125'), 1)],
}))

const person = (number: number, name: string, phone: string, cardId: string, defaultSelection: 0 | 1 = 0) =>
  ({ contactId: `${8000 + number}`, name, phone, cardType: 0, cardId, defaultSelection }) satisfies Traveller

/** A number of the made-up destination, from its first 15 digits. */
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

export default [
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
]
