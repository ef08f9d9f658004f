import { create } from 'qrcode'
import { Drawing, mix, seededRandom } from './draw'
import { face } from './faces'
import { lights, type Hour } from './light'
import { button, mark, nothing, stamp, text, tones, type Look, type Tone } from './marks'
import { outline, peaks, range } from './nature'
import { scenes, type Subject } from './scenery'
import { signs, type Sign } from './signs'
import { games } from './games'

/** The small icons on the app's screens: path without its extension, icon, colour and look. */
const small = `
public/t-collect star white line
public/t-collect-a star gold solid
public/wenjuan list blue soft
public/rescue-list list ink line
public/rescue-wd compass blue line

scenic/icon-mute1 volume white line
scenic/icon-mute2 mute white line
scenic/voice volume blue disc
scenic/voice-play pause green disc
scenic/icon-time clock grey line
scenic/icon-location pin grey line
scenic/icon-phone phone grey line
scenic/icon-arrow-right more pale line
scenic/icon-volume volume orange line
scenic/live/play play white ring
scenic/live/full-screen full white line
scenic/live/time alarm grey line
scenic/audio-player/play play green ring
scenic/audio-player/pause pause green ring
scenic/audio-player/bars list ink line
scenic/audio-player/close close grey line
scenic/park/address-icon pin blue line
scenic/park/nav-icon navigate blue disc
scenic/park/car-icon car blue soft
scenic/park/car2-icon car green disc
scenic/park/edit-icon edit grey line
scenic/park/delete-icon trash grey line
scenic/park/add-icon add blue line
scenic/park/bdcp-icon edit blue line
scenic/park/pay-success-icon check green disc

chat/points star gold solid
chat/juli route grey line
chat/dingwei pin grey line
chat/send send blue disc
chat/order document ink line
chat/sx refresh blue line
chat/dz1 thumb grey line
chat/dz2 thumb blue line
chat/dc1 thumbDown grey line
chat/ckxq document blue disc
chat/tsdd edit orange disc

my/login/wechat chat white line
my/login/phone mobile white line
my/invite/share share green disc
my/invite/down poster blue disc
my/invite/close clear white line
my/invite/long-press thumb white line
member/memberCard/phone mobile grey line
member/memberCard/code shield grey line
components/contact/icon-clear clear pale line
components/contact/add-contact add blue line
components/contact/icon-edit edit grey line
components/notice-bar/notice bell orange line
app/notice volume blue line
app/notice-scenic volume orange line
components/map/current-location compass blue line
components/exchange-bar/like heart ink line
components/exchange-bar/like-active heart red solid
components/exchange-bar/star star ink line
components/exchange-bar/star-active star gold solid
components/exchange-bar/share share ink line
components/exchange-bar/share-active share green line
my/invoice/invoice-header-edit edit grey line
my/pay/vip-pay crown gold disc
my/shop/up thumb grey line
my/shop/up-active thumb red solid
my/shop/up-b-active thumb blue solid
my/shop/up-white thumb white line
my/shop/bottom thumbDown grey line
my/shop/bottom-active thumbDown ink solid
my/shop/bottom-b-active thumbDown blue solid
my/shop/bottom-white thumbDown white line
my/shop/icon-model-1 warning orange soft
my/shop/icon-model-2 shield green soft
my/shop/icon-success check green disc
my/coupon/cp-dikou money orange line
my/complaint/online edit blue soft
my/complaint/phone phone green soft
my/complaint/complaint edit orange soft
my/complaint/progress search blue soft
my/complaint/result document green soft
my/activity/icon-cry cry orange soft
my/activity/icon-noprize cry pale disc
my/activity/icon-close clear white line

shopPKG/share share white line
shopPKG/link link green disc
shopPKG/poster poster blue disc
shopPKG/close clear white line
shopPKG/assets/wifi wifi ink line
shopPKG/assets/park parking ink line
shopPKG/assets/traffic bus ink line
shopPKG/assets/reception bell ink line
shopPKG/assets/food bowl ink line
shopPKG/assets/entertainment game ink line
shopPKG/assets/business briefcase ink line
shopPKG/assets/other grid ink line
shopPKG/assets/phone phone green line
shopPKG/assets/share share white line
shopPKG/assets/close clear white line
shopPKG/assets/link link green disc
shopPKG/assets/poster poster blue disc
shopPKG/assets/shop shop ink line
shopPKG/assets/customer-service headset ink line
shopPKG/assets/alarm-clock alarm orange line
shopPKG/assets/check check green disc
shopPKG/assets/warning warning orange soft
shopPKG/assets/shop-default shop orange disc
shop/shop shop ink line
shop/icon/share share ink line
shop/icon/share2 share white line
shop/icon/store-logo shop orange disc
shop/shopping-cart/icon-checked check red disc
shop/shopping-cart/icon-cart cart ink line
shop/shopping-cart/icon-edit edit ink line
shop/shopping-cart/icon-delete trash grey line
distribution/images/up up grey line
distribution/images/upSure up red line
distribution/images/down down grey line
distribution/images/downSure down red line
distribution/images/isvip crown gold disc

hotelPKG/hotelDetail/vr vr violet disc
hotelPKG/hotelDetail/feedback chat blue disc
hotelPKG/home/home-1 up blue disc
hotelPKG/home/home-2 home blue disc
hotelPKG/order/group grid blue disc
hotelPKG/order/hotel bed blue disc
hotelPKG/order/top-0 calendar white line
hotelPKG/order/top-1 clock white line
hotelPKG/order/top-2 money white line
hotelPKG/order/top-3 calendar white line
hotelPKG/order/top-4 key white line
hotelPKG/order/top-5 clear white line
hotelPKG/order/top-6 calendar white line
hotelPKG/order/top-7 comment white line
hotelPKG/order/top-9 bed white line
hotelPKG/order/top-11 home white line
hotelPKG/keyword/hotkey star red line
hotelPKG/keyword/theme tag red line
hotelPKG/keyword/brand crown blue line
hotelPKG/keyword/business shop blue line
hotelPKG/keyword/scenic mountain blue line
hotelPKG/keyword/transportation bus blue line
hotelPKG/keyword/area pin ink line

service/icon/icon-man man blue line
service/icon/icon-women woman pink line
service/icon/diwei pin blue line
service/icon/yiliao medical green disc
service/icon/baojing police red disc
service/icon/faqi edit pale disc
service/icon/faqi-active edit blue disc
service/icon/chuli settings pale disc
service/icon/chuli-active settings blue disc
service/icon/pingjia star pale disc
service/icon/pingjia-active star blue disc

checkedPKG/login-number user grey line
checkedPKG/login-password lock grey line
checkedPKG/login-phone mobile grey line
checkedPKG/login-code shield grey line
checkedPKG/l-t-phone mobile blue soft
checkedPKG/l-t-number user blue soft
checkedPKG/tabbar-index list grey line
checkedPKG/tabbar-index-a list green line
checkedPKG/tabbar-code scan green disc
checkedPKG/tabbar-my user grey line
checkedPKG/tabbar-my-a user green solid
checkedPKG/home-check down blue line
checkedPKG/d-ddxx document blue soft
checkedPKG/d-cpxx ticket orange soft
checkedPKG/d-ykxx group green soft
checkedPKG/d-yyxx calendar violet soft
checkedPKG/my-out-login share red line

ugcPKG/search-icon search grey line
ugcPKG/wdgz-search-icon search grey line
ugcPKG/tab-home-icon book grey line
ugcPKG/tab-home-active-icon book green line
ugcPKG/tab-my-icon user grey line
ugcPKG/tab-my-active-icon user green solid
ugcPKG/tab-add-icon add green disc
ugcPKG/video-play-icon play white ring
ugcPKG/video-play-tag play white ring
ugcPKG/auth-icon check gold disc
ugcPKG/like-icon heart grey line
ugcPKG/like-active-icon heart red solid
ugcPKG/gl-address-icon pin green line
ugcPKG/gl-dz heart ink line
ugcPKG/gl-dz-active heart red solid
ugcPKG/gl-sc star ink line
ugcPKG/gl-sc-active star gold solid
ugcPKG/gl-fx share ink line
ugcPKG/sp-address-icon pin white line
ugcPKG/sp-dz heart white line
ugcPKG/sp-sc star white line
ugcPKG/male-icon man blue line
ugcPKG/female-icon woman pink line
ugcPKG/yhxx-ygz-icon check white line
ugcPKG/add-address-icon pin green line
ugcPKG/add-class-icon tag green line
ugcPKG/insert-icon image green line
video/play play white solid
video/pause pause white line
video/video-pause play white ring
video/xh heart white line
video/xh-active heart red solid
video/dz thumb white line
video/dz-active thumb red solid

playToolsPKG/dk-z thumb green line
playToolsPKG/dk-jl clock green line
playToolsPKG/dk-fx share white line
playToolsPKG/dk-dd pin green soft
playToolsPKG/dk-zp camera orange soft
playToolsPKG/r-loc pin grey line
playToolsPKG/r-pic image grey line
playToolsPKG/daohang-icon navigate blue disc
playToolsPKG/daka-point-icon camera green disc
playToolsPKG/fenxiang-icon share ink line
playToolsPKG/zan thumb grey line
playToolsPKG/zan-black thumb ink line
playToolsPKG/zan-active thumb red solid
playToolsPKG/icon/fx share ink line
playToolsPKG/icon/wydz-1 edit green disc
playToolsPKG/traffic/address-icon pin grey line
playToolsPKG/traffic/p-icon parking blue line
playToolsPKG/schedule/icon-type-0 bed blue soft
playToolsPKG/schedule/icon-type-1 mountain green soft
playToolsPKG/schedule/icon-type-2 home teal soft
playToolsPKG/schedule/icon-type-3 game violet soft
playToolsPKG/schedule/icon-type-4 bag red soft
playToolsPKG/schedule/icon-type-5 bus teal soft
playToolsPKG/schedule/icon-type-6 flag orange soft
playToolsPKG/schedule/icon-type-7 bed blue soft
playToolsPKG/schedule/icon-type-8 bowl orange soft
trip/icon-hill mountain green line
trip/icon-bed bed blue line
trip/icon-arrow more grey line
trip/icon-arrow-blue more blue line
indexPKG/wcShop-icon bag white line
indexPKG/parkDetail/icon-jfjl clock blue soft
indexPKG/parkDetail/icon-cpgl car green soft
indexPKG/parkDetail/icon-sfgz document orange soft

distributor/withdrew-icon money orange disc
distributor/withdrew-records-icon clock white line
distributor/riqi-icon calendar blue line
distributor/rank-icon chart orange line
distributor/wdye-tabbar-icon chart blue line
distributor/wdfs-tabbar-icon group blue line
distributor/tx-tabbar-icon wallet blue line
distributor/wdfx-tabbar-icon share blue line
coupon/gps pin red line
giftBag/icon-close clear ink line
giftBag/icon-vip crown gold disc
luckyWheel/tip question white line
luckyWheel/none cry pale disc
luckyWheel/gift gift red disc
luckyWheel/redRain/tip question white line
luckyWheel/redRain/close clear white line
`

