import type { Page } from '@playwright/test'
import type * as Nav from '@/kit/nav'
import { expect, test } from './journey.ts'

/** Shows HTML in the same way as that of the back end. */
async function write(page: Page, html: string) {
  await page.getByLabel('HTML', { exact: true }).fill(html)
}
const text = (page: Page) => page.locator('.own .rich-text')

test.beforeEach(async ({ page }) => {
  await page.goto('/tests/gallery/index.html')
  // Don't open the page by a tap: the app would take a quick next tap for the second half of a double tap.
  await page.evaluate(() => (window as unknown as { nav: typeof Nav }).nav.open('/gallery/Texts-and-audio'))
})

test('harmful HTML in a text never reaches the page', async ({ page }) => {
  const cases: [html: string, shown: string][] = [
    ['<p onclick="steal()">a</p>', '<p>a</p>'],
    ['a<script>steal()</script>b', 'ab'],
    ['<iframe src="https://evil.example"></iframe>a', 'a'],
    ['<a href="javascript:steal()">a</a>', '<a>a</a>'],
    ['<a href=" java\nscript:steal()">a</a>', '<a>a</a>'],
    ['<a href="data:text/html,a">a</a>', '<a>a</a>'],
    ['<a href="tel:0850">a</a><a href="scenic?id=12">b</a>', '<a href="tel:0850">a</a><a href="scenic?id=12">b</a>'],
    ['<svg><a xlink:href="javascript:steal()">a</a></svg>', ''],
    ['<math><mtext><img src="x" onerror="steal()"></mtext></math>', ''],
    ['<form action="https://evil.example"><input name="phone">a</form>', 'a'],
    ['<div class="van-overlay" style="position: fixed; color: red">a</div>', '<div style="color: red;">a</div>'],
    ['<div style="--p: fixed; position: var(--p)">a</div>', '<div style="--p: fixed;">a</div>'],
    ['<text>a</text>', '<span>a</span>'],
    ['<p style="white-space: pre">a</p>', '<p style="white-space: pre-wrap;">a</p>'],
  ]
  for (const [html, shown] of cases) {
    await write(page, html)
    expect.soft(await text(page).innerHTML(), html).toBe(shown)
  }
})

test('each kind of link in a text opens the right page', async ({ page }) => {
  const cases: [link: string, route: string][] = [
    [
      'href="https://example.com/a?b=1&amp;c=2"',
      '/pages/webView/main?url=https%3A%2F%2Fexample.com%2Fa%3Fb%3D1%26c%3D2',
    ],
    ['href="//example.com/a"', '/pages/webView/main?url=https%3A%2F%2Fexample.com%2Fa'],
    ['href="mp_path?pages/indexPKG/foodsDetail/main?id=7001"', '/pages/indexPKG/foodsDetail/main?id=7001'],
    ['href="mp_path?pages%2FindexPKG%2FfoodsDetail%2Fmain%3Fid%3D7001"', '/pages/indexPKG/foodsDetail/main?id=7001'],
    ['href="article?id=8202&amp;name=a"', '/pages/article/main?id=8202&name=a'],
    ['href="mp_path?pages/nowhere"', '/gallery/Texts-and-audio'],
  ]
  for (const [link, route] of cases) {
    await write(page, `<a ${link}>go</a>`)
    await text(page).getByText('go').tap()
    await expect.soft(page, link).toHaveURL((url) => url.hash === `#${route}`)
    // If a dialog is open over the linked page, the first "back" closes only the dialog.
    await expect(async () => {
      if (await text(page).isHidden()) await page.goBack()
      await expect(text(page)).toBeVisible({ timeout: 1500 })
    }).toPass()
  }
})

test('a table of contents scrolls to the headings below it', async ({ page }) => {
  const long = '<p>云</p>'.repeat(60)
  await write(page, `<a href="#%E6%80%8E%E4%B9%88%E5%8E%BB">go</a>${long}<h2 id="怎么去">怎么去</h2>${long}`)
  const heading = text(page).getByRole('heading')
  await expect(heading).not.toBeInViewport()
  await text(page).getByText('go').tap()
  await expect(heading).toBeInViewport()
})

test('a picture takes its space while it loads, stays when the text grows, and opens on a tap', async ({ page }) => {
  let send = () => {}
  const asked = new Promise<void>((resolve) =>
    page.route('**/slow.jpg', async (route) => {
      resolve()
      await new Promise<void>((go) => (send = go))
      await route.continue()
    }),
  )
  const html = '<p><img src="/api/img/scenic/slow.jpg" style="width: 1500px; height: 1120px"></p><p>below</p>'
  await write(page, html)
  await asked
  const below = text(page).getByText('below')
  const before = await below.boundingBox()

  send()
  const picture = text(page).locator('img')
  await expect(picture).toHaveJSProperty('complete', true)
  expect(await below.boundingBox()).toEqual(before)

  await picture.evaluate((element) => element.setAttribute('data-same', ''))
  await write(page, `${html}<p>more</p>`)
  await expect(text(page).locator('img[data-same]')).toBeVisible()

  await picture.tap()
  await expect(page.locator('.van-image-preview img')).toBeVisible()
  await page.goBack()
  await expect(page.locator('.van-image-preview img')).toBeHidden()
  await expect(picture).toBeVisible()
})

test('an audio recording stops the previous one, and can be resumed or closed in its bar', async ({ page }) => {
  const first = page.getByRole('button', { name: /听石老师/ })
  const second = page.getByRole('button', { name: /未知音频/ })
  // Each text has its own bar, and they lie on top of each other.
  const bar = page.locator('.audio-bar').last()

  await first.tap()
  await expect(first).toHaveAccessibleName(/^暂停/)
  await second.tap()
  await expect(second).toHaveAccessibleName(/^暂停/)
  await expect(first).toHaveAccessibleName(/^播放/)
  await expect(bar).toContainText('未知音频')

  await bar.getByRole('button', { name: '暂停' }).tap()
  await expect(second).toHaveAccessibleName(/^播放/)
  await bar.getByRole('button', { name: '播放' }).tap()
  await expect(second).toHaveAccessibleName(/^暂停/)
  await bar.getByRole('button', { name: '关闭' }).tap()
  await expect(second).toHaveAccessibleName(/^播放/)
  await expect(bar).toBeHidden()
})
