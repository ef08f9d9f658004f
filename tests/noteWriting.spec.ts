/*
 * Drives the note editor as a visitor would, and checks both what the page shows and what it sends
 * for publishing. A journey starts its recorder before the first tap that may publish, because
 * requests made earlier aren't collected. Failures are arranged just before the step they should
 * hit: either a fault that the sandbox answers with, or an upload held back until the journey lets
 * it go or aborts it. At the end, the recorded bodies are compared as a whole or counted, so that
 * a note sent twice or too early fails the journey.
 */
import type { Page, Route } from '@playwright/test'
import type { ContentNote } from '../src/pages/ugcPKG/api'
import { expect, test } from './journey.ts'

const HOME = '/#/pages/ugcPKG/main/index'
const cardOf = (page: Page, name: string) => page.getByRole('article').filter({ hasText: name })

/**
 * The name goes into the file's content as well as its file name, so “a” and “b” are different
 * pictures byte for byte.
 */
const picture = (name: string) => ({
  name: `${name}.svg`,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><title>${name}</title></svg>`),
})

/**
 * Playwright matches `button` as a part of the accessible name. With “添加图集1/9”, the tap therefore
 * also waits until the gallery counts one photo. A string becomes a small SVG, while an object,
 * such as the film, is passed on unchanged.
 */
async function choose(page: Page, button: string, ...files: (string | ReturnType<typeof picture>)[]) {
  // The wait has to begin before the tap, or the event could pass unnoticed. It is awaited only
  // afterwards, since nothing opens the chooser until then.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: button }).tap()
  await (await chooser).setFiles(files.map((file) => (typeof file === 'string' ? picture(file) : file)))
}

/** Holds the next upload until the journey continues or aborts it. */
function holdUpload(page: Page): Promise<Route> {
  // The route itself resolves the promise and nothing answers it, so the request stays pending.
  // With `times: 1`, later uploads go through. Await the result only after the step that starts an
  // upload; earlier, it would wait forever.
  return new Promise((resolve) => void page.route(/upload-api\/upload/, resolve, { times: 1 }))
}

/** Collects the notes that the app sends for publishing. */
function sentNotes(page: Page) {
  const sent: Partial<ContentNote>[] = []
  page.on('request', (request) => {
    // The body is recorded when the request leaves the page, so a note counts even if it is
    // refused or its response is lost.
    if (/\/(create|update)(Strategy|Video)$/.test(request.url())) sent.push(request.postDataJSON())
  })
  return sent
}

test.beforeEach(async ({ journey }) => {
  await journey.signIn()
  await journey.remember({ getLocation_permission: 'authorized' })
})

test('a note with photos survives another tab, “back” and a refusal, and is published only once', async ({
  page,
  journey,
}) => {
  const sent = sentNotes(page)
  await page.goto(HOME)
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await page.getByRole('button', { name: '发布游记' }).tap()
  await page.getByRole('tab', { name: '图文' }).tap()
  const publish = page.getByRole('button', { name: '发布' })
  await publish.tap()
  await expect(page.getByText('请输入攻略标题')).toBeVisible()
  await page.getByPlaceholder('请输入标题').fill('江边的傍晚')

  // Spaces and empty lines don't count as text.
  const text = page.getByRole('textbox', { name: '正文' })
  await text.pressSequentially(' \n ')
  await publish.tap()
  await expect(page.getByText('请输入攻略介绍')).toBeVisible()
  await text.fill('风很轻。')
  await journey.fault({ path: 'upload-api/upload', kind: 'refused', message: '图片服务繁忙' })
  await choose(page, '插入图片', 'inner')
  await expect(page.getByText('图片服务繁忙')).toBeVisible()
  await expect(text.getByRole('img')).toHaveCount(0)
  await choose(page, '插入图片', 'inner')
  await expect(text.getByRole('img')).toHaveCount(1)

  // The upload of the second of three photos fails.
  await choose(page, '添加图集0/9', 'a')
  // Photo “a” must be done before the fault is set, or the fault would hit it instead of “b”.
  await expect(page.getByText('上传中')).toHaveCount(0)
  await journey.fault({ path: 'upload-api/upload', kind: 'failed' })
  await choose(page, '添加图集1/9', 'b', 'c')
  // Tapping the failed photo uploads it again. The journey needs all three in place before it
  // picks the cover.
  await page.getByRole('button', { name: '上传失败' }).tap()
  await expect(page.getByText('上传中')).toHaveCount(0)
  await page.getByRole('button', { name: '设为封面' }).last().tap()

  // The video form has a title of its own, so the photo note's title must not show up there, nor
  // be lost on the way back.
  await page.getByRole('tab', { name: '视频' }).tap()
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('')
  await page.getByRole('tab', { name: '图文' }).tap()
  await page.getByRole('button', { name: '返回' }).tap()
  await page.getByRole('button', { name: '发布游记' }).tap()
  // Starting afresh asks for confirmation. Cancelling it must leave the three photos and the text
  // as they were.
  await page.getByRole('button', { name: '重新填写' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  await expect(page.getByText('添加图集3/9')).toBeVisible()
  await expect(text).toHaveText('风很轻。')

  await publish.tap()
  await expect(page.getByText('请选择游记景区')).toBeVisible()
  await page.getByRole('radio', { name: '霁川古城' }).tap()
  await journey.fault({ path: '/createStrategy', kind: 'refused', message: '系统维护中' })
  await publish.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  // This time the note is published, but the response is lost.
  await journey.fault({ path: '/createStrategy', kind: 'lost' })
  // The second tap must not send the note again, and the lost response must not make the app do so
  // either.
  await publish.dblclick()
  await expect(page.getByText('请耐心等待运营人员审核')).toBeVisible()
  // One request was refused and one lost its response. The taps that only brought up a message
  // about a missing title, text or place sent nothing.
  expect(sent).toHaveLength(2)
  const { imgList, coverImg, content } = sent[1]!
  expect(imgList).toHaveLength(3)
  // The cover was chosen with the last button of the gallery, yet the list that is sent has to
  // begin with it.
  expect(coverImg).toBe(imgList![0])
  // The pattern is anchored at both ends, so the blanks typed first and the refused picture can't
  // have left anything behind.
  expect(content).toMatch(/^<p>风很轻。<img src="[^"]+" alt="图片" width="100%" style="width: 100%;"><\/p>$/)

  await page.getByRole('button', { name: '我知道了' }).tap()
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await expect(cardOf(page, '江边的傍晚')).toContainText('待审核')
})

test('a video keeps uploading after “back” and can be stopped, and publishing waits for all uploads', async ({
  page,
  journey,
}) => {
  const sent = sentNotes(page)
  await page.goto(HOME)
  await page.getByRole('button', { name: '发布游记' }).tap()
  const film = { name: 'a.webm', mimeType: 'video/webm', buffer: Buffer.from('mist') }
  // The upload has to be slow, or it could finish before the button that stops it is tapped.
  await journey.fault({ path: 'upload-api/upload', kind: 'slow' })
  await choose(page, '添加视频', film)
  await page.getByRole('button', { name: '停止上传视频' }).tap()
  await expect(page.getByRole('button', { name: '添加视频' })).toBeVisible()

  await journey.fault({ path: 'upload-api/upload', kind: 'slow' })
  await choose(page, '添加视频', film)
  await page.getByPlaceholder('请输入标题').fill('晨雾')
  await page.getByRole('button', { name: '返回' }).tap()
  await page.getByRole('button', { name: '发布游记' }).tap()
  await page.getByPlaceholder('抒发一下灵感吧~').fill('一分钟')
  await page.getByRole('radio', { name: '云隐山' }).tap()
  await page.getByRole('button', { name: '游记分类' }).tap()
  // The first tap chooses the label and the second clears it, which is why `labelId` and
  // `labelName` are sent empty.
  const label = page.getByRole('radio', { name: '摄影机位' })
  await label.tap()
  await label.tap()
  await expect(label).not.toBeChecked()
  await page.getByRole('button', { name: '关闭' }).tap()
  // The form was left during the upload, so the video must have arrived without it.
  await expect(page.getByRole('button', { name: '删除视频' })).toBeVisible()

  // This hold catches the cover's first upload. Publishing waits for it, and aborting it must end
  // the wait with a message instead of a note.
  const lost = holdUpload(page)
  await choose(page, '添加封面', 'cover')
  await page.getByRole('button', { name: '发布' }).tap()
  await (await lost).abort()
  await expect(page.getByText('有图片或视频未上传成功，请重试')).toBeVisible()
  // Set before the tap, because publishing again retries the cover, and that retry is the upload
  // to hold.
  const upload = holdUpload(page)
  await page.getByRole('button', { name: '发布' }).tap()
  await expect(page.getByText('上传完成后自动发布')).toBeVisible()
  await page.getByRole('button', { name: '返回' }).tap()
  await page.getByRole('button', { name: '继续等待' }).tap()
  // As long as the cover is held, nothing may be sent. Once it continues, the note goes out
  // without another tap.
  expect(sent).toEqual([])
  await (await upload).continue()
  await expect(page.getByText('请耐心等待运营人员审核')).toBeVisible()
  expect(sent).toEqual([
    {
      name: '晨雾',
      content: '一分钟',
      scenicId: '1001',
      labelId: '',
      labelName: '',
      imgUrl: expect.stringContaining('/upload/'),
      videoUrl: expect.stringContaining('/upload/'),
    },
  ])
})

test('a note is published with all pictures, even if one has failed or was added after a lost response', async ({
  page,
  journey,
}) => {
  const sent = sentNotes(page)
  await page.goto('/#/pages/ugcPKG/create/main?dataType=14')
  await page.getByPlaceholder('请输入标题').fill('石板路')
  await page.getByRole('textbox', { name: '正文' }).fill('雨后。')
  await page.getByRole('radio', { name: '霁川古城' }).tap()
  await choose(page, '添加图集0/9', 'a')
  await expect(page.getByText('上传中')).toHaveCount(0)
  const upload = holdUpload(page)
  await choose(page, '添加图集1/9', 'b')
  await page.getByRole('button', { name: '发布' }).tap()
  await expect(page.getByText('上传完成后自动发布')).toBeVisible()
  await (await upload).abort()
  const told = page.getByText('有图片或视频未上传成功')
  await expect(told).toBeVisible()
  await page.getByRole('button', { name: '暂不发布' }).tap()
  // The button retries the upload, which fails again.
  await journey.fault({ path: 'upload-api/upload', kind: 'failed' })
  // “暂不发布” contains “发布”, so without `exact` the name would match the dialog's button too.
  await page.getByRole('button', { name: '发布', exact: true }).tap()
  await expect(told).toBeVisible()
  await page.getByRole('button', { name: '暂不发布' }).tap()
  expect(sent).toEqual([])

  // The note is published, but neither the response nor the visitor's list of notes arrives.
  await page.route(
    /createStrategy$/,
    async (route) => {
      // `fetch` delivers the note to the back end, and `abort` then shows the page a network
      // failure. The fault for the list is set in between, so that it is ready when the app looks
      // there for the note.
      await route.fetch()
      await journey.fault({ path: '/myUgcPage', kind: 'failed' })
      await route.abort()
    },
    { times: 1 },
  )
  await page.getByRole('button', { name: '发布' }).tap()
  await expect(page.getByText('网络不给力')).toBeVisible()
  await choose(page, '添加图集2/9', 'c')
  // The form has changed since the uncertain attempt, so the app asks first. Declining keeps all
  // three photos and sends nothing.
  await page.getByRole('button', { name: '发布' }).tap()
  await page.getByRole('button', { name: '暂不发布' }).tap()
  await expect(page.getByText('添加图集3/9')).toBeVisible()
  await page.getByRole('button', { name: '发布' }).tap()
  await page.getByRole('button', { name: '另发一篇' }).tap()
  await expect(page.getByText('请耐心等待运营人员审核')).toBeVisible()
  // The first request carried “a” and “b”, whose upload was retried by that tap. The second, sent
  // as another note, carried “c” as well.
  expect(sent.map(({ imgList }) => imgList!.length)).toEqual([2, 3])
})

test('a rejected note can be edited and sent again, and whatever wasn’t edited stays exactly the same', async ({
  page,
}) => {
  const sent = sentNotes(page)
  await page.goto(HOME)
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await cardOf(page, '古城民宿').getByRole('button', { name: '古城民宿' }).first().tap()
  const answer = page.waitForResponse(/strategyDetail$/)
  await page.getByRole('button', { name: '修改' }).tap()
  const { data: note } = (await (await answer).json()) as { data: ContentNote }
  const name = page.getByPlaceholder('请输入标题')
  // Typing must wait for the loaded note, which could otherwise overwrite the new title.
  await expect(name).toHaveValue(note.name!)
  await name.fill('住在古城里')
  await page.getByRole('button', { name: '发布' }).tap()
  await page.getByRole('button', { name: '我知道了' }).tap()
  // The expected body is built from the very answer the form was filled with, so a field that is
  // dropped, added or reformatted fails here.
  expect(sent).toEqual([{ ...note, name: '住在古城里' }])
  await expect(cardOf(page, '住在古城里')).toContainText('待审核')
})

test('an official account publishes without a review, and pictures are inserted in order at the end of its text', async ({
  page,
  journey,
}) => {
  const sent = sentNotes(page)
  await journey.signIn('13800001011')
  await page.goto(HOME)
  const author = page.waitForResponse(/queryUgcUser$/)
  await page.goto('/#/pages/ugcPKG/create/main?id=8807&dataType=14')
  await author
  const pictures = page.getByRole('img', { name: '图片', exact: true })
  // The text hasn't been tapped, so there is no cursor to insert at, and the picture belongs at
  // the end.
  await choose(page, '插入图片', 'inner')
  // On a weak signal, a picture that had to be downloaded again would stay invisible for a while.
  await expect(pictures).toHaveAttribute('src', /^blob:/)
  await pictures.tap()
  await page.getByRole('button', { name: '50%' }).tap()
  await choose(page, '插入图片', 'next')
  await expect(pictures).toHaveCount(2)
  await page.getByRole('button', { name: '发布' }).tap()
  await expect(page).toHaveURL(/ugcPKG\/main\/index/)
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(sent).toHaveLength(1)
  // “inner” was set to 50% before “next” was added, so the widths also prove the order: 50%, then
  // 100%.
  expect(sent[0]!.content).toMatch(/祝你也有好天气。<img [^>]+ 50%;"><img [^>]+ 100%;"><\/p>$/)
})
