// Measures how the app loads, opens pages and scrolls on a slow phone; the project's README says how to run it. Prints
// the median of five runs (`RUNS=1`: of one), and the lowest and the highest under `spread`. To compare a change with the
// previous version, pass two URLs, each with its profile: their runs alternate, as times differ from run to run.
//
//   jsKB, cssKB, allKB, requests  what the home page transfers, including its prefetches
//   codeByLcpKB, fcpMs, lcpMs     code that had arrived by the largest paint; the first and the largest paint
//   tbtMs                         the time that tasks took beyond 50 ms each, in total
//   tap4gMs, tapMs                from a tap until the next page has its content, on a slow link and on a quick one
//   heapMB                        after ten pages
//   droppedPct                    frames missed while a list is scrolled
import { execFileSync } from 'node:child_process'
import { createHash, X509Certificate } from 'node:crypto'
import { readFileSync } from 'node:fs'
import http from 'node:http'
import https from 'node:https'
import net from 'node:net'
import { cpus } from 'node:os'
import { buffer } from 'node:stream/consumers'
import { setTimeout as sleep } from 'node:timers/promises'
import { gzipSync } from 'node:zlib'
import { chromium } from '@playwright/test'
import { findChromium } from '../browser.mjs'

const LINK = { offline: false, latency: 150, downloadThroughput: 1.6e6 / 8, uploadThroughput: 0.75e6 / 8 }
const CPU = 4
const FRAME = 1000 / 60
const PHONE = {
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  serviceWorkers: 'block',
}
const FLAGS = [
  '--disable-gpu',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--no-first-run',
]
const executablePath = findChromium()

// ---- The relay: every request of the browser ends here, so that nothing leaves the machine, and text is sent gzipped.

const pem = execFileSync(
  'openssl',
  ['req', '-x509', '-newkey', 'rsa:2048', '-nodes', '-days', '2', '-subj', '/CN=bench', '-keyout', '-', '-out', '-'],
  { stdio: ['ignore', 'pipe', 'ignore'] },
)
const spki = createHash('sha256')
  .update(new X509Certificate(pem).publicKey.export({ type: 'spki', format: 'der' }))
  .digest('base64')
const zipped = new Map()

function send(res, status, headers, body) {
  res.statusCode = status
  for (const [name, value] of Object.entries(headers)) {
    if (!/^(connection|keep-alive|transfer-encoding|content-length)$/.test(name)) res.setHeader(name, value)
  }
  if (body.length > 1000 && !headers['content-encoding'] && /text|javascript|json|xml/.test(headers['content-type'])) {
    const key = createHash('sha1').update(body).digest('hex')
    if (!zipped.has(key)) zipped.set(key, gzipSync(body))
    body = zipped.get(key)
    res.setHeader('content-encoding', 'gzip')
  }
  res.end(body)
}

async function startRelay(base) {
  const answer = async (req, res) => {
    const url = `http${req.socket.encrypted ? 's' : ''}://${req.headers.host}${req.url}`
    if (req.headers.host !== base.host) {
      const fromPage = (req.headers.referer ?? req.headers.origin)?.startsWith(base.origin) // and not the browser's own
      if (fromPage) console.error('answered 404:', url)
      return send(res, 404, { 'access-control-allow-origin': '*' }, Buffer.alloc(0))
    }
    const { request } = base.protocol === 'https:' ? https : http
    const headers = { ...req.headers, 'accept-encoding': 'identity' }
    const up = request(
      new URL(req.url, base),
      { method: req.method, headers, rejectUnauthorized: false },
      async (back) => send(res, back.statusCode, back.headers, await buffer(back)),
    )
    up.on('error', (error) => send(res, 502, {}, Buffer.from(String(error))))
    req.pipe(up)
  }
  const plain = http.createServer(answer)
  const secure = https.createServer({ key: pem, cert: pem }, answer)
  const door = net.createServer((socket) => {
    socket.on('error', () => {})
    socket.once('data', (first) => {
      socket.pause()
      const server = first[0] === 22 ? secure : plain // 22 opens a TLS handshake
      server.emit('connection', socket)
      socket.unshift(first)
      socket.resume()
    })
  })
  await new Promise((done) => door.listen(0, '127.0.0.1', done))
  return door.address().port
}

// ---- What runs inside the page