const make = (width: number, height: number, draw: (d: Drawing) => unknown) => () => {
  const d = new Drawing(width, height)
  draw(d)
  return d
}

/** A landscape for the top of a page: calm behind the title, and fading into the page below. */
const head = (subject: Subject, hour: Hour, height = 460, ground = '#f4f6f9') =>
  make(750, height, (d) => {
    scenes[subject].draw(d, lights[hour], seededRandom(subject + hour))
    const dark = mix(lights[hour].near, '#10233a', 0.4)
    d.rect(
      0,
      0,
      750,
      height * 0.5,
      d.fade([
        [dark, 0.42],
        [dark, 0],
      ]),
    )
    if (ground) d.rect(0, int(height * 0.62), 750, height * 0.4, d.fade([[ground, 0], [ground, 0.7], ground]))
  })

/** A coloured header with hills in the same colour, for pages about orders, money and people. */
const hills = (from: string, to: string, height = 420, ground = '#f4f6f9') =>
  make(750, height, (d) => {
    d.rect(0, 0, 750, height, d.fade([from, to], 'across'))
    d.circle(610, 90, 150, '#ffffff', { opacity: 0.07 }).circle(690, 150, 90, '#ffffff', { opacity: 0.08 })
    const light = { ...lights.noon, far: mix(to, '#ffffff', 0.3), near: mix(from, '#ffffff', 0.08), mist: to }
    for (const [base, near] of [
      [0.78, 0.1],
      [0.92, 0.6],
    ] as const) {
      const random = seededRandom(from + base)
      range(d, light, random, outline(d, random, height * base, peaks(d, random, 4, height * 0.34), 1.3, 5, 18), {
        near,
        veil: 0.7,
      })
    }
    if (ground) d.rect(0, int(height * 0.7), 750, height, d.fade([[ground, 0], ground]))
  })

/** The background of a card, with a faint mountain in its corner. */
const panel = (width: number, height: number, from: string, to: string, radius = 20) =>
  make(width, height, (d) => {
    const edge = `M${radius} 0H${width - radius}q${radius} 0 ${radius} ${radius}V${height - radius}q0 ${radius}-${radius} ${radius}H${radius}q-${radius} 0-${radius}-${radius}V${radius}q0-${radius} ${radius}-${radius}Z`
    d.path(edge, d.fade([from, to], 'across'))
    d.within(edge, () => {
      const [x, y, s] = [width * 0.62, height, Math.min(width * 0.4, height) / 100]
      d.group({ transform: `translate(${int(x)} ${int(y)}) scale(${Math.round(s * 100) / 100})`, opacity: 0.3 }, () => {
        d.path('M-40 10 6-50Q14-60 22-50L70 10Z', '#ffffff').path('M20 10 62-74Q70-88 80-74L140 10Z', '#ffffff', {
          opacity: 0.7,
        })
      })
    })
  })

