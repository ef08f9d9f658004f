/*
 * Drives the app's code scanner and its redeem-code field through a gallery page, whose sections
 * are opened by route. The scanner is fed with screenshots of codes that the same page shows,
 * handed back through the file chooser, or with a fake camera that films one of them. The expected
 * texts are therefore what the gallery's codes contain. Listeners and replacements have to be in
 * place before the page loads or the button is tapped, and the tests follow that order.
 */
import type { Locator, Page } from '@playwright/test'
import sharp from 'sharp'
import type * as Nav from '@/kit/nav'
import { expect, test } from './journey.ts'

/** A photo of one of the app's codes: tilted, on a coloured background. */
const photograph = async (code: Locator) =>
  sharp(await code.screenshot())
    .extend({ top: 40, bottom: 40, left: 40, right: 40, background: '#fff' })
    .rotate(7, { background: '#b9a88f' })
    .jpeg({ quality: 70 })
    .toBuffer()

/**
 * The page has to be loaded first, because `nav` is an object on its `window`. The section's name
 * is passed as an argument, since the function runs in the browser and can't see the test's
 * variables.
 */
async function openCodes(page: Page, section = 'Codes') {
  await page.goto('/tests/gallery/index.html')
  await page.evaluate((name) => (window as unknown as { nav: typeof Nav }).nav.open(`/gallery/${name}`), section)
}

const scan = (page: Page) => page.getByRole('button', { name: '扫一扫' }).tap()

test('the scanner reads the app’s own codes from pictures, or takes a typed number', async ({ page, baseURL }) => {
  const foreign: string[] = []
  // Registered before the page opens, so that its first requests count too. The `||` chain reaches
  // `push` only for a URL that is neither a blob or data URL nor on the app's own server.
  page.on(
    'request',
    (request) =>
      /^(blob|data):/.test(request.url()) || request.url().startsWith(baseURL!) || foreign.push(request.url()),
  )
  await openCodes(page)
  const choosePicture = async (buffer: Buffer) => {
    // Not awaited here: the wait has to begin before the tap, or the chooser could open unnoticed.
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '相册' }).tap()
    await (await chooser).setFiles({ name: 'code.jpg', mimeType: 'image/jpeg', buffer })
  }

  const qr = await photograph(page.getByRole('img', { name: '二维码' }).first())
  const bar = await photograph(page.getByRole('img', { name: '条形码' }).first())
  await scan(page)
  // A plain picture without a code. The scanner stays open after it, so the next picture is chosen
  // without another `scan`.
  await choosePicture(
    await sharp({ create: { width: 300, height: 300, channels: 3, background: '#7a9' } })
      .jpeg()
      .toBuffer(),
  )
  await expect(page.getByText('图片中没有二维码或条形码')).toBeVisible()
  await choosePicture(qr)
  await expect(page.getByText('扫到：harlen-r202612230001')).toBeVisible()
  await scan(page)
  await choosePicture(bar)
  await expect(page.getByText('扫到：866201202612230018')).toBeVisible()

  await scan(page)
  await page.getByRole('textbox', { name: '号码' }).fill(' 8662 ')
  await page.getByRole('button', { name: '确定' }).tap()
  // The leading space is gone. Without `exact`, the text would also match the longer number read
  // above, which starts with 8662 as well.
  await expect(page.getByText('扫到：8662', { exact: true })).toBeVisible()
  // "Back" closes the scanner, not the page.
  await scan(page)
  await expect(page.getByRole('dialog', { name: '扫码' })).toBeVisible()
  await page.goBack()
  await expect(page.getByText('取消了')).toBeVisible()
  expect(foreign).toEqual([])
})

test('the camera reads a code, and is switched off afterwards', async ({ page }) => {
  await page.addInitScript(() => {
    // An init script runs before the page's own scripts, so the app finds this function when it
    // asks for a camera.
    navigator.mediaDevices.getUserMedia = async () => {
      const canvas = document.createElement('canvas')
      canvas.width = 1280
      canvas.height = 720
      const context = canvas.getContext('2d')!
      // Looked up when the camera is asked for, because the document has no images yet when the
      // init script runs.
      const code = document.querySelector<HTMLImageElement>('img[alt="二维码"]')!
      // A camera keeps sending frames.
      setInterval(() => {
        context.fillStyle = '#fff'
        context.fillRect(0, 0, 1280, 720)
        context.drawImage(code, 500, 200, 300, 300)
      }, 50)
      const stream = canvas.captureStream()
      // Keeps the track within the test's reach, so that its state can be read after the scan.
      Object.assign(window, { camera: stream.getTracks()[0] })
      return stream
    }
  })
  await openCodes(page)
  // The fake camera draws this image, so it has to exist before the scan starts.
  await expect(page.getByRole('img', { name: '二维码' }).first()).toBeVisible()
  await scan(page)
  await expect(page.getByText('扫到：harlen-r202612230001')).toBeVisible()
  expect(await page.evaluate(() => (window as unknown as { camera: MediaStreamTrack }).camera.readyState)).toBe('ended')
})

test('a redeem code gives its coupon only once', async ({ page, journey }) => {
  await journey.signIn()
  await openCodes(page, 'Coupons')
  const field = page.getByRole('textbox', { name: '兑换码' })
  const redeem = page.getByRole('button', { name: '验证兑换码' })
  await redeem.tap()
  await expect(page.getByText('请输入兑换码')).toBeVisible()
  await field.pressSequentially('jichuan2026')
  // The field shows groups of four characters and keeps the case as typed.
  await expect(field).toHaveValue('jich uan2 026')
  await redeem.tap()
  await expect(page.getByText('领取成功')).toBeVisible()
  await expect(field).toHaveValue('')
  // The same code in capitals counts as the same code. After this refusal it stays in the field,
  // whereas the success above has emptied it.
  await field.fill('JICHUAN2026')
  await redeem.tap()
  await expect(page.getByText('该兑换码已使用')).toBeVisible()
  await expect(field).toHaveValue('JICH UAN2 026')
})
