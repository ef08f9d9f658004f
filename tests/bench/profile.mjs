// Prints the profile for `measure.mjs`: a visitor who is signed in and comes back on the same day.

const today = new Date().toLocaleDateString('sv')
const city = {
  areaCode: '529901000000',
  id: '1',
  value: '1',
  name: '霁城',
  text: '霁城',
  latitude: 27.7214,
  longitude: 109.1886,
  tmpMin: '14',
  tmpMax: '22',
}

const response = await fetch('http://127.0.0.1:4173/api/sandbox/signIn', {
  method: 'POST',
  headers: { 'Content-Type': 'application/json' },
  body: '{}',
})
const { data: userInfo } = await response.json()
const remembered = {
  openingPageDate: today,
  city,
  token: userInfo.token,
  userInfo,
  mxUserInfo: JSON.parse(userInfo.mxResult).retVal,
}

const profile = {
  name: 'velmora',
  home: '/',
  tap: { on: '.slides .slide', ready: '.scenic-landing h1' },
  pages: [
    '/#/pages/serve/main',
    '/#/pages/scenicPKG/detail/main?id=1001',
    '/#/pages/scenicPKG/marlixTicket/ticketOrder?productCode=SQGZ-Y',
    '/#/pages/plexa/pages/wechat?id=7101',
    '/#/pages/scenic/main?id=1002',
    '/#/pages/indexPKG/productRecomment/main',
    '/#/pages/myPKG/contacts/main',
    '/#/pages/myPKG/invoice/invoice-records',
    '/#/pages/myPKG/invite/main?id=winter',
    '/#/pages/scenicPKG/detail/main?id=1003',
  ],
  list: { path: '/#/pages/myPKG/evaluate/list?hotelCode=VH2001&commentSrc=ROOM', item: '.review-entry', count: 60 },
  localStorage: Object.fromEntries(Object.entries(remembered).map(([key, value]) => [key, JSON.stringify(value)])),
}

console.log(JSON.stringify(profile, null, 2))