/** A link of half a row's width: its title and an icon. */
const way = (title: string, sign: Sign, from: string, to: string) =>
  make(340, 150, (d) => {
    d.rect(0, 0, 340, 150, d.fade([from, to], 'across'), { rx: 20 })
    text(d, title, 28, 88, 36, '#ffffff', { 'text-anchor': 'start' })
    d.shape('path', {
      d: signs[sign],
      fill: 'none',
      stroke: '#ffffff',
      'stroke-width': 1.5,
      opacity: 0.8,
      'stroke-linecap': 'round',
      'stroke-linejoin': 'round',
      transform: 'translate(234 36) scale(3.2)',
    })
  })

/** The background of a coupon, notched at the line where it is torn off. */
const coupon = (width: number, height: number, from: string, to: string, tear = 0.3) =>
  make(width, height, (d) => {
    const at = int(width * tear)
    d.path(
      `M16 0H${at - 14}a14 14 0 0 0 28 0H${width - 16}q16 0 16 16V${height - 16}q0 16-16 16H${at + 14}a14 14 0 0 0-28 0H16q-16 0-16-16V16Q0 0 16 0Z`,
      '#ffffff',
    )
    d.path(
      `M16 0H${at - 14}a14 14 0 0 0 14 14V${height - 14}a14 14 0 0 0-14 14H16q-16 0-16-16V16Q0 0 16 0Z`,
      d.fade([from, to], 'across'),
    )
    d.stroke(`M${at} 24V${height - 24}`, '#e6e8ee', 2, { 'stroke-dasharray': '2 8' })
  })

/** A link as a tile: its title, a line about its purpose, and an icon. */
const tile = (title: string, line: string, sign: Sign, from: string, to: string, width = 690, height = 200) =>
  make(width, height, (d) => {
    const unit = Math.min(height, width * 0.36)
    const [x, y] = [width - unit * 0.5, height - unit * 0.5]
    d.rect(0, 0, width, height, d.fade([from, to], 'across'), { rx: 20 })
    d.circle(x, y, unit * 0.34, '#ffffff', { opacity: 0.16 })
    d.shape('path', {
      d: signs[sign],
      fill: 'none',
      stroke: '#ffffff',
      'stroke-width': 1.5,
      'stroke-linecap': 'round',
      'stroke-linejoin': 'round',
      transform: `translate(${int(x - unit * 0.24)} ${int(y - unit * 0.24)}) scale(${Math.round(unit * 2) / 100})`,
    })
    // Small tiles are shown side by side. Their text is larger, to stay legible.
    const letter = width < 400 ? unit * 1.45 : unit
    text(d, title, unit * 0.2, unit * 0.46, letter * 0.19, '#ffffff', { 'text-anchor': 'start' })
    text(d, line, unit * 0.2, unit * (width < 400 ? 0.78 : 0.72), letter * 0.115, '#ffffff', {
      'text-anchor': 'start',
      'font-weight': 400,
      opacity: 0.85,
    })
  })

/** A page's banner: its title and a line of text on the left, an icon on the right. */
const flat = (title: string, line: string, sign: Sign, from: string, to: string) =>
  tile(title, line, sign, from, to, 702, 180)()

/** The front of a member card: calm on the left, behind its number. */
const memberCard = (subject: Subject, hour: Hour, dark: string, name: string) =>
  make(690, 400, (d) => {
    scenes[subject].draw(d, lights[hour], seededRandom(`card ${name}`))
    const veil = d.fade(
      [
        [dark, 0.8],
        [dark, 0.3],
      ],
      'across',
    )
    d.rect(0, 0, 690, 400, veil)
    brand(d, 40, 32, 70)
    text(d, 'Velmora', 128, 82, 34, '#f6dca6', { 'text-anchor': 'start' })
    if (name) text(d, name, 650, 80, 32, '#f6dca6', { 'text-anchor': 'end' })
  })

/** A QR code of the given size. */
function qrCode(d: Drawing, content: string, left: number, top: number, size: number) {
  const { modules } = create(content, { errorCorrectionLevel: 'M' })
  const unit = size / modules.size
  let dots = ''
  modules.data.forEach((dark, index) => {
    const [x, y] = [index % modules.size, Math.floor(index / modules.size)]
    if (dark)
      dots += `M${(left + x * unit).toFixed(1)} ${(top + y * unit).toFixed(1)}h${unit.toFixed(2)}v${unit.toFixed(2)}h-${unit.toFixed(2)}Z`
  })
  d.path(dots, '#101a2c')
}

/** The back of a printed card, with its number and its password. The QR code on it can be scanned. */
const printedCard = make(690, 380, (d) => {
  d.rect(0, 0, 690, 380, d.fade(['#dff0ff', '#f3f9ff'], 'across'))
  d.rect(45, 30, 600, 320, '#ffffff', { rx: 24, stroke: '#b9d7f2', 'stroke-width': 3 })
  d.rect(45, 62, 600, 46, '#2b3047')
  const words = { 'text-anchor': 'start', 'font-weight': 400 }
  text(d, '卡号', 80, 168, 26, tones.grey, words)
  text(d, '8800 2026 0001', 80, 208, 36, ink, { 'text-anchor': 'start' })
  text(d, '密码（刮开涂层）', 80, 262, 26, tones.grey, words)
  d.rect(80, 280, 230, 40, d.fade(['#b9bfcc', '#dfe3ea'], 'across'), { rx: 6 })
  d.stroke('M96 300h40M150 294h52M214 304h46', '#ffffff', 5, { opacity: 0.7 })
  qrCode(d, '880020260001', 450, 146, 160)
})

/** A card with the QR code of a group chat. The address in the code is made up. */
const groupCode = make(560, 720, (d) => {
  d.rect(0, 0, 560, 720, '#ffffff')
  brand(d, 238, 26, 64, blue)
  text(d, 'Velmora荟会员福利群', 280, 142, 34, ink)
  qrCode(d, 'https://work.example.com/group/velmora-members', 80, 190, 400)
  text(d, '扫一扫二维码，加入群聊', 280, 660, 28, tones.grey, { 'font-weight': 400 })
})

/** A short label on a coloured background. */
const badge = (content: string, from: string, to: string, ink = '#ffffff') =>
  make(content.length * 30 + 36, 48, (d) => {
    d.path(
      `M14 0H${d.width - 24}Q${d.width} 0 ${d.width} 24T${d.width - 24} 48H0V14Q0 0 14 0Z`,
      d.fade([from, to], 'right'),
    )
    if (content) text(d, content, d.width / 2 - 2, 34, 28, ink)
  })

const view = (subject: Subject, hour: Hour, width = 750, height = 560) =>
  make(width, height, (d) => scenes[subject].draw(d, lights[hour], seededRandom(subject + hour + width)))

/** An upright poster. Its lower right corner is left free for a QR code. */
const poster = (title: string, line: string, subject: Subject, hour: Hour) =>
  make(750, 1354, (d) => {
    scenes[subject].draw(d, lights[hour], seededRandom(title))
    const shade: [string, number][] = [
      ['#0d2b3a', 0.5],
      ['#0d2b3a', 0],
    ]
    d.rect(0, 0, 750, 620, d.fade(shade))
    text(d, title, 375, 250, 96, '#ffffff')
    text(d, line, 375, 336, 40, '#ffffff', { 'font-weight': 400 })
  })

