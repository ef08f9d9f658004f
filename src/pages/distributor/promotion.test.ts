import { beforeEach, expect, it } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { codeLink, fanInvitation, promotionPage } from './promotion'

const distributor = { id: '12', openid: 'abc', appid: 'wx1' }

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})

it.each([
  ['hotel', 'H001', 'hotelDetailQRCode?code=H001&distributorId=12&distributorOpenId=abc'],
  ['ticket', 'T&1', 'ticketDetailQRCode?productCode=T%261&distributorId=12&distributorOpenId=abc'],
  ['package', 'P1', 'packDetailQRCode?productCode=P1&distributorId=12&distributorOpenId=abc'],
  ['goods', 7, 'shopDetailQRCode?id=7&distributorId=12&distributorOpenId=abc&shareOpenId=me'],
] as const)('adds the distributor to the link in a code for a %s', (kind, id, link) => {
  useStore().setUserInfo({ openId: 'me' })
  expect(codeLink(kind, id, distributor)).toBe(`${settings.SCAN_QRCODE_URL}/${link}`)
})

it('leaves out the visitor who shares goods if the messaging platform doesn’t know them', () => {
  expect(codeLink('goods', 7, distributor)).not.toContain('shareOpenId')
})

it('identifies a distributor without an account on the messaging platform by their id alone', () => {
  const unlinked = { id: '12', openid: '' }
  expect(codeLink('hotel', 'H001', unlinked)).toMatch(/code=H001&distributorId=12$/)
  expect(promotionPage('ticket', 'T1', unlinked)).toMatch(/productCode=T1&distributorId=12$/)
})

it.each([{}, { openid: 'abc' }])('makes no links without the distributor’s id: %o', (unknown) => {
  expect(codeLink('ticket', 'T1', unknown)).toBeUndefined()
  expect(promotionPage('ticket', 'T1', unknown)).toBeUndefined()
})

it('puts three values into one parameter of an invitation, with "F" if the switch is unknown', () => {
  const page = '/pages/distributor/becomeFans?isOpenDevelopedFansBeDistribotorDirectly='
  expect(fanInvitation(distributor, 'T')).toEqual({
    page: `${page}T,12,wx1`,
    link: `${settings.H5_HOST}/#${page}T,12,wx1`,
  })
  expect(fanInvitation({ id: '12' })?.page).toBe(`${page}F,12,`)
  expect(fanInvitation({}, 'T')).toBeUndefined()
})
