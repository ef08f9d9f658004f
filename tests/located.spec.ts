import { expect, failure, iphone, positionOf, test, type Phone } from './phone.ts'

/** How the installed app locates the phone, which may take time. Browsers in journeys are always located at once. */

/** Delays this position until the returned function is called, even if the app requests it only after that. */
function locateLater({ plugins }: Phone, position = positionOf()) {
  let arrive = () => {}
  const located = new Promise<typeof position>((resolve) => (arrive = () => resolve(position)))
  plugins.Geolocation.getCurrentPosition = () => located
  return arrive
}

const NOT_FOUND = '暂时无法获取当前位置，请到空旷处重试'

test('a visitor whom the phone can’t locate indoors can choose a place after a retry', async ({ page, phone }) => {
  const { Geolocation } = phone.plugins
  Geolocation.getCurrentPosition = () => new Promise(() => {})
  await page.goto('/#/pages/servicePKG/complaintTo/main')
  await page.getByText('事发地点').tap()
  const done = page.getByRole('button', { name: '确定' })
  const pin = page.getByRole('button', { name: '地图选点' })
  await expect(pin).toHaveAttribute('aria-pressed', 'false')
  await expect(done).toBeDisabled()
  // By the window the phone finds its position.
  Geolocation.getCurrentPosition = async () => positionOf()
  await page.getByRole('button', { name: '回到我的位置' }).tap()
  await expect(pin).toHaveAttribute('aria-pressed', 'true')
  await done.tap()
  await expect(page.getByText('霁川市霁城区府前街道')).toBeVisible()

  // If location is switched off, the map doesn't open, and the app asks for permission instead.
  Geolocation.checkPermissions = () => Promise.reject(failure('OS-PLUG-GLOC-0007'))
  Geolocation.getCurrentPosition = () => Promise.reject(failure('OS-PLUG-GLOC-0009'))
  await page.getByText('事发地点').tap()
  await expect(page.getByText('请授权获取定位')).toBeVisible()
})

test('the rescue map keeps its hospitals, and the chosen one, if reloading them for a new position fails', async ({
  page,
  phone,
  journey,
}) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/#/pages/servicePKG/rescue/main')
  const hospital = page.getByRole('button', { name: /医院:/ })
  await expect(hospital).toBeVisible()
  const arrive = locateLater(phone, positionOf({ latitude: 27.78 }))
  await hospital.tap()
  const markers = page.locator('.map-marker')
  await expect(markers).toHaveCount(20)
  await journey.fault({ path: '/amap/searchPoiToAround', kind: 'failed' })
  arrive()
  await expect(page.getByText('加载失败，点击重试')).toBeVisible()
  await expect(markers).toHaveCount(20)
  await expect(page.getByRole('button', { name: '导航' })).toBeVisible()
})

test('the rescue map returns to the visitor’s last position if the phone finds no new one', async ({
  page,
  phone,
  journey,
}) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/#/pages/servicePKG/rescue/main')
  await page.getByRole('button', { name: /医院:/ }).tap()
  const chosen = page.getByRole('button', { name: '导航' })
  await expect(chosen).toBeVisible()
  phone.plugins.Geolocation.getCurrentPosition = () => Promise.reject(failure('OS-PLUG-GLOC-0010'))
  await page.getByRole('button', { name: '回到我的位置' }).tap()
  await expect(page.getByText('暂时无法获取当前位置')).toBeVisible()
  await expect(chosen).toBeHidden()
})

test('a page that opens before the phone is located adds distances later, and keeps what was typed', async ({
  page,
  phone,
  journey,
}) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  const arrive = locateLater(phone)
  await page.route('**/h5-generator/**', (route) => route.fulfill({ contentType: 'text/html', body: '<input>' }))
  await page.goto('/#/pages/h5PKG/h5Generator/main?id=1')
  const field = page.locator('iframe').contentFrame().getByRole('textbox')
  await field.fill('13800000000')

  await page.goto('/#/pages/playToolsPKG/dzyDetail/main?areaCode=529901000000&days=2')
  await expect(page.getByText('霁川古城').first()).toBeVisible()
  const distance = page.getByText(/\d(km|m)\b/).first()
  await expect(distance).toBeHidden()
  arrive()
  await expect(distance).toBeVisible()
  await page.goBack()
  await expect(field).toHaveValue('13800000000')
})

test('a visitor can leave while the phone looks for the scenic area around them, and isn’t redirected later', async ({
  page,
  phone,
  journey,
}) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  const arrive = locateLater(phone, positionOf({ latitude: 27.1 }))
  await page.goto('/#/pages/myPKG/settings/main')
  await page.goto('/#/pages/scenic/main')
  await expect(page.getByText('定位中…')).toBeVisible()
  await page.getByRole('button', { name: '返回' }).filter({ visible: true }).tap()
  await expect(page).toHaveURL(/settings/)
  const looked = page.waitForResponse(/queryScenicBoundary/)
  arrive()
  await looked
  await expect(page).toHaveURL(/settings/)
})