const medal = (place: string, from: string, to: string) =>
  make(96, 110, (d) => {
    d.path('M22 52 8 102 34 92 48 110 62 92 88 102 74 52Z', mix(to, '#a33a1f', 0.3))
    d.circle(48, 42, 40, d.fade([from, to])).circle(48, 42, 31, 'none', {
      stroke: '#ffffff',
      'stroke-width': 3,
      opacity: 0.7,
    })
    text(d, place, 48, 57, 42, '#ffffff')
  })

/** The large picture of a result: an icon with a halo, and confetti for a success. */
const result = (sign: Sign, tone: Tone, width = 750, height = 420) =>
  make(width, height, (d) => {
    const colour = tones[tone]
    const [x, y] = [width / 2, height * 0.52]
    d.rect(0, 0, width, height, '#ffffff')
    for (const [r, opacity] of [
      [0.44, 0.06],
      [0.34, 0.1],
      [0.26, 0.16],
    ] as const)
      d.circle(x, y, height * r, colour, { opacity })
    d.circle(x, y, height * 0.19, d.fade([mix(colour, '#ffffff', 0.25), colour]))
    d.shape('path', {
      d: signs[sign],
      fill: 'none',
      stroke: '#ffffff',
      'stroke-width': 2.4,
      'stroke-linecap': 'round',
      'stroke-linejoin': 'round',
      transform: `translate(${int(x - height * 0.12)} ${int(y - height * 0.12)}) scale(${Math.round(height) / 100})`,
    })
    if (sign !== 'check') return
    const random = seededRandom(sign)
    const spread = (width / height) * 0.75
    for (let i = 0; i < 18; i++) {
      const angle = i * 0.35 + random.between(0, 0.2)
      const away = height * random.between(0.38, 0.62)
      d.rect(
        int(x + Math.cos(angle) * away * spread),
        int(y + Math.sin(angle) * away * 0.75),
        9,
        16,
        random.pick([tones.gold, tones.blue, tones.green, tones.red]),
        {
          rx: 3,
          opacity: 0.75,
          transform: `rotate(${random.whole(0, 90)} ${int(x + Math.cos(angle) * away * spread)} ${int(y + Math.sin(angle) * away * 0.75)})`,
        },
      )
    }
  })

/** Draws the app's logo, in white if `fill` is missing. */
function brand(d: Drawing, x: number, y: number, size: number, fill = '#ffffff') {
  d.group({ transform: `translate(${x} ${y}) scale(${size / 100})` }, () => {
    d.circle(50, 30, 10, '#ffd257')
    d.path('M-6 92 25 46Q30 39 35 46L54 74 42 92Z', fill, { opacity: 0.75 }).path(
      'M34 92 66 42Q72 34 78 42L110 92Z',
      fill,
    )
  })
}

const turning = (inside: (d: Drawing) => void, size: number) =>
  make(size, size, (d) => {
    d.shape(
      'style',
      {},
      '@keyframes t{to{transform:rotate(1turn)}}.t{animation:t 1s linear infinite;transform-origin:50% 50%}',
    )
    d.group({ class: 't' }, () => inside(d))
  })

const { ink, blue, green, red, orange } = tones

