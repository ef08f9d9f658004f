/*
 * Follows feedback from the form to the visitor's list, mostly through the ways it can go wrong:
 * uploads that fail, are too large or too many, responses that are lost, a session that expires,
 * and a visitor who leaves too early. Two rules run through the tests: what was typed and chosen
 * survives as a draft until it has arrived, and feedback that has arrived is stored once. The
 * helpers create small pictures in memory and hand them to the file chooser, so no files are
 * needed on disk.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

/**
 * The name is written into the picture, so pictures with different names also differ in content
 * and can't be taken for the same file.
 */
const picture = (name: string) => ({
  name,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><title>${name}</title></svg>`),
})

async function addPictures(page: Page, ...names: string[]) {
  // The wait for the chooser has to start before the tap that opens it. All names are handed over
  // in a single choice, as when a visitor marks several photos at once.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '最多6张' }).tap()
  await (await chooser).setFiles(names.map(picture))
}

test('a visitor sends feedback with pictures, and finds it in their list', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/feedback/main')
  await page.getByRole('button', { name: '门票可以退吗？' }).tap()
  await expect(page.getByText('款项在1至3个工作日内原路退回')).toBeVisible()
  await page.getByRole('button', { name: '我要反馈' }).tap()

  const send = page.getByRole('button', { name: '提交' })
  const shown = page.getByRole('button', { name: '查看大图' })
  await expect(send).toBeDisabled()
  // The upload of the second of three pictures fails.
  await journey.fault({ path: 'upload-api/upload', kind: 'slow' })
  await addPictures(page, 'a.svg', 'b.svg', 'c.svg')
  // All three have to be in progress before the next fault is set. The slow first upload keeps the
  // second from starting too early, so the failure hits the second picture.
  await expect(page.getByText('上传中')).toHaveCount(3)
  await journey.fault({ path: 'upload-api/upload', kind: 'failed' })
  // One character more than the limit: the counter has to stop at 500.
  await page.getByPlaceholder('请填写意见描述').fill('路'.repeat(501))
  await expect(page.getByText('500/500')).toBeVisible()
  await expect(page.getByText('网络不给力，请稍后再试')).toBeVisible()
  await expect(shown).toHaveCount(2)
  const failed = page.getByRole('button', { name: '上传失败' })
  await expect(failed).toHaveCount(1)
  // The failed picture keeps its place among the others.
  await expect(page.getByRole('listitem').nth(1)).toContainText('上传失败')

  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '最多6张' }).tap()
  // 5 × 1024 × 1024 + 1 is 5,242,881 bytes, one more than 5 MB. The small picture chosen along
  // with it must still be accepted.
  const large = { name: 'large.gif', mimeType: 'image/gif', buffer: Buffer.alloc(5 * 1024 * 1024 + 1) }
  await (await chooser).setFiles([large, picture('fits.svg')])
  await expect(page.getByText('请上传5MB以内的图片')).toBeVisible()
  await expect(shown).toHaveCount(3)

  // The visitor chooses seven pictures, but there is only room for two.
  await addPictures(page, ...'defghij'.split('').map((name) => `${name}.svg`))
  await expect(page.getByText('最多可选2张，其余5张未添加')).toBeVisible()
  await expect(shown).toHaveCount(5)
  await expect(page.getByRole('button', { name: '最多6张' })).toBeHidden()
  // Four uploaded pictures and the failed one remain. Once the retry succeeds, there are five
  // again, the number expected after the reload and in the list.
  await page.getByRole('button', { name: '删除图片' }).first().tap()

  // The form isn't sent without the failed picture, and each tap retries its upload.
  await journey.fault({ path: 'upload-api/upload', kind: 'failed' })
  await send.tap()
  await expect(page.getByText('有图片未上传成功')).toBeVisible()
  await expect(failed).toHaveCount(1)
  // No upload fault is left for the second tap, so the picture gets through and the form itself is
  // sent, which is then refused. The draft has to survive that as well.
  await journey.fault({ path: '/suggestion/create', kind: 'refused', message: '系统维护中' })
  await send.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  await page.reload()
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await expect(shown).toHaveCount(5)
  // The feedback is saved once, although the response is lost.
  await journey.fault({ path: '/suggestion/create', kind: 'lost' })
  await send.dblclick()

  await expect(page.getByText('反馈成功')).toBeVisible()
  await expect(page.getByRole('heading', { name: '我的反馈' })).toBeVisible()
  const cards = page.getByRole('article')
  await expect(cards.first()).toContainText('路路路')
  await expect(cards.first().getByRole('button', { name: '查看大图' })).toHaveCount(5)
  // If the double click or the lost response had saved the feedback twice, the second card would
  // show the same text.
  await expect(cards.nth(1)).not.toContainText('路路路')
  // "Back" skips the form.
  await page.goBack()
  await expect(page.getByRole('button', { name: '我要反馈' })).toBeVisible()
})

test('a photo that the browser can’t display is shown as a placeholder', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/writeFeedback/main')
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '最多6张' }).tap()
  // The content has the start of a HEIC file but no image data, so there is nothing a browser
  // could draw from it.
  await (await chooser).setFiles({ name: 'IMG_1.HEIC', mimeType: 'image/heic', buffer: Buffer.from('    ftypheic') })
  const shown = page.getByRole('button', { name: '查看大图' }).getByRole('presentation')
  // An image that couldn't be decoded has a natural width of 0, so a larger value means that a
  // picture which does load has taken its place.
  await expect.poll(() => shown.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
})

test('feedback stays a draft if the visitor leaves while its pictures are uploading', async ({ page, journey }) => {
  await journey.signIn()
  // Gives the form a page to go back to, which is checked after leaving.
  await page.goto('/#/pages/my/main')
  await page.goto('/#/pages/myPKG/writeFeedback/main')
  // Keeps the upload running while the visitor taps send and leaves. With a fast upload the form
  // would simply be sent.
  await journey.fault({ path: 'upload-api/upload', kind: 'slow' })
  await addPictures(page, 'a.svg')
  await page.getByPlaceholder('请填写意见描述').fill('路滑')
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('图片上传中')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/my\/main/)
  await page.goto('/#/pages/myPKG/writeFeedback/main')
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await page.goto('/#/pages/myPKG/myFeedback/main')
  // The tap on send must not take effect later, after the upload has ended and the visitor is
  // gone.
  await expect(page.getByRole('article').first()).not.toContainText('路滑')
})

test('feedback that has arrived is neither restored as a draft nor saved twice', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/writeFeedback/main')
  const text = page.getByPlaceholder('请填写意见描述')
  const send = page.getByRole('button', { name: '提交' })
  await addPictures(page, 'a.svg')
  await expect(page.getByRole('button', { name: '查看大图' })).toBeVisible()
  await text.fill('栈道很滑')
  // The phone ends the app before the response arrives.
  const arrived = new Promise<void>((resolve) => {
    // The request is carried out, but its response stays with the handler, so the page never
    // learns that the feedback was saved. The route must be in place before the tap.
    void page.route('**/suggestion/create', (route) => route.fetch().then(() => resolve()), { times: 1 })
  })
  await send.tap()
  await arrived
  // Removes what a phone also drops when it ends the app. The draft has to be recognised as sent
  // without it.
  await page.evaluate(() => sessionStorage.clear())
  await page.reload()
  await expect(text).toHaveValue('')
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeHidden()

  // Without the picture it counts as different feedback, which is also saved only once.
  for (const times of [1, 2]) {
    // The first pass adds a second card next to the one with the picture. The second pass sends
    // the same text again and must still find two cards, not three.
    await text.fill('栈道很滑')
    await send.tap()
    await expect(page.getByRole('article').filter({ hasText: '栈道很滑' })).toHaveCount(2)
    if (times === 1) await page.goto('/#/pages/myPKG/writeFeedback/main')
  }
})

test('a visitor whose session has expired signs in, and the picture is kept', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/writeFeedback/main')
  await page.getByPlaceholder('请填写意见描述').fill('栈道很滑')
  // The session ends after the text was typed, so the upload is what runs into it. Both the text
  // and the picture have to outlast the sign-in.
  await page.request.post('/api/sandbox/expire')
  await addPictures(page, 'a.svg')
  await signInWhenAsked(page)
  await expect(page.getByRole('button', { name: '查看大图' })).toBeVisible()
  const sent = page.waitForRequest(/suggestion\/create$/)
  await page.getByRole('button', { name: '提交' }).tap()
  expect((await sent).postDataJSON()).toMatchObject({ suggestionContent: '栈道很滑' })
  await expect(page.getByText('反馈成功')).toBeVisible()
})

test('earlier feedback loads page by page', async ({ page, journey }) => {
  await journey.signIn()
  const pages: number[] = []
  // Registered before the page opens, otherwise the request for the first page would be missed.
  page.on('request', (request) => {
    if (request.url().endsWith('/suggestion/queryForPage')) pages.push(request.postDataJSON().pageNo)
  })
  await page.goto('/#/pages/myPKG/myFeedback/main')
  const cards = page.getByRole('article')
  await expect(cards).toHaveCount(10)
  // Scrolls more often than there are pages. The requests must still be exactly 1 and 2, for ten
  // and two cards, with no page asked for twice and none after the last.
  for (let times = 0; times < 3; times++) await page.getByRole('status').scrollIntoViewIfNeeded()
  await expect(page.getByText('没有更多了')).toBeVisible()
  await expect(cards).toHaveCount(12)
  expect(pages).toEqual([1, 2])
  // A reply without a name and a date.
  await expect(cards.nth(3)).toContainText('已收到您的反馈')
  await expect(cards.nth(3).getByRole('time')).toHaveCount(1)
})

test('the feedback form doesn’t open if the visitor has gone back in the meantime', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/settings/main')
  // Changing the hash from inside the page adds a history entry without reloading, so going back
  // leads to the settings.
  await page.evaluate(() => (location.hash = '#/pages/myPKG/feedback/main'))
  // The slow answer leaves time to go back before the page knows whether the form may open.
  await journey.fault({ path: '/suggestion/isSuggestionForbidden', kind: 'slow' })
  const answer = page.waitForResponse(/isSuggestionForbidden/)
  await page.getByRole('button', { name: '我要反馈' }).tap()
  await page.goBack()
  await (await answer).finished()
  // Enough time for a page to open.
  await page.waitForTimeout(300)
  // This check passes as soon as the address matches, so without the pause a form that opens late
  // would go unnoticed.
  await expect(page).toHaveURL(/settings/)
})

test('a visitor who has used up the day’s feedback is told so', async ({ page, journey }) => {
  await journey.signIn('13800001003')
  await page.goto('/#/pages/myPKG/feedback/main')
  await page.getByRole('button', { name: '我要反馈' }).tap()
  await expect(page.getByText('每天最多提交5条反馈，请明天再来')).toBeVisible()
  // The refusal comes before the form opens, so the visitor doesn't write something that can't be
  // sent.
  await expect(page).toHaveURL(/myPKG\/feedback/)
})