function watch() {
  const seen = (window.__bench = { fcp: 0, lcp: 0, tasks: [] })
  const on = (type, use) =>
    new PerformanceObserver((list) => list.getEntries().forEach(use)).observe({ type, buffered: true })
  on('paint', (e) => {
    if (e.name === 'first-contentful-paint') seen.fcp = e.startTime
  })
  on('largest-contentful-paint', (e) => {
    seen.lcp = e.startTime
  })
  on('longtask', (e) => seen.tasks.push([e.startTime, e.startTime + e.duration]))

  // "a >>> b" looks for b inside a's shadow root.
  seen.shown = (selector) => {
    const parts = selector.split('>>>')
    const last = parts.pop()
    let root = document
    for (const part of parts) root = root?.querySelector(part)?.shadowRoot
    return [...(root?.querySelectorAll(last) ?? [])].some((el) => {
      const { left, top, width, height } = el.getBoundingClientRect()
      const middle = left + width / 2
      if (!width || !height || middle < 0 || middle > innerWidth || top > innerHeight || top + height < 0) return false
      let opacity = el.checkVisibility({ visibilityProperty: true }) ? 1 : 0
      for (let n = el; n; n = n.assignedSlot || n.parentNode || n.host)
        if (n.nodeType === 1) opacity *= getComputedStyle(n).opacity
      return opacity > 0.5
    })
  }
  seen.armTap = (ready) => {
    if (seen.shown(ready)) throw new Error(`"${ready}" is on screen before the tap`)
    let start
    addEventListener('pointerdown', (e) => (start = e.timeStamp), true)
    seen.tap = new Promise((done) =>
      requestAnimationFrame(function look() {
        if (start === undefined || !seen.shown(ready)) return requestAnimationFrame(look)
        const { port1, port2 } = new MessageChannel() // its message comes after this frame is painted
        port1.onmessage = () => done(performance.now() - start)
        port2.postMessage(0)
      }),
    )
  }
  seen.countFrames = () => {
    const times = []
    let going = true
    requestAnimationFrame(function next(time) {
      times.push(time)
      if (going) requestAnimationFrame(next)
    })
    seen.stopFrames = () => {
      going = false
      return times
    }
  }
}

// ---- One run

async function openPage(browser, profile, base) {
  const context = await browser.newContext(PHONE)
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  const requests = new Map()
  let last = 0
  cdp.on('Network.requestWillBeSent', (e) => {
    if (/^(data|blob):/.test(e.request.url)) return
    requests.set(e.requestId, { start: e.timestamp, kind: '' })
    last = Date.now()
  })
  cdp.on('Network.responseReceived', (e) => {
    const request = requests.get(e.requestId)
    if (request) request.kind = /javascript|css|html/.exec(e.response.mimeType)?.[0] ?? ''
  })
  const end = (e) => {
    const request = requests.get(e.requestId)
    if (request) Object.assign(request, { end: e.timestamp, bytes: e.encodedDataLength ?? 0 })
    last = Date.now()
  }
  cdp.on('Network.loadingFinished', end)
  cdp.on('Network.loadingFailed', end)
  await cdp.send('Network.enable')
  await page.addInitScript(watch)
  await page.addInitScript(
    (items) => Object.entries(items).forEach(([key, value]) => localStorage.setItem(key, value)),
    profile.localStorage ?? {},
  )

  return {
    page,
    cdp,
    requests,
    context,
    cpu: (rate) => cdp.send('Emulation.setCPUThrottlingRate', { rate }),
    link: (conditions) => cdp.send('Network.emulateNetworkConditions', conditions),
    async quiet(ms) {
      for (const limit = Date.now() + 60_000; ; await sleep(20)) {
        if ([...requests.values()].every((r) => r.end) && Date.now() - last > ms) return
        if (Date.now() > limit) throw new Error(`${page.url()} is still loading after 60 s`)
      }
    },
    async goto(path) {
      const response = await page.goto(new URL(path, base).href, { waitUntil: 'load', timeout: 60_000 })
      if (!response.ok()) throw new Error(`${response.url()} answers ${response.status()}`)
      await this.quiet(1500)
    },
    async tap() {
      await page.evaluate((ready) => window.__bench.armTap(ready), profile.tap.ready)
      // Like a finger. Playwright's own `tap` may scroll first, and the home tab then loads what lies below.
      const { x, y, width, height } = await page.locator(profile.tap.on).first().boundingBox()
      await page.touchscreen.tap(x + width / 2, y + height / 2)
      return Promise.race([
        page.evaluate(() => window.__bench.tap),
        sleep(30_000).then(() => {
          throw new Error(`"${profile.tap.ready}" did not show after the tap`)
        }),
      ])
    },
  }
}

async function firstLoad(tab, profile) {
  await tab.cpu(CPU)
  await tab.link(LINK)
  await tab.goto(profile.home)
  const { fcp, lcp, tasks } = await tab.page.evaluate(() => ({ ...window.__bench }))
  const all = [...tab.requests.values()]
  const kB = (which) => all.filter(which).reduce((sum, r) => sum + r.bytes, 0) / 1000
  return {
    jsKB: kB((r) => r.kind === 'javascript'),
    cssKB: kB((r) => r.kind === 'css'),
    codeByLcpKB: kB((r) => r.kind && (r.end - all[0].start) * 1000 <= lcp),
    allKB: kB(() => true),
    requests: all.length,
    fcpMs: fcp,
    lcpMs: lcp,
    tbtMs: tasks.reduce((sum, [from, to]) => sum + Math.max(0, to - from - 50), 0),
    tap4gMs: await tab.tap(),
  }
}