/** The larger pictures of the app's own screens, by path without the extension. */
const large: Record<string, () => Drawing> = {
  'public/empty': () => nothing('mountain'),
  'public/noimg': make(600, 450, (d) => {
    d.rect(0, 0, 600, 450, d.fade(['#e6eff7', '#f4f7fa']))
    d.circle(300, 168, 26, '#ffffff')
    d.path('M0 372 120 236Q150 204 180 236L252 318 344 196Q378 154 412 196L600 402V450H0Z', '#d3e1ee').path(
      'M0 410Q150 350 300 396T600 384V450H0Z',
      '#c5d7e7',
    )
  }),
  'public/avatar': make(200, 200, (d) => {
    d.rect(0, 0, 200, 200, d.fade(['#d5e9fb', '#b7d8f5']))
    d.circle(100, 82, 35, '#ffffff').path('M34 200Q36 132 100 132T166 200Z', '#ffffff')
  }),
  'public/my': make(200, 200, (d) => face(d, seededRandom('a traveller 7'))),
  'public/robot': make(200, 200, (d) => robot(d)),
  'app/logo': make(200, 200, (d) => {
    d.rect(0, 0, 200, 200, d.fade(['#0f6fd0', '#35b6e6'], 'across'), { rx: 48 })
    brand(d, 34, 34, 132)
  }),
  'app/illustration': make(600, 420, (d) => {
    d.within('M300 0Q560 0 590 190T300 420Q30 420 10 210T300 0Z', () =>
      scenes.ridges.draw(d, lights.morning, seededRandom('welcome')),
    )
  }),
  // Pale, because dark text is shown on it.
  'app/my-background': make(750, 520, (d) => {
    scenes.lake.draw(d, lights.morning, seededRandom('my own'))
    d.rect(0, 0, 750, 520, '#ffffff', { opacity: 0.55 })
  }),
  'app/share': view('ridges', 'morning', 500, 400),

  'home/opening': view('ridges', 'sunrise', 750, 1624),
  'home/banner-bg': make(750, 90, (d) => d.path('M0 40Q375 110 750 40V91H0Z', '#f4f6f9')),
  'home/icon-slide1': make(132, 132, (d) => {
    d.circle(66, 66, 64, '#ffffff')
    d.stroke('M48 42l22 24-22 24M72 42l22 24-22 24', blue, 9, { 'stroke-linejoin': 'round' })
  }),
  'home/icon-slide2': make(123, 72, (d) => {
    for (const [i, opacity] of [0.35, 0.65, 1].entries())
      d.stroke(`M${18 + i * 34} 14l20 22-20 22`, '#ffffff', 8, { opacity, 'stroke-linejoin': 'round' })
  }),
  'home/notice-icon-blue': make(120, 48, (d) => {
    d.rect(0, 0, 120, 48, d.fade(['#4aa6f2', blue], 'right'), { rx: 10 })
    text(d, '公告', 60, 35, 30, '#ffffff')
  }),
  'home/scenic-bg': panel(710, 860, '#d9eefc', '#f4fafe'),
  'home/hotel-bg': panel(710, 860, '#fdeedd', '#fffaf4'),
  'home/product-bg': panel(710, 860, '#dff4e4', '#f7fcf8'),
  'home/route-bg': panel(710, 860, '#e6e6fb', '#f9f9ff'),
  'home/zx-logo': make(160, 160, (d) => {
    d.circle(80, 80, 78, d.fade(['#4aa6f2', blue], 'across'))
    brand(d, 33, 30, 94)
  }),
  'index/notice-bg': hills('#1280e4', '#4fb4f0', 260, '#ffffff'),

  'indexPKG/product-recommend-item-bg': panel(690, 300, '#ffffff', '#f0f7fd'),
  'indexPKG/culture-panel-bg': panel(690, 320, '#8a4a32', '#c98a58'),
  'indexPKG/culture': view('town', 'gold', 750, 420),
  'indexPKG/good/header': view('tea', 'spring', 750, 320),
  'indexPKG/good/sold-out': () => stamp('已售罄', tones.grey),
  'indexPKG/food': view('town', 'night', 750, 420),
  'indexPKG/cultureDetail/bg': head('temple', 'gold', 560, '#fdf7ec'),
  'indexPKG/vmCulture/bg': make(750, 1624, (d) => {
    d.rect(0, 0, 750, 1624, '#f7efe0')
    d.inset(0, 0, 750, 620, (inner) => scenes.ridges.draw(inner, lights.ink, seededRandom('hall')))
    d.rect(0, 380, 750, 260, d.fade([['#f7efe0', 0], '#f7efe0']))
  }),
  'indexPKG/vmCulture/item1': tile('山水人文', '一方水土 一方故事', 'mountain', '#2c645a', '#6da28f'),
  'indexPKG/vmCulture/item2': tile('非遗技艺', '指尖上的传承', 'lantern', '#a8442f', '#dd8357'),
  'indexPKG/vmCulture/item3': tile('古寨建筑', '风雨桥畔看人家', 'museum', '#6b4a32', '#b98a5a'),
  'indexPKG/vmCulture/item4': tile('节庆民俗', '踏歌而来 尽兴而归', 'music', '#1d4f91', '#5a94cf'),
  'indexPKG/news/type-brand': tile('Velmora旅游', '', 'mountain', '#1d4f91', '#5a94cf', 330, 180),
  'indexPKG/news/type-gifts': tile('Velmora有礼', '', 'gift', '#a8442f', '#dd8357', 330, 180),
  'indexPKG/news/type-latest': tile('文旅动态', '', 'flag', '#2c645a', '#6da28f', 330, 180),
  'indexPKG/news/type-service': tile('出行提示', '', 'bus', '#6b4a32', '#b98a5a', 330, 180),
  'indexPKG/news/pic-header': head('ridges', 'noon', 420),
  'indexPKG/news/bg-news': panel(690, 520, '#e4f1fd', '#ffffff'),
  'indexPKG/news/vmInfo-bg': head('lake', 'noon', 480),
  'indexPKG/education/bg': head('terraces', 'spring', 480),
  'indexPKG/education/calendar-bg': head('temple', 'gold', 420),
  'indexPKG/education/calendar': way('研学日历', 'calendar', '#1272cf', '#4fb0f3'),
  'indexPKG/education/group': way('研学机构', 'museum', '#0f9a70', '#4ecb97'),
  'indexPKG/festivalActivities/big-audit-0': () => stamp('待审核', orange),
  'indexPKG/festivalActivities/big-audit-1': () => stamp('已通过', green),
  'indexPKG/festivalActivities/big-audit-2': () => stamp('未通过', red),
  'indexPKG/festivalActivities/big-audit-3': () => stamp('已取消', tones.grey),

  'my/invite/default-bg': head('flowers', 'spring', 900, '#fff6ef'),
  'my/invite/empty': () => nothing('document'),
  'my/banner': () => flat('入群享会员福利', '专属客服 · 活动早知道 · 群内折扣', 'group', '#0f8f78', '#59c9a5'),
  'my/distribution': () => flat('分享赚佣金', '好风景值得推荐，成交即有收益', 'share', '#d9482f', '#ff9a62'),
  'my/medal-0': medal('金', '#ffcf5c', '#f59a1d'),
  'my/medal-1': medal('银', '#d7deea', '#98a6bd'),
  'my/group-code': groupCode,
  'my/idCard': make(600, 380, (d) => {
    d.rect(2, 2, 596, 376, d.fade(['#e9f4fe', '#d3e8fb'], 'across'), { rx: 28, stroke: '#a9cdee', 'stroke-width': 4 })
    d.rect(392, 78, 160, 200, '#ffffff', { rx: 14 })
      .circle(472, 150, 38, '#b7d8f5')
      .path('M412 278Q414 208 472 208T532 278Z', '#b7d8f5')
    d.stroke('M56 96H250M56 146H180M56 196H320M56 246H260', '#8fbce6', 16).stroke('M56 326H520', '#b7d8f5', 18)
  }),
  'my/scan': make(160, 160, (d) => {
    d.shape('path', {
      d: signs.scan,
      fill: 'none',
      stroke: '#ffffff',
      'stroke-width': 1.6,
      'stroke-linecap': 'round',
      transform: 'scale(6.66)',
    })
  }),
  'my/invoice/add-invoice1': tile('平台订单开票', '门票、商品、研学等订单', 'invoice', '#1272cf', '#4fb0f3'),
  'my/invoice/add-invoice2': tile('酒店订单开票', '客房订单', 'bed', '#0f9a70', '#4ecb97'),
  'my/invoice/records-invoice': tile('开票记录', '查看进度与电子发票', 'list', '#e87a1f', '#ffb65c'),
  'my/invoice/add-invoice-1': () => mark('edit', 'blue', 'disc'),
  'my/invoice/add-invoice-1-inactive': () => mark('edit', 'pale', 'disc'),
  'my/invoice/add-invoice-2': () => mark('list', 'blue', 'disc'),
  'my/invoice/add-invoice-2-inactive': () => mark('list', 'pale', 'disc'),
  'my/pay/wx-pay': () => mark('chat', 'green', 'disc'),
  'my/pay/wechatPayIcon': () => mark('chat', 'green', 'disc'),
  'my/pay/aliPayIcon': make(72, 72, (d) => {
    d.rect(0, 0, 72, 72, blue, { rx: 16 })
    text(d, '¥', 36, 53, 46, '#ffffff')
  }),
  'my/pay-success': result('check', 'green'),
  'my/booking-success': result('check', 'blue'),
  'my/complaint/complaint-header': make(750, 320, (d) => {
    scenes.lake.draw(d, lights.jade, seededRandom('listening'))
    d.rect(
      0,
      0,
      750,
      320,
      d.fade(
        [
          ['#174f4a', 0.5],
          ['#174f4a', 0.1],
        ],
        'right',
      ),
    )
    text(d, '您的声音 我们在听', 48, 150, 46, '#ffffff', { 'text-anchor': 'start' })
    text(d, '投诉建议 及时受理', 48, 206, 28, '#ffffff', { 'text-anchor': 'start', 'font-weight': 400 })
  }),
  'my/coupon/cp-bg': hills('#f0563f', '#ff9a62', 520),
  'my/coupon/cp-info-bg': panel(690, 260, '#fff3e2', '#ffd9a8'),
  'my/coupon/cp-item-bg': coupon(690, 200, '#ff9a5a', '#f4573b'),
  'my/coupon/cp-null': () => nothing('coupon', 'orange'),
  'my/coupon/cp-shiyong': () => stamp('已使用', tones.grey),
  'my/coupon/cp-guoqi': () => stamp('已过期', tones.grey),
  'my/coupon/cp-zuofei': () => stamp('已作废', tones.grey),
  'member/banner': () => flat('会员商城', '积分当钱花，好物任你挑', 'bag', '#7a5523', '#d9a95a'),
  'member/memberCard/memberCard': memberCard('ridges', 'violet', '#1b1d3f', ''),
  'member/face/V1': memberCard('lake', 'morning', '#46566b', '银卡'),
  'member/face/V2': memberCard('terraces', 'gold', '#7a4d12', '金卡'),
  'member/face/V3': memberCard('ridges', 'night', '#161b2c', '铂金卡'),
  'member/images/bind-card': printedCard,

  'components/loading': turning(
    (d) =>
      d.path('M60 12a48 48 0 1 1-34 82', 'none', {
        stroke: blue,
        'stroke-width': 10,
        'stroke-linecap': 'round',
        opacity: 0.85,
      }),
    120,
  ),
  'components/map/pin': make(75, 120, (d) => {
    d.ellipse(37, 113, 15, 5, '#23283a', { opacity: 0.25 })
    d.path(
      'M37 114Q34 76 18 62 2 50 2 36A35 35 0 0 1 72 36Q72 50 56 62 40 76 37 114Z',
      d.fade(['#ff7a66', red]),
    ).circle(37, 36, 14, '#ffffff')
  }),
  'components/hexiaoCode/icon-used': () => stamp('已使用', '#ffffff'),
  'scenic/bg-header': head('pillars', 'morning', 460),
  'scenic/scenic-guide': tile('智慧导览', '语音讲解 · 线路推荐 · 一图畅游', 'map', '#0f8f78', '#59c9a5'),
  'scenic/icon-qjx': make(690, 332, (d) => {
    scenes.terraces.draw(d, lights.morning, seededRandom('around'))
    d.rect(0, 0, 690, 332, '#12303a', { opacity: 0.25 })
    d.circle(345, 156, 58, '#ffffff', { opacity: 0.25 })
    d.ellipse(345, 156, 44, 16, 'none', { stroke: '#ffffff', 'stroke-width': 5 })
    text(d, '720°', 345, 168, 32, '#ffffff')
  }),
  'scenic/qy/icon-ecologyFlag': badge('生态旅游', '#2fb765', '#7fcf5a'),
  'scenic/live/live-err': () => nothing('film'),
  'scenic/park/empty': () => nothing('car'),
  'scenic/park/map-mark-icon': marker('P', blue),
  'scenic/park/map2-market-icon': marker('P', blue),
  'scenic/park/map2-market-current-icon': marker('P', red),
  'scenic/status-full': crowd(3, '#ff4616'),
  'scenic/status-crowd': crowd(2, '#ff9500'),
  'scenic/status-free': crowd(1, '#22b938'),
  'chat/bg': make(750, 1624, (d) => {
    d.rect(0, 0, 750, 1624, d.fade(['#d3ebff', '#eef7fd', '#f4f6f9']))
    d.circle(640, 130, 220, '#ffffff', { opacity: 0.35 }).circle(80, 420, 160, '#ffffff', { opacity: 0.3 })
    d.path('M0 1624V1500Q190 1410 380 1480T750 1440V1624Z', '#dcedf8')
  }),
  'chat/tag': badge('', '#1280e4', '#4fb0f3'),
  'chat/service': make(200, 200, (d) => {
    d.shape(
      'style',
      {},
      '@keyframes n{50%{transform:translateY(-9px) rotate(3deg)}}.n{animation:n 1.8s ease-in-out infinite;transform-origin:50% 90%}',
    )
    d.group({ class: 'n' }, () => robot(d, false))
  }),

  'shop/shopping-cart/icon-check': make(72, 72, (d) =>
    d.circle(36, 36, 31, '#ffffff', { stroke: tones.pale, 'stroke-width': 4 }),
  ),
  'shop/shopping-cart/icon-checkDisable': make(72, 72, (d) =>
    d.circle(36, 36, 31, '#eceef4', { stroke: '#dfe2ea', 'stroke-width': 4 }),
  ),
  'shop/shopping-cart/icon-notlogin': () => nothing('user'),
  'shop/shopping-cart/icon-noproduct': () => nothing('cart', 'orange'),
  'shop/icon/re0': medal('1', '#ffcf5c', '#f59a1d'),
  'shop/icon/re1': medal('2', '#d7deea', '#98a6bd'),
  'shop/icon/re2': medal('3', '#f0b98c', '#c97a45'),
  'shop/poster-bg-orv': make(750, 1222, (d) => {
    d.rect(0, 0, 750, 1222, d.fade(['#1280e4', '#6cc5f2', '#bfe6f9']))
    // Text is shown on the white part.
    d.rect(26, 26, 698, 1170, '#ffffff', { rx: 24 })
  }),
  'shopPKG/assets/guide-miniprogram': make(460, 300, (d) => {
    d.path('M92 250Q300 240 392 62', 'none', {
      stroke: '#ffffff',
      'stroke-width': 7,
      'stroke-linecap': 'round',
      'stroke-dasharray': '4 18',
    })
    d.path('M358 78 404 30 422 94Z', '#ffffff')
    text(d, '点击右上角 分享给好友', 210, 290, 32, '#ffffff')
  }),
  'coupon/couponList/coupon-item-bg': coupon(690, 200, '#fff4ef', '#ffe5dc'),
  'coupon/couponList/img/used-status': () => stamp('已使用', tones.grey),
  'coupon/couponList/disable-status': () => stamp('已失效', tones.grey),
  'coupon/couponList/coupon-none': () => nothing('coupon', 'orange'),

  'hotel/cover': view('bridge', 'gold'),
  'hotel/images/avatar': make(200, 200, (d) => {
    d.rect(0, 0, 200, 200, d.fade(['#fde9d0', '#f7cf9f']))
    d.circle(100, 82, 35, '#ffffff').path('M34 200Q36 132 100 132T166 200Z', '#ffffff')
  }),
  'ticket/writeOff1': () => stamp('已失效', tones.grey),
  'ticket/writeOff2': () => stamp('已核销', red),

  'appointment/no-health': tile('健康申报', '入园前请如实填写', 'shield', '#0f9a70', '#4ecb97', 750, 280),
  'guide/bg-header': head('ridges', 'morning', 460),
  'service/icon/TOP0': medal('1', '#ffcf5c', '#f59a1d'),
  'service/icon/TOP1': medal('2', '#d7deea', '#98a6bd'),
  'service/icon/TOP2': medal('3', '#f0b98c', '#c97a45'),
  'service/icon/lujing': make(120, 24, (d) => d.stroke('M6 12H114', tones.pale, 5, { 'stroke-dasharray': '2 14' })),
  'service/icon/mp-null': make(690, 360, (d) => {
    d.rect(0, 0, 690, 360, '#eaf2f5')
    d.stroke('M-10 250Q180 190 330 250T700 170M210-10Q240 150 190 370M470-10Q430 170 520 370', '#ffffff', 22)
    d.path('M-10 60Q150 120 180-10H-10Z', '#d5ebd3').path('M560 370Q580 260 700 250V370Z', '#d5ebd3')
    d.path('M345 214S299 174 299 136a46 46 0 0 1 92 0C391 174 345 214 345 214Z', tones.pale).circle(
      345,
      136,
      17,
      '#ffffff',
    )
  }),

  'ugcPKG/my-bg': head('lake', 'violet', 520),
  'ugcPKG/nav-video-bg': tabs(0),
  'ugcPKG/nav-strategy-bg': tabs(1),

  'playToolsPKG/dk-ljdk': () => button('立即打卡', '#4fd36a', green, 690, 110),
  'playToolsPKG/dk-cover-bg': make(150, 180, (d) => {
    d.path('M75 176 56 146Q4 134 4 75A71 71 0 0 1 146 75Q146 134 94 146Z', '#ffffff', {
      stroke: green,
      'stroke-width': 7,
    })
  }),
  'playToolsPKG/r-top': head('ridges', 'spring', 420),
  'playToolsPKG/dk-head': head('pillars', 'sunrise', 520),
  'playToolsPKG/dzy_banner2': head('terraces', 'morning', 420),
  'playToolsPKG/dzy_dialog': hills('#1ba05a', '#74d58d', 300, '#ffffff'),
  'playToolsPKG/btn-zxfw': make(200, 72, (d) => d.rect(0, 0, 200, 72, d.fade(['#4aa6f2', blue], 'right'), { rx: 36 })),
  'playToolsPKG/nav-route-icon': make(240, 88, (d) =>
    d.rect(0, 0, 240, 88, d.fade(['#5ed07a', green], 'right'), { rx: 44 }),
  ),
  'playToolsPKG/nav-product-icon': make(240, 88, (d) =>
    d.rect(0, 0, 240, 88, d.fade(['#ffb65c', orange], 'right'), { rx: 44 }),
  ),
  'playToolsPKG/nav-my-icon': make(240, 88, (d) =>
    d.rect(0, 0, 240, 88, d.fade(['#5eb2f6', blue], 'right'), { rx: 44 }),
  ),
  'playToolsPKG/schedule/pic-nearby': title('周边推荐'),
  'playToolsPKG/schedule/pic-strategy': title('游玩攻略'),
  'playToolsPKG/schedule/pic-empty': () => nothing('route', 'green'),
  'trip/pic-1': view('bridge', 'morning'),
  'trip/pic-2': view('waterfall', 'noon'),
  'trip/pic-cover': view('tea', 'spring'),
  'foods/0': view('town', 'night', 750, 420),
  'foods/1': make(750, 900, (d) => {
    d.rect(0, 0, 750, 900, '#fff8ee')
    const plates: [string, Sign, string][] = [
      ['酸汤鱼', 'bowl', '#e8704c'],
      ['糯米饭', 'bowl', '#f2a531'],
      ['高山云雾茶', 'cup', '#3f9a5f'],
      ['竹笋腊味', 'bamboo', '#6b9a3c'],
    ]
    for (const [i, [name, sign, colour]] of plates.entries()) {
      const y = 40 + i * 212
      d.rect(30, y, 690, 186, '#ffffff', { rx: 24 }).circle(130, y + 93, 62, mix(colour, '#ffffff', 0.8))
      d.shape('path', {
        d: signs[sign],
        fill: 'none',
        stroke: colour,
        'stroke-width': 1.6,
        'stroke-linecap': 'round',
        'stroke-linejoin': 'round',
        transform: `translate(94 ${y + 57}) scale(3)`,
      })
      text(d, name, 224, y + 84, 34, ink, { 'text-anchor': 'start' })
      d.stroke(`M230 ${y + 122}H560`, '#efe6d8', 14)
    }
  }),

  'distributor/fxsq-header-bg': hills('#e0452f', '#ff9a62', 400),
  'distributor/kftg-bg': tile('客房推广', '分享客房赚佣金', 'bed', '#1272cf', '#4fb0f3', 336, 180),
  'distributor/sptg-bg': tile('商品推广', '好物分享有礼', 'bag', '#e87a1f', '#ffb65c', 336, 180),
  'distributor/empty-icon': () => nothing('group', 'orange'),
  'distributor/rank-1': medal('1', '#ffcf5c', '#f59a1d'),
  'distributor/rank-2': medal('2', '#d7deea', '#98a6bd'),
  'distributor/rank-3': medal('3', '#f0b98c', '#c97a45'),
  'distribution/images/aliBg': view('ridges', 'jade'),
  'distribution/images/aliRoom': poster('云隐山居', '支付宝订房 · 免押入住', 'ridges', 'morning'),
  'distribution/images/aliShop': poster('霁川好物', '支付宝下单 · 山货直达', 'tea', 'morning'),
  'distribution/images/applySuccess': result('clock', 'blue', 400, 300),
  'distribution/images/fansSuccess': result('check', 'green', 400, 300),
  'distribution/images/fansFail': result('info', 'orange', 400, 300),
  'distribution/images/exchangeSuccess': result('check', 'green', 400, 300),
  'distribution/images/searchNone': () => nothing('search'),
  'distribution/images/noCashRecord': () => nothing('wallet', 'orange'),
  'distribution/images/distributorMerchantNew': make(300, 300, (d) => code(d)),
  'distribution/images/noviceGuidance': tile('分销员新手教程', '教你玩转分销', 'share', '#e0452f', '#ff9a62', 500, 400),
}

