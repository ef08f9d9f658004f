/*
 * Writes reviews of a used ticket and reads the public lists of reviews. The form is reached from
 * the order, and openForm takes the goods number from its address so that the test can open the
 * matching list afterwards. Refusals, reloads, double taps and lost responses come in between, and
 * the list then shows whether the review was kept and saved exactly once.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

const ORDER = '/#/pages/scenicPKG/marlixTicket/ticketOrderInfo?orderCode=MT20001003'
const text = '夜里两岸的灯一盏盏亮起来，比照片好看。'
const field = (page: Page) => page.getByPlaceholder('请输入您对本订单的宝贵评价')
const send = (page: Page) => page.getByRole('button', { name: '提交' })

/** All reviews of a used ticket. */
const REVIEWS = '/#/pages/myPKG/evaluate/list?commentSrc=TICKET&goodsId='

async function openForm(page: Page): Promise<string> {
  await page.goto(ORDER)
  await page.getByRole('button', { name: '评价订单' }).tap()
  await expect(field(page)).toBeVisible()
  // The app keeps its route in the hash, so searchParams of the URL would be empty. The part after
  // “?” is parsed by itself: “#/a?goodsId=7” gives “7”.
  return new URLSearchParams(new URL(page.url()).hash.split('?')[1]).get('goodsId')!
}

async function addPicture(page: Page, name: string) {
  // The wait has to begin before the tap that opens the chooser.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '最多6张' }).tap()
  // The picture is made in memory, so the test needs no file on disk.
  const buffer = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')
  await (await chooser).setFiles([{ name, mimeType: 'image/svg+xml', buffer }])
}

test('a used ticket can be reviewed with pictures, and the form keeps everything if it is refused', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  const goodsId = await openForm(page)
  // Three characters are below the minimum of five.
  await field(page).fill('很美的')
  await send(page).tap()
  await expect(page.getByText('评价内容不能少于5个字')).toBeVisible()
  await field(page).fill(text)
  await addPicture(page, 'a.svg')
  await addPicture(page, 'b.svg')
  // Index 3 is the fourth radio button, which the list later shows as 4.0分.
  await page
    .getByRole('radiogroup', { name: '总评分' })
    .getByRole('radio')
    .nth(3)
    .tap({ position: { x: 20, y: 10 } })
  await journey.fault({ path: '/api/member/saveComment', kind: 'refused', message: '评价包含敏感词' })
  await send(page).tap()
  await expect(page.getByText('评价包含敏感词')).toBeVisible()
  await page.reload()
  await expect(field(page)).toHaveValue(text)
  // The pictures have to survive the reload along with the text, although the browser itself
  // doesn't keep chosen files.
  await expect(page.getByRole('button', { name: '查看大图' })).toHaveCount(2)

  await send(page).dblclick()
  await expect(page.getByText('评价成功')).toBeVisible()
  await expect(page).toHaveURL(/ticketOrderInfo/)
  await expect(page.getByRole('button', { name: '评价订单' })).toBeHidden()

  await page.goto(REVIEWS + goodsId)
  const [mine, next] = [page.getByRole('article').first(), page.getByRole('article').nth(1)]
  await expect(mine).toContainText(text)
  await expect(mine.getByRole('img', { name: '4.0分' })).toBeVisible()
  await expect(mine.getByRole('button', { name: /图片/ })).toHaveCount(2)
  // The second tap of the double tap would have put the same text into the next review too.
  await expect(next).not.toContainText(text)
})

test('a review is saved only once if the response is lost', async ({ page, journey }) => {
  await journey.signIn()
  const goodsId = await openForm(page)
  await field(page).fill(text)
  await journey.fault({ path: '/api/member/saveComment', kind: 'lost' })
  await send(page).tap()
  await expect(page.getByText('评价成功')).toBeVisible()
  await page.goto(REVIEWS + goodsId)
  await expect(page.getByRole('article').first()).toContainText(text)
  // The match is counted over the whole page, so a repeated save would give 2.
  await expect(page.getByText(text)).toHaveCount(1)
})

test('the reviews of a hotel show its scores by criterion and the merchant’s replies', async ({ page }) => {
  await page.goto('/#/pages/myPKG/evaluate/list?hotelCode=VH2001&commentSrc=ROOM')
  await expect(page.getByText('综合评价')).toBeVisible()
  await expect(page.getByRole('img', { name: /卫生5分，服务4.9分/ })).toBeVisible()
  // The filter keeps only reviews with a reply to a follow-up. The next check narrows them to
  // those that also have a first reply.
  const answered = page.getByRole('article').filter({ hasText: '商家追评回复：' })
  await expect(answered.filter({ hasText: '商家回复：谢谢您的喜欢' }).first()).toContainText('停车场免费')
  await expect(page.getByText('前台后来送了水果')).toHaveCount(0)
})
