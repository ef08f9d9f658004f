import { expect, it } from 'vitest'
import { isVendorPage, readAddress, withSignIn } from './address'

const times = (count: number, text: string): string => (count ? times(count - 1, encodeURIComponent(text)) : text)

it.each([
  ['https://a.cn/x', 'https://a.cn/x'],
  [times(3, 'https://a.cn/x?name=雾 屏'), 'https://a.cn/x?name=雾 屏'],
  // Encoded parts of the URL itself stay encoded.
  [times(1, 'https://a.cn/?to=https%3A%2F%2Fb.cn%2F%3Fx%3D1'), 'https://a.cn/?to=https%3A%2F%2Fb.cn%2F%3Fx%3D1'],
  ['https://a.cn/?off=50%', 'https://a.cn/?off=50%'],
  ['50%', undefined],
  ['javascript:alert(1)', undefined],
  [times(2, 'javascript:alert("https://a.cn")'), undefined],
  ['data:text/html,hello', undefined],
  ['/pages/home/main', undefined],
  ['https://', undefined],
  [undefined, undefined],
])('reads from the link %s the URL %s', (text, address) => {
  expect(readAddress(text)).toBe(address)
})

const signIn = { token: 't&1', appid: 'wx1', miniProgramOpenid: '' }
const added = 'token=t%261&appid=wx1&miniProgramOpenid='

it.each([
  ['https://v.cn/page?x=1', `https://v.cn/page?x=1&${added}`],
  ['https://v.cn/page?token=old&x=%E9%9B%BE', `https://v.cn/page?x=%E9%9B%BE&${added}`],
  ['https://v.cn/?/#/home', `https://v.cn/?/#/home?${added}`],
  ['https://v.cn/?/#/home?x=1', `https://v.cn/?/#/home?x=1&${added}`],
  ['https://v.cn/page?x=1#/card', `https://v.cn/page?x=1&${added}#/card`],
  ['https://v.cn/page', 'https://v.cn/page'],
])('adds the visitor’s sign-in to %s', (address, signedIn) => {
  expect(withSignIn(address, signIn)).toBe(signedIn)
})

it.each([
  ['https://m.vendor.cn/card?x=1', true],
  ['http://m.vendor.cn/card?x=1', false],
  ['https://m.vendor.cn.evil.cn/?x=1', false],
  ['https://m.vendor.cn@evil.cn/?x=1', false],
  ['https://m.vendor.cn:8443/?x=1', false],
])('says whether %s is a page of the vendor: %s', (address, may) => {
  expect(isVendorPage(address, ['https://m.vendor.cn'])).toBe(may)
})