for (const [lesson, [title, line, sign, from, to]] of Object.entries<[string, string, Sign, string, string]>({
  '1.1': ['当面扫一扫', '发展粉丝', 'group', '#1272cf', '#4fb0f3'],
  '1.2': ['专属海报', '发展粉丝', 'share', '#0f9a70', '#4ecb97'],
  '1.3': ['分销员激活', '发展粉丝', 'user', '#e0452f', '#ff9a62'],
  '2.1': ['客房产品', '推广产品', 'bed', '#1272cf', '#4fb0f3'],
  '2.2': ['商城、门票与组合', '推广产品', 'bag', '#e87a1f', '#ffb65c'],
  '2.3': ['储值类产品', '推广产品', 'wallet', '#0f9a70', '#4ecb97'],
  '2.4': ['会员卡类产品', '推广产品', 'crown', '#6b4a32', '#b98a5a'],
  '3.1': ['绑定公众号', '佣金提现', 'check', '#0f9a70', '#4ecb97'],
  3: ['佣金提现', '七天到账', 'wallet', '#e0452f', '#ff9a62'],
}))
  large[`distribution/images/video${lesson}`] = tile(title, line, sign, from, to, 694, 380)

const terms: [heading: string, ...clauses: string[]][] = [
  [
    '一、协议的接受',
    '您申请成为分销员，即表示已阅读并同意本协议。',
    '协议修改后会在分销中心公布，您继续推广即表示同意。',
  ],
  [
    '二、分销员资格',
    '分销员须年满十八周岁，并已加入会员。',
    '酒店员工以所在酒店的名义申请，审核通过后方可推广。',
    '分销员身份仅限本人使用，不得转让或出借。',
  ],
  [
    '三、推广规范',
    '请如实介绍客房、门票和商品，价格以页面公示的为准。',
    '不得自买自卖、虚假宣传或低价倒卖。违规账号将被停用，未结算的佣金不再发放。',
  ],
  [
    '四、佣金结算',
    '订单完成七天后，佣金结算到账户余额。退款订单不计佣金。',
    '余额满10元即可提现，集团在1-3个工作日内审核。',
    '佣金按国家规定代扣个人所得税，实际到账以银行入账为准。',
  ],
  [
    '五、其他约定',
    '您的身份和银行卡信息仅用于实名认证、结算和依法报税。',
    '您可以随时联系客服停止推广，已结算的佣金仍可提现。',
  ],
]
for (const [i, [heading, ...clauses]] of terms.entries()) {
  // No line begins with a punctuation mark.
  const lines = clauses.flatMap((clause) => clause.match(/.{1,22}[，。、]?/g)!)
  const height = 130 + lines.length * 48
  large[`distribution/images/ct2024-${i + 1}`] = make(750, height, (d) => {
    d.rect(0, 0, 750, height, '#ffffff')
    text(d, heading, 50, 84, 36, ink, { 'text-anchor': 'start' })
    for (const [at, line] of lines.entries())
      text(d, line, 50, 140 + at * 48, 28, ink, { 'text-anchor': 'start', 'font-weight': 400 })
  })
}
for (const [i, subject] of (
  ['lake', 'ridges', 'terraces', 'festival', 'town', 'bridge', 'karst', 'lake', 'tea'] as Subject[]
).entries()) {
  large[`playToolsPKG/schedule/pic-cover-${i}`] = view(subject, 'morning')
}
for (const [key, sign, colour] of [
  ['scenic', 'mountain', green],
  ['hotel', 'bed', blue],
  ['food', 'bowl', orange],
  ['shopping', 'bag', red],
  ['country', 'home', '#12a89d'],
  ['entertainment', 'game', '#7a6bea'],
  ['traffic', 'bus', '#12a89d'],
  ['travelAgency', 'flag', orange],
] as [string, Sign, string][]) {
  large[`playToolsPKG/schedule/pic-${key}`] ??= make(600, 450, (d) => {
    d.rect(0, 0, 600, 450, d.fade([mix(colour, '#ffffff', 0.72), mix(colour, '#ffffff', 0.9)]))
    d.path(
      'M0 380 150 230Q180 200 210 230L300 330 400 210Q430 176 460 210L600 360V450H0Z',
      mix(colour, '#ffffff', 0.62),
    )
    d.shape('path', {
      d: signs[sign],
      fill: 'none',
      stroke: mix(colour, '#ffffff', 0.1),
      'stroke-width': 1.5,
      'stroke-linecap': 'round',
      'stroke-linejoin': 'round',
      transform: 'translate(216 120) scale(7)',
    })
  })
}

