import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import account from '../../../../sandbox/account'
import memberCards from '../../../../sandbox/memberCards'
import { signIn, userRecord, visitors } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import { beginSession } from '@/utils/visitor/session'
import memberCardInfo from './memberCardInfo.vue'
import memberCardPayCode from './memberCardPayCode.vue'
import { groupByMonth } from './points'
import setNewPassword from './setNewPassword.vue'
import sign from './sign.vue'

const PKG = '/pages/myPKG/memberCard'
beforeAll(() =>
  startPages({
    [`${PKG}/memberCardPayCode`]: memberCardPayCode,
    [`${PKG}/memberCardInfo`]: memberCardInfo,
    [`${PKG}/setNewPassword`]: setNewPassword,
    [`${PKG}/sign`]: sign,
  }),
)

let sent: Request[]
/** The parameters of the requests to one of the vendor's paths, newest last. */
async function asked(path: string) {
  const bodies = await Promise.all(
    sent.filter(({ method }) => method === 'POST').map((request) => request.clone().json()),
  )
  return bodies
    .filter((body: { path?: string }) => body.path?.includes(path))
    .map(({ bodyParams, queryParams }) => JSON.parse(bodyParams ?? queryParams))
}

// Sign in the member with three cards.
beforeEach(async () => {
  sent = answerFetch(...memberCards, ...account)
  const visitor = visitors.value.find(({ id }) => id === '1006')!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  await relaunch('/pages/home/main')
})

afterEach(() => void vi.useRealTimers())

const waitFor = <T>(check: () => T) => vi.waitFor(check, 5000)
const digits = () => document.querySelector('.digits')?.textContent

it('removes the pay code at once when another card is chosen, and loads the code of that card', async () => {
  const [, second] = useStore().mxUserInfo.cardListDto!
  await open(`${PKG}/memberCardPayCode`)
  await waitFor(() => expect(digits()).toMatch(/^6288/))
  const old = digits()
  useStore().setMxMemberCardInfo(second!)
  await nextTick()
  expect(digits()).toBeUndefined()
  await waitFor(() => expect(digits()).toMatch(/^6288/))
  expect(digits()).not.toBe(old)
  expect(document.body.textContent).toContain(second!.cardNo)
  expect((await asked('generatePayCodeForCard')).map(({ cardId }) => cardId)).toEqual(['6001', '6002'])
})

it('lists this month’s movements of the chosen card, and reloads the list for another card', async () => {
  vi.setSystemTime('2028-02-29T15:59:00Z')
  const [, second] = useStore().mxUserInfo.cardListDto!
  await open(`${PKG}/memberCardInfo`)
  await waitFor(() => expect(document.body.textContent).toContain('没有更多了'))
  useStore().setMxMemberCardInfo(second!)
  await waitFor(async () => expect(await asked('getAccountIncludeTreatList')).toHaveLength(2))
  expect(await asked('getAccountIncludeTreatList')).toMatchObject(
    ['6001', '6002'].map((cardId) => ({ cardId, firstResult: 0, beginDate: '2028-02-01', endDate: '2028-02-29' })),
  )
})

it('sets the password of the chosen card only once, and only for a verified phone number', async () => {
  const [, , third] = useStore().mxUserInfo.cardListDto!
  useStore().setMxMemberCardInfo(third!)
  void open(`${PKG}/setNewPassword`, { type: 'chuzhi', mobile: '13800001006' })
  await waitFor(() => expect(shownUrl()).toBe(`${PKG}/forgetPassword?type=chuzhi`))

  await open(`${PKG}/setNewPassword`, { type: 'chuzhi' }, undefined, { verifiedMobile: '13800001006' })
  for (const input of document.querySelectorAll('input')) {
    input.value = '246810'
    input.dispatchEvent(new Event('input'))
  }
  const form = document.querySelector('form')!
  for (let taps = 0; taps < 2; taps++) form.dispatchEvent(new Event('submit'))
  await waitFor(async () => expect(await asked('changeCardPass')).toHaveLength(1))
  expect(await asked('changeCardPass')).toMatchObject([{ cardId: '6003', mobile: '13800001006' }])
})

it('opens the membership page instead of the check-in for a signed-in visitor who isn’t a member', async () => {
  useStore().setMxUserInfo({})
  await open(`${PKG}/sign`)
  await waitFor(() => expect(layer.dialogs[0]?.options.content).toBe('签到仅对会员开放，您的账号还不是会员'))
  layer.dialogs[0]!.answer(true)
  await waitFor(() => expect(shownUrl()).toBe('/pages/member/main'))
  expect(await asked('getToken')).toEqual([])
})

it('groups points by month in the order in which the months first occur', () => {
  const entries = ['2026-05-03', '2026-04-28', '2026-05-20'].map((pointGenDate) => ({ pointGenDate }))
  const [may, april, late] = entries
  expect(groupByMonth(entries)).toEqual([
    { month: '2026-05', entries: [may, late] },
    { month: '2026-04', entries: [april] },
  ])
})
