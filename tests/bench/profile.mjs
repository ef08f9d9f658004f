// Prints what `measure.mjs` is to measure, for a visitor who comes back on the same day:
//   npm start &
//   node tests/bench/profile.mjs > /tmp/velmora.json && node ../shared/bench/measure.mjs http://127.0.0.1:4173 /tmp/velmora.json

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

const profile = {
  name: 'velmora',
  home: '/',
  tap: { on: '.navbar .search button', ready: '.search-box input' },
  pages: [
    '/#/pages/serve/main',
    '/#/pages/indexPKG/globalSearch/main',
    '/#/pages/search/main',
    '/#/pages/indexPKG/productRecomment/main',
    '/#/pages/plexa/pages/wechat?id=7101',
    '/#/pages/openSetting/main',
    '/#/pages/webView/main?url=%2F',
    '/#/pages/h5PKG/h5Map/main',
    '/#/pages/serve/main',
    '/#/pages/home/main',
  ],
  localStorage: { openingPageDate: JSON.stringify(today), city: JSON.stringify(city) },
}

console.log(JSON.stringify(profile, null, 2))
