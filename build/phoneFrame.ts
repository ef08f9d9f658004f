import type { Plugin } from 'vite'

const page = `<!doctype html>
<html lang="zh-CN">
  <meta charset="UTF-8" />
  <title>Velmora旅游</title>
  <style>
    body { display: grid; place-items: center; height: 100vh; margin: 0; background: #dfe4ec }
    iframe { width: 375px; height: min(812px, 94vh); border: 10px solid #1c2030; border-radius: 40px; background: #fff }
  </style>
  <iframe></iframe>
  <script>
    const frame = document.querySelector('iframe')
    frame.src = (location.pathname.slice('/__phone'.length) || '/') + location.search + location.hash
    // The address of the page that the frame shows can be copied and reloaded.
    setInterval(() => history.replaceState(null, '', frame.contentWindow.location.hash || location.pathname), 300)
  </script>
</html>`

/** While developing on a wide screen, shows the app in a frame of a phone's size and turns the mouse into a finger. */
export function phoneFrame(): Plugin {
  return {
    name: 'phone-frame',
    apply: (_, { command, isPreview }) => command === 'serve' && !isPreview && !process.env.VITEST,
    configureServer(server) {
      server.middlewares.use('/__phone', (_, response) => {
        response.setHeader('content-type', 'text/html').end(page)
      })
    },
    transformIndexHtml: {
      // Early, so that the import below is resolved like any other.
      order: 'pre',
      handler: () => [
        {
          tag: 'script',
          // On phones the window counts 980 px until the viewport tag has been read; the screen tells the truth.
          children: `if (top === self && screen.width > 600) location.replace('/__phone' + location.pathname + location.search + location.hash)`,
          injectTo: 'head-prepend',
        },
        { tag: 'script', attrs: { type: 'module' }, children: `import '@vant/touch-emulator'`, injectTo: 'head' },
      ],
    },
  }
}
