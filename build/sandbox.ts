import { getRequestListener } from '@hono/node-server'
import type { Connect, Plugin, ViteDevServer } from 'vite'
import { createServer } from 'vite'

/** Handles all requests under the back end's root with `sandbox/`, in the same process as the app. */
export function sandbox(): Plugin {
  return {
    name: 'sandbox',
    // The sandbox itself decides what an app on another host may do, while Vite would allow everything. Also, with
    // Vite's `Vary: Origin` an `import()` couldn't use the copy that `fetch` has loaded.
    config: () => ({ server: { cors: false } }),
    configureServer: (server) => {
      server.middlewares.use(answerFrom(server))
    },
    // The preview can't load modules. A second Vite without a server of its own does it.
    configurePreviewServer: async ({ config, middlewares, httpServer }) => {
      const loader = await createServer({
        configFile: false,
        root: config.root,
        mode: config.mode,
        resolve: { alias: config.resolve.alias },
        appType: 'custom',
        logLevel: 'warn',
        // Otherwise this Vite would replace the packages that a running `npm run dev` serves, and break its hot reload.
        optimizeDeps: { noDiscovery: true },
        server: { middlewareMode: true, ws: false },
      })
      httpServer.on('close', () => loader.close())
      middlewares.use(answerFrom(loader))
    },
  }
}

function answerFrom(vite: ViteDevServer): Connect.NextHandleFunction {
  const root = `/${vite.config.env.VITE_API_PREFIX}/`
  const listener = getRequestListener(
    async (request) => {
      const { fetch } = (await vite.ssrLoadModule(
        '/sandbox/server/start.ts',
      )) as typeof import('../sandbox/server/start')
      return fetch(request)
    },
    { overrideGlobalObjects: false },
  )
  return (request, response, next) => (request.url?.startsWith(root) ? listener(request, response) : next())
}