test('a visitor who sorts areas by distance but isn’t located is told so, and sees the usual order', async ({
  page,
  phone,
  journey,
}) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  phone.plugins.Geolocation.getCurrentPosition = () => Promise.reject(failure('OS-PLUG-GLOC-0010'))
  await page.goto('/#/pages/scenicPKG/hotScenic/main')
  await page.getByRole('button', { name: '距离最近' }).tap()
  await expect(page.getByText('暂时无法获取当前位置')).toBeVisible()
  await expect(page.getByRole('button', { name: '综合排序' })).toHaveAttribute('aria-pressed', 'true')
})

test('a visitor who isn’t located precisely is told so, and can check in at a point once they are', async ({
  page,
  phone,
  journey,
}) => {
  await journey.signIn()
  const { Geolocation } = phone.plugins
  Geolocation.checkPermissions = async () => ({ location: 'denied', coarseLocation: 'granted' })
  Geolocation.getCurrentPosition = () => Promise.reject(failure('OS-PLUG-GLOC-0010'))
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/#/pages/playToolsPKG/jddk/pointDetail?id=7301')
  const checkIn = page.getByRole('button', { name: '立即打卡' })
  await checkIn.tap()
  await expect(page.getByText(NOT_FOUND)).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  Geolocation.getCurrentPosition = async () => positionOf({ latitude: 27.74, accuracy: 2000 })
  await checkIn.tap()
  await expect(page.getByText('您的定位不够精确，请开启精确定位，或到空旷处重试')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  Geolocation.getCurrentPosition = async () => positionOf()
  await checkIn.tap()
  await expect(page.getByRole('dialog').getByRole('button', { name: '临江水榭' })).toBeVisible()
})

test('a visitor who isn’t located precisely is told so, and can enter at the gate once they are', async ({
  page,
  phone,
  journey,
}) => {
  await journey.signIn()
  await journey.remember({ getLocation_permission: 'authorized', openid: 'oVelmora1001' })
  const { Geolocation } = phone.plugins
  Geolocation.getCurrentPosition = () => Promise.reject(failure('OS-PLUG-GLOC-0010'))
  await page.goto('/#/pages/scenicPKG/consumeCode/main?scenicId=1008')
  await expect(page.getByText(NOT_FOUND)).toBeVisible()
  await phone.leave()
  Geolocation.getCurrentPosition = async () => positionOf({ latitude: 27.77, accuracy: 5000 })
  await phone.comeBack()
  await expect(page.getByText('您的定位不够精确，请开启精确定位，或到空旷处重试')).toBeVisible()
  // The visitor changes the system's settings.
  await phone.leave()
  Geolocation.getCurrentPosition = async () => positionOf()
  await phone.comeBack()
  await expect(page).toHaveURL(/appointmentPKG\/particulars\/main\?id=/)
})

test.describe('an iPhone', () => {
  test.use(iphone)

  test('reports an old position first, then a rough one, and the visitor checks in with the exact one', async ({
    page,
    phone,
    journey,
  }) => {
    await journey.signIn()
    const { Geolocation } = phone.plugins
    let isWatching = false
    Geolocation.watchPosition = async (_, report) => {
      isWatching = true
      report(positionOf({ latitude: 27.74, age: 60_000 }))
      report(positionOf({ latitude: 27.74, accuracy: 2000 }))
      setTimeout(report, 1000, positionOf())
      return ''
    }
    Geolocation.clearWatch = async () => void (isWatching = false)
    await page.goto('/#/pages/playToolsPKG/jddk/pointDetail?id=7301')
    await page.getByRole('button', { name: '立即打卡' }).tap()
    await expect(page.getByRole('dialog').getByRole('button', { name: '临江水榭' })).toBeVisible()
    expect(isWatching).toBe(false)
  })

  test('shows the home tab before it has been located, and then offers the area where the visitor is', async ({
    page,
    phone,
    journey,
  }) => {
    await journey.remember({ openingPageDate: new Date().toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }) })
    let arrive = () => {}
    const located = new Promise<void>((resolve) => (arrive = resolve))
    phone.plugins.Geolocation.watchPosition = async (_, report) => {
      void located.then(() => report(positionOf({ latitude: 28.05, longitude: 109.05 })))
      return ''
    }
    await page.goto('/')
    await expect(page.getByText('畅游景区')).toBeVisible()
    arrive()
    await expect(page.getByText(/当前位置显示你在/)).toBeVisible()
  })
})
