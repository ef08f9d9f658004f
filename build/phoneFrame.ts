import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Plugin } from 'vite'

/** The name of the page with the frame. It is built next to each start page, so that any web server has it. */
const NAME = 'computer.html'

/** Turns the mouse into a finger. Without it nothing can be swiped. */
export const emulator = readFileSync(createRequire(import.meta.url).resolve('@vant/touch-emulator'), 'utf8')

const page = `<!doctype html>
<html lang="zh-CN">
  <meta charset="UTF-8" />
  <meta name="viewport" content="width=device-width" />
  <link rel="icon" type="image/svg+xml" href="./favicon.svg" />
  <title>Velmora旅游</title>
  <style>
    body { display: grid; place-items: center; height: 100vh; margin: 0; overflow: hidden; background: linear-gradient(160deg, #e6ecf4, #cfd9e6) }
    iframe { box-sizing: border-box; width: 395px; height: min(832px, 100vh - 32px); border: 10px solid #1c2030; border-radius: 40px; background: #fff; box-shadow: 0 24px 60px rgb(28 32 48 / 25%) }
  </style>
  <iframe title="Velmora旅游" allow="camera; clipboard-read; clipboard-write; geolocation; microphone"></iframe>
  <script>
    const frame = document.querySelector('iframe')
    const start = location.href.replace('${NAME}', '')
    frame.src = start
    frame.onload = () => {
      const script = document.createElement('script')
      script.textContent = ${toScript(emulator)}
      frame.contentDocument?.head.append(script)
      if (frame.contentDocument) dragRows(frame.contentDocument)
    }
    // Browsers scroll a row themselves if a finger moves it, but not if a script only simulates touches.
    function dragRows(app) {
      let row, from, start, isDragged
      const isRow = (element) =>
        element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX)
      app.addEventListener('mousedown', ({ target, clientX }) => {
        for (row = target; row && !isRow(row); ) row = row.parentElement
        from = clientX
        start = row?.scrollLeft
        isDragged = false
      })
      app.addEventListener('mousemove', ({ clientX }) => {
        isDragged ||= row && Math.abs(clientX - from) > 5
        if (!isDragged || !row) return
        // Otherwise the row would snap back at each step.
        row.style.scrollSnapType = 'none'
        row.scrollLeft = start + from - clientX
      })
      app.addEventListener('mouseup', () => {
        row?.style.removeProperty('scroll-snap-type')
        row = undefined
      })
      for (const own of ['dragstart', 'selectstart']) app.addEventListener(own, (event) => row && event.preventDefault())
      // Releasing the mouse after a drag isn't a tap on the row's content.
      app.addEventListener('click', (event) => isDragged && event.detail && event.stopImmediatePropagation(), true)
    }
    // Shows the page's URL in the address bar, so that it can be copied, also to a phone, and reloaded.
    setInterval(() => {
      const address = frame.contentDocument && start.split('#')[0] + frame.contentWindow.location.hash
      if (address && address !== location.href) history.replaceState(null, '', address)
    }, 300)
  </script>
</html>`

/** Escapes a text for a script inside HTML. */
function toScript(text: string): string {
  return JSON.stringify(text).replace(/</g, '\\u003c')
}

/**
 * On a computer the app runs in a phone-sized frame, and the mouse acts as a finger. The app's lengths depend on the
 * width of the window: in a wide one everything would be several times too large.
 */
export function phoneFrame(): Plugin {
  return {
    name: 'phone-frame',
    apply: () => !process.env.VITEST,
    configureServer({ middlewares }) {
      middlewares.use(({ url = '' }, response, next) => {
        if (!url.split('?')[0]!.endsWith(`/${NAME}`)) return next()
        response.setHeader('content-type', 'text/html').end(page)
      })
    },
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: NAME, source: page })
    },
    transformIndexHtml: () => [
      {
        tag: 'script',
        // This checks the screen's width, as the window of a phone is 980 px wide until the viewport tag has been read.
        // Tablets have no mouse, and room for larger pages. The installed app isn't framed: it would lose its bridge to
        // the device.
        children: `if (!window.Capacitor && top === self && screen.width > 600 && matchMedia('(pointer: fine)').matches) location.replace(location.href.replace(/[^/]*(?=$|[?#])/, '${NAME}'))`,
        injectTo: 'head-prepend',
      },
    ],
  }
}
