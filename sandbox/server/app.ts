import { setTimeout as wait } from 'node:timers/promises'
import { Hono } from 'hono'
import { getCookie } from 'hono/cookie'
import { cors } from 'hono/cors'
import { toText } from './addresses'
import { relay, relayPath, VendorResponse, vendorPath, type Ask, type Call } from './calls'
import { takeFault, unknown } from './faults'
import { refuse, Refusal } from './refuse'
import { staffOf, visitorOf } from './sessions'
import { decrypted, isEncrypted } from './sm2'
import { requestContext } from './state'

const json = (body: unknown) => new Response(toText(body), { headers: { 'Content-Type': 'application/json' } })
const envelope = (data: unknown) => json({ errorCode: '00000', message: '', data: data ?? null })

/**
 * Allows apps on other hosts only what `DEPLOYING.md` asks operators to allow. Like many hosts, the sandbox sends these
 * headers only if a request has an `Origin`: an `<img>` sends none.
 */
const allowOthers = cors({
  origin: '*',
  allowHeaders: ['Authorization', 'source', 'Content-Type', 'scenarios'],
  exposeHeaders: ['Date'],
})

/** Creates the server of the back end from its calls, under the root `/${prefix}`. */
export function server(prefix: string, calls: Call[]) {
  // The app's URL ends with "/", so trailing slashes are ignored.
  const site = new Hono({ strict: false }).basePath(`/${prefix}`)
  const vendorCalls = new Map<string, Call>()

  site.use((c, next) => (c.req.header('Origin') ? allowOthers(c, next) : next()))
  site.use((c, next) => {
    const { origin } = new URL(c.req.url)
    return requestContext.run({ memory: getCookie(c, 'sandbox') ?? '', origin }, next)
  })

  const listed = new Set<string>()
  for (const call of calls) {
    const name = `${call.vendor ? 'vendor ' : ''}${call.method} /${call.path}`
    if (listed.has(name)) throw new Error(`Two files of the sandbox list the call ${name}`)
    listed.add(name)
    if (call.vendor) vendorCalls.set(`${call.method} ${call.path}`, call)
  }

  // Fixed paths take precedence over those with parameters, and these over wildcards.
  const vague = ({ path }: Call) => (path.includes('*') ? 2 : path.includes(':') ? 1 : 0)
  const own = calls.filter((call) => !call.vendor).sort((a, b) => vague(a) - vague(b))
  for (const call of own) {
    site.on(call.method, `/${call.path}`, async (c) => {
      const query = { ...c.req.query(), ...c.req.param() }
      const path = call.path.includes('*') ? c.req.path.slice(prefix.length + 2) : call.path
      return answer(call, path, c.req.raw, async () => {
        const body = await readBody(c.req.raw)
        const params = Array.isArray(body) ? body : { ...query, ...(body as object) }
        const data = await run(call, params, c.req.raw)
        return data instanceof Response ? data : envelope(data)
      })
    })
  }

  // The app reaches the vendor through a proxy, which wraps the vendor's response in the envelope.
  site.post('/qel-app-api/marlix/:method{post|get|delete}', async (c) => {
    const { path, queryParams, bodyParams } = (await readBody(c.req.raw)) as Record<string, string>
    const target = new URL(path ?? '', 'http://vendor')
    const params = {
      ...Object.fromEntries(target.searchParams),
      ...JSON.parse(queryParams ?? '{}'),
      ...JSON.parse(bodyParams ?? '{}'),
    }
    const name = vendorPath(target.pathname).replace(/^guardian\//, '')
    const relayed = name === relay
    const key = relayed ? relayPath(params.config?.interfaceMethod ?? '') : name
    const method = c.req.param('method').toUpperCase()
    const call = vendorCalls.get(`${method} ${key}`)
    if (!call) return missing(`vendor ${method} ${key}`)

    return answer(call, key.replace('#', '/'), c.req.raw, async () => {
      try {
        const data = await run(call, relayed ? params.query : params, c.req.raw)
        return envelope(data instanceof VendorResponse ? data.fields : { result: 1, retVal: data ?? null, msg: '' })
      } catch (error) {
        // The proxy itself checks the session. Anything else is a refusal by the vendor.
        if (!(error instanceof Refusal) || error.code === '00002') throw error
        return vendorRefusal(error.message)
      }
    })
  })

  site.notFound((c) => missing(`${c.req.method} ${c.req.path.slice(prefix.length + 1)}`))
  return site
}

function missing(name: string) {
  unknown.value.push(name)
  console.warn(`[sandbox] nobody answers ${name}`)
  return new Response(toText({ errorCode: '404', message: `沙箱里没有这个接口：${name}` }), { status: 404 })
}

/** A refusal by the vendor. The proxy itself has succeeded, and its envelope says so. */
const vendorRefusal = (msg: string) => envelope({ result: 0, retVal: null, msg })

/** Runs a call, with the fault that a test has requested for it, and turns a refusal into its envelope. */
async function answer(call: Call, path: string, request: Request, work: () => Promise<Response>): Promise<Response> {
  const fault = takeFault(path)
  try {
    if (fault?.kind === 'failed') return new Response('Bad Gateway', { status: 502 })
    if (fault?.kind === 'refused') {
      const { message = '系统繁忙，请稍后再试' } = fault
      return call.vendor ? vendorRefusal(message) : refuse(message)
    }
    if (fault?.kind === 'slow') {
      // Since Node 24, what hasn't been read of a request is lost if the visitor leaves the page. The call itself handles a
      // request that was interrupted.
      await request
        .clone()
        .arrayBuffer()
        .catch(() => {})
      await wait(3000)
    }
    const response = await work()
    return fault?.kind === 'lost' ? new Response('Gateway Timeout', { status: 504 }) : response
  } catch (error) {
    if (error instanceof Refusal) return json({ errorCode: error.code, message: error.message, data: null })
    console.error(`[sandbox] ${call.method} ${path}`, error)
    unknown.value.push(`${call.method} /${path} broke: ${error}`)
    return new Response('Internal Server Error', { status: 500 })
  }
}

async function readBody(request: Request): Promise<unknown> {
  if (request.method === 'GET' || request.headers.get('Content-Type')?.startsWith('multipart/')) return {}
  const text = await request.clone().text()
  if (isEncrypted(text)) return decrypted(text) ?? refuse('数据解密失败')
  const body: unknown = text ? JSON.parse(text) : {}
  return typeof body === 'object' && body ? body : refuse('请求格式有误')
}

function run(call: Call, params: unknown, request: Request) {
  const ask = {
    params,
    request,
    get visitor() {
      return visitorOf(request)
    },
    get staff() {
      return staffOf(request)
    },
    get guest() {
      try {
        return visitorOf(request)
      } catch {
        return undefined
      }
    },
  } satisfies Ask<unknown>
  return call.handler(ask as Ask<never>)
}