function robot(d: Drawing, ground = true) {
  if (ground) d.rect(0, 0, 200, 200, d.fade(['#3ad07c', '#1280e4'], 'across'))
  const body = ground ? '#ffffff' : d.fade(['#7fc6f7', '#2f93e6'])
  const [skin, eye] = ground ? ['#ffffff', '#1b86d8'] : ['#ffffff', '#1b4f86']
  d.stroke('M100 52V34', ground ? '#ffffff' : '#2f93e6', 7).circle(100, 28, 9, ground ? '#ffffff' : '#ffb01f')
  d.stroke('M38 84v26M162 84v26', ground ? '#ffffff' : '#2f93e6', 10)
  d.path('M56 200Q58 156 100 156T144 200Z', body, { opacity: ground ? 0.85 : 1 })
  d.path('M78 50h44q30 0 30 30v36q0 32-32 32H80q-32 0-32-32V80q0-30 30-30Z', body)
  if (!ground) d.path('M80 64h40q20 0 20 20v26q0 22-22 22H82q-22 0-22-22V84q0-20 20-20Z', skin)
  d.stroke('M82 88v10M118 88v10', eye, 11).stroke('M86 116q14 11 28 0', eye, 6)
}

function marker(letter: string, colour: string) {
  return make(60, 60, (d) => {
    d.path('M30 58S6 40 6 25a24 24 0 0 1 48 0C54 40 30 58 30 58Z', colour, { stroke: '#ffffff', 'stroke-width': 3 })
    text(d, letter, 30, 36, 28, '#ffffff')
  })
}