async function turnPages(tab, profile) {
  await tab.goto(profile.home)
  await tab.cpu(CPU)
  const tapMs = await tab.tap()
  await tab.cpu(1)
  for (const path of profile.pages) {
    await tab.page.evaluate((to) => {
      if (to.includes('#')) return void (location.hash = to.split('#')[1])
      history.pushState(null, '', to)
      dispatchEvent(new PopStateEvent('popstate', { state: null }))
    }, path)
    await sleep(500)
    await tab.quiet(300)
  }
  await tab.cdp.send('HeapProfiler.collectGarbage')
  const { usedSize } = await tab.cdp.send('Runtime.getHeapUsage')
  return { tapMs, heapMB: usedSize / 1e6 }
}

async function scroll(tab, { path, item, count }) {
  await tab.goto(path)
  const items = tab.page.locator(item)
  const seen = new Set() // a virtual list holds only a few cards at a time, so both ways of counting are used
  for (let cards = 0, idle = 0; cards < count;) {
    await items.last().scrollIntoViewIfNeeded()
    await sleep(100)
    await tab.quiet(100)
    const texts = await items.allTextContents()
    texts.forEach((text) => seen.add(text))
    idle = Math.max(texts.length, seen.size) > cards ? 0 : idle + 1
    cards = Math.max(texts.length, seen.size)
    if (idle > 10) throw new Error(`${path} ends after ${cards} of ${count} "${item}"`)
  }
  await tab.quiet(1000)
  await tab.cpu(CPU)

  const place = async () => JSON.stringify([await items.last().boundingBox(), await items.last().textContent()])
  const touch = (type, ...ys) =>
    tab.cdp.send('Input.dispatchTouchEvent', { type, touchPoints: ys.map((y) => ({ x: 195, y })) })
  const flick = async (way) => {
    const sent = [touch('touchStart', 420 - way * 200)]
    for (let step = 1; step <= 10; step++) {
      await sleep(FRAME)
      sent.push(touch('touchMove', 420 + way * (step * 40 - 200)))
    }
    await Promise.all([...sent, touch('touchEnd')])
    await sleep(400)
  }
  const start = await place()
  await tab.page.evaluate(() => window.__bench.countFrames())
  for (let i = 0; i < 5; i++) await flick(1)
  if ((await place()) === start) throw new Error(`${path} did not scroll`)
  for (let i = 0; i < 5; i++) await flick(-1)
  const times = await tab.page.evaluate(() => window.__bench.stopFrames())
  const due = Math.round((times.at(-1) - times[0]) / FRAME)
  return { droppedPct: Math.max(0, (100 * (due - times.length + 1)) / due) }
}

// Other work on the machine spoils the figures, so each part waits until the processors have been idle for a second.
async function calm() {
  const sum = (pick) => cpus().reduce((total, { times }) => total + pick(times), 0)
  const idle = () => sum((t) => t.idle)
  const all = () => sum((t) => t.idle + t.user + t.nice + t.sys + t.irq)
  for (const limit = Date.now() + 300_000; Date.now() < limit;) {
    const [idleBefore, allBefore] = [idle(), all()]
    await sleep(1000)
    if ((idle() - idleBefore) / (all() - allBefore) > 0.9) return
  }
  console.error('the machine has been busy for five minutes: the next figures are of little use')
}

async function run({ base, profile, port }) {
  const browser = await chromium.launch({
    executablePath,
    args: [...FLAGS, `--host-resolver-rules=MAP * 127.0.0.1:${port}`, `--ignore-certificate-errors-spki-list=${spki}`],
  })
  const figures = {}
  try {
    for (const [part, settings] of [
      [firstLoad, profile],
      [turnPages, profile],
      [scroll, profile.list],
    ]) {
      if (!settings) continue
      await calm()
      const tab = await openPage(browser, profile, base)
      Object.assign(figures, await part(tab, settings))
      await tab.context.close()
    }
  } finally {
    await browser.close()
  }
  return figures
}

// ---- All runs. The apps take turns, so that a busy moment of the machine doesn't affect only one of them.

const runs = Number(process.env.RUNS || 5)
const args = process.argv.slice(2)
if (!args.length || args.length % 2) {
  console.error('usage: [RUNS=5] node measure.mjs BASE_URL PROFILE.json [BASE_URL PROFILE.json ...]')
  process.exit(2)
}
const apps = []
for (let i = 0; i < args.length; i += 2) {
  const base = new URL(args[i])
  const profile = JSON.parse(readFileSync(args[i + 1], 'utf8'))
  apps.push({ base, profile, port: await startRelay(base), results: [] })
}
for (let i = 0; i < runs; i++) for (const app of apps) app.results.push(await run(app))
for (const { profile, results } of apps) {
  const line = { app: profile.name, runs }
  const spread = {}
  for (const key of Object.keys(results[0])) {
    const sorted = results.map((r) => r[key]).sort((a, b) => a - b)
    const round = (x) => Number(x.toFixed(key.endsWith('Ms') ? 0 : 1))
    line[key] = round(sorted[runs >> 1])
    spread[key] = [round(sorted[0]), round(sorted.at(-1))]
  }
  console.log(JSON.stringify({ ...line, spread }))
}
process.exit()
