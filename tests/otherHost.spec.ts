/*
 * Builds the app, serves it on a local port of its own and walks through journeys that call the
 * back end at the test's base URL. The setup fills `server` and `app` once, and the journeys open
 * their pages under `app`. As they share a sandbox, it is reset before each of them, and
 * afterwards checked for calls it doesn't know.
 */
import { exec } from 'node:child_process'
import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { promisify } from 'node:util'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { expect, signInOn, test } from './journey.ts'
import { submit, untilReady } from './orderForm.ts'
import { readPoster } from './readPoster.ts'
import { unknownCalls } from './sandbox.ts'
import { signInHere } from './signIn.ts'

/**
 * Runs the app on a different host from its back end, so that the browser enforces the CORS rules of the sandbox. The
 * requests carry no cookies, so these journeys share one sandbox and run one after the other.
 */
test.describe.configure({ mode: 'default' })

const folder = 'dist-test/otherHost'
let server: Server
let app: string

test.beforeAll(async ({ baseURL }) => {
  // Vite puts such variables into the code while building, so the address has to be in the
  // command's environment; setting it later would change nothing.
  const env = { ...process.env, VITE_HOST: baseURL }
  await promisify(exec)(`npx vite build --mode test --logLevel error --outDir ${folder}`, { env })
  const site = new Hono().use(serveStatic({ root: folder }))
  // Port 0 lets the system pick a free port. The number is known only once the server listens, so
  // `app` can't be put together before this promise resolves.
  await new Promise<void>((listening) => (server = serve({ fetch: site.fetch, port: 0 }, () => listening()) as Server))
  app = `http://localhost:${(server.address() as AddressInfo).port}/#`
})
test.afterAll(() => void server.close())

test.beforeEach(({ request }) => request.post('/api/sandbox/reset'))
test.afterEach(async ({ request }) => expect(await unknownCalls(request)).toEqual([]))

test('a visitor signs in by phone number, as a browser can’t use the messaging platform', async ({ page }) => {
  await page.goto(`${app}/pages/login/main?redirect=/pages/myPKG/settings/main`)
  await page.getByRole('button', { name: '微信登录' }).tap()
  await expect(page.getByText('请在App中使用微信登录')).toBeVisible()
  await signInHere(page)
  await expect(page).toHaveURL(/settings/)
})

test('a visitor can order a ticket', async ({ page, request }) => {
  await signInOn(page, undefined, request)
  await page.goto(`${app}/pages/scenicPKG/marlixTicket/ticketOrder?productCode=SQGZ-M`)
  await untilReady(page)
  await submit(page).tap()
  await expect(page.getByText('跳转微信小程序说明')).toBeVisible()
})

test('the chat answers a question', async ({ page, journey, request }) => {
  await signInOn(page, undefined, request)
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto(`${app}/pages/ai-customer/chat/main`)
  await page.getByRole('button', { name: '古城一日游怎么安排' }).tap()
  await expect(page.getByRole('article').last()).toContainText('祝您玩得开心！')
})

// The page has already loaded the product's picture for display when the poster needs it again,
// from another origin than the page's own.
test('a poster can contain a picture that the page has already shown', async ({ page, baseURL }) => {
  await page.goto(`${app}/pages/shopPKG/shopDetail/main?id=3001&mchId=1`)
  await page.getByRole('button', { name: '分享商品' }).tap()
  await page.getByRole('button', { name: '分享海报' }).tap()
  const { link } = await readPoster(page.getByRole('img', { name: '分享海报' }))
  // The link must lead to the back end's host, not to the local port that serves this build.
  expect(link).toContain(`${baseURL}/api/#/pages/shopPKG/shopDetail/main?id=3001`)
})