/** Shows how full an area is, by one to three people. */
function crowd(people: number, colour: string) {
  return make(96, 72, (d) => {
    for (let i = 0; i < 3; i++) {
      const fill = i < people ? colour : mix(colour, '#ffffff', 0.75)
      d.circle(18 + i * 30, 22, 10, fill).path(`M${4 + i * 30} 60q0-24 14-24t14 24Z`, fill)
    }
  })
}

/** The background of two tabs, the chosen one raised. */
function tabs(chosen: number) {
  return make(750, 100, (d) => {
    d.rect(0, 14, 750, 86, '#e6f4ea')
    const shape = 'M0 100V24Q0 0 24 0H330Q356 0 368 26L400 100Z'
    d.path(shape, '#ffffff', chosen ? { transform: 'matrix(-1 0 0 1 750 0)' } : {})
  })
}

function title(content: string) {
  return make(260, 60, (d) => {
    d.rect(
      4,
      36,
      150,
      14,
      d.fade(
        [
          [green, 0.45],
          [green, 0],
        ],
        'right',
      ),
      { rx: 7 },
    )
    text(d, content, 6, 44, 36, ink, { 'text-anchor': 'start' })
  })
}

/** Draws something that looks like a QR code, but has no content. */
function code(d: Drawing) {
  d.rect(0, 0, 300, 300, '#ffffff')
  const random = seededRandom('code')
  let cells = ''
  for (let x = 0; x < 25; x++) {
    for (let y = 0; y < 25; y++) {
      const corner = (x < 8 || x > 16) && (y < 8 || y > 16) && !(x > 16 && y > 16)
      if (!corner && random() < 0.48) cells += `M${25 + x * 10} ${25 + y * 10}h10v10h-10Z`
    }
  }
  for (const [x, y] of [
    [25, 25],
    [205, 25],
    [25, 205],
  ])
    cells += `M${x} ${y}h70v70h-70ZM${(x as number) + 10} ${(y as number) + 10}v50h50v-50ZM${(x as number) + 20} ${(y as number) + 20}h30v30h-30Z`
  d.path(cells, ink, { 'fill-rule': 'evenodd' })
}

const marks = new Map(
  small
    .trim()
    .split(/\n+/)
    .map((row) => {
      const [path, sign, tone, look] = row.split(' ') as [string, Sign, Tone, Look]
      return [path, () => mark(sign, tone, look)]
    }),
)

/** The picture with this path on the app's own screens. `undefined` if there is none. */
export function screenPicture(path: string): Drawing | undefined {
  return (large[path] ?? marks.get(path) ?? games[path])?.()
}

function int(value: number) {
  return Math.round(value)
}
