import { expect, positionOf, test } from './phone.ts'

/** Where the phone is, as the installed app asks it. A browser of the journeys always knows it at once. */

test('who stands at a spot, but is located only roughly, reads so, and checks in once that has changed', async ({
  page,
  phone,
  journey,
}) => {
  await journey.signIn()
  const { Geolocation } = phone.plugins
  Geolocation.checkPermissions = async () => ({ location: 'denied', coarseLocation: 'granted' })
  Geolocation.getCurrentPosition = async () => positionOf({ latitude: 27.74, accuracy: 2000 })
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/#/pages/playToolsPKG/jddk/pointDetail?id=7301')
  const checkIn = page.getByRole('button', { name: '立即打卡' })
  await checkIn.tap()
  await expect(page.getByText('您的定位不够精确，请开启精确定位，或到空旷处重试')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  Geolocation.getCurrentPosition = async () => positionOf()
  await checkIn.tap()
  await expect(page.getByRole('dialog').getByRole('button', { name: '临江水榭' })).toBeVisible()
})
