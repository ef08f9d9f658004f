// @vitest-environment node
import type { AddressInfo } from 'node:net'
import { serve, type ServerType } from '@hono/node-server'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import {
  app,
  encrypted,
  features,
  page,
  refuse,
  state,
  stream,
  vendor,
  VendorResponse,
  vendorPage,
  type PageQuery,
  type VendorPageQuery,
} from '.'
import { server } from './app'
import control from './control'
import files from './files'

interface Tea {
  id: string
  name: string
  soldNumber: number
}

const teas = Array.from({ length: 23 }, (_, index) => ({ id: `${index + 1}`, name: '云雾茶', soldNumber: index % 5 }))
const orders = state<string[]>('test.orders', () => [])

const calls = [
  app.post<{ records: Tea[]; total: number }, PageQuery>('/tea/queryForPage', ({ params }) => page(teas, params)),
  app.get<Tea, { id: string }>(
    '/tea/:id',
    ({ params }) => teas.find((tea) => tea.id === params.id) ?? refuse('茶已下架'),
  ),
  app.get<string>('/tea/first', () => 'fixed paths win'),
  features.post<string[], { teaId: string }>('/tea/order', ({ params, visitor }) => {
    orders.value.push(`${visitor.id} ${params.teaId}`)
    return orders.value
  }),
  features.post<string, { phone: string }>('/tea/address', ({ params }) =>
    encrypted<object>({ to: `${params.phone}，雾` }),
  ),
  features.post('/tea/spill', () => {
    throw new Error('spilt')
  }),
  vendor.get<{ datas: Tea[]; totalRows: number }, VendorPageQuery>('/api/tea/list.json', ({ params }) =>
    vendorPage(teas, params),
  ),
  vendor.post<null, { count: number }>('/api/tea/buy', ({ params }) => (params.count > 9 ? refuse('库存不足') : null)),
  vendor.get('/api/tea/whole', () => new VendorResponse({ result: 2, msg: '需要验证', code: 'A1' })),
  vendor.relay<number, { goodsId: string }>('/crm/v2/score', ({ params }) => params.goodsId.length),
  app.post('/tea/pour', () => stream([{ data: '一' }, { data: true }])),
]

let running: ServerType
let root = ''

beforeAll(async () => {
  const site = server('api', [...calls, ...control, ...files])
  await new Promise<void>((ready) => {
    running = serve({ fetch: site.fetch, port: 0, hostname: '127.0.0.1' }, () => ready())
  })
  root = `http://127.0.0.1:${(running.address() as AddressInfo).port}/api`
})
afterAll(() => void running.close())
beforeEach(() => post('/sandbox/reset'))

const send = async (path: string, options: RequestInit = {}) => {
  const response = await fetch(root + path, options)
  const text = await response.text()
  return response.ok || text.startsWith('{') ? JSON.parse(text) : response.status
}
const post = (path: string, body: unknown = {}, headers: Record<string, string> = {}) =>
  send(path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...headers },
    body: typeof body === 'string' ? body : JSON.stringify(body),
  })
const askVendor = (method: string, path: string, params: object, key = 'queryParams') =>
  post(`/qel-app-api/marlix/${method}`, { path: `/guardian${path}`, [key]: JSON.stringify(params) })
const signIn = async (headers = {}) => (await post('/sandbox/signIn', {}, headers)).data.token as string

it('wraps data and refusals in the envelope', async () => {
  expect(await send('/orvanto-app/tea/2')).toEqual({ errorCode: '00000', message: '', data: teas[1] })
  expect(await send('/orvanto-app/tea/99')).toMatchObject({
    errorCode: expect.not.stringMatching('00000'),
    message: '茶已下架',
  })
  expect(await send('/orvanto-app/tea/first')).toMatchObject({ data: 'fixed paths win' })
})

it('requires a sign-in, also after the session has expired', async () => {
  const order = (token = '') => post('/qel-app-api/tea/order', { teaId: '7' }, { Authorization: token })
  expect(await order()).toMatchObject({ errorCode: '00002', message: '请先登录' })
  const token = await signIn()
  expect(await order(token)).toMatchObject({ errorCode: '00000', data: ['1001 7'] })
  await post('/sandbox/expire')
  expect(await order(token)).toMatchObject({ errorCode: '00002', message: expect.stringContaining('过期') })
})

it.each<[PageQuery, string[]]>([
  [{ pageNo: 3, pageSize: 10 }, ['21', '22', '23']],
  [{ pageSize: '3', descs: ['a.sold_number'] }, ['5', '10', '15']],
  [{ pageSize: 2, orderByItems: [{ column: 'sold_number', asc: true }] }, ['1', '6']],
  [{ pageNo: 4 }, []],
])('returns the right entries for %o', async (query, ids) => {
  const { data } = await post('/orvanto-app/tea/queryForPage', query)
  expect(data.total).toBe(23)
  expect(data.records.map((tea: Tea) => tea.id)).toEqual(ids)
})

it('wraps vendor responses in the proxy’s envelope', async () => {
  const list = await askVendor('get', '/api/tea/list.json', { firstResult: 20, pageSize: 15 })
  expect(list).toMatchObject({ errorCode: '00000', data: { result: 1, retVal: { totalRows: 23 } } })
  expect(list.data.retVal.datas).toHaveLength(3)

  const refused = await askVendor('post', '/api/tea/buy', { count: 10 }, 'bodyParams')
  expect(refused).toMatchObject({ errorCode: '00000', data: { result: 0, msg: '库存不足' } })
  expect(await askVendor('get', '/api/tea/whole', {})).toMatchObject({ data: { result: 2, code: 'A1' } })

  const config = { interfaceMethod: 'crm/v2/score' }
  const relayed = await askVendor('post', '/api/sync/interfaceTransfer.json', { config, query: { goodsId: '123' } })
  expect(relayed).toMatchObject({ data: { retVal: 3 } })
})

it('decrypts requests from the app, and encrypts responses so that the app can read them', async () => {
  vi.stubGlobal('location', new URL(root))
  const { $decrypt, $encrypt } = await import('@/utils/globalMethods/crypto')
  const body = await $encrypt({ phone: '13800000001' })
  const { data } = await post('/qel-app-api/tea/address', body)
  expect(data).toMatch(/^04[0-9a-f]+$/)
  expect(await $decrypt(data)).toEqual({ to: '13800000001，雾' })

  const changed = body.slice(0, -2) + (body.endsWith('00') ? '11' : '00')
  expect(await post('/qel-app-api/tea/address', changed)).toMatchObject({ message: '数据解密失败' })
})

const upload = async (size: number, type: string, token: string) => {
  const body = new FormData()
  body.set('file', new File([new Uint8Array(size).fill(7)], '山.jpg', { type }))
  body.set('dir', 'img')
  body.set('domainId', '1')
  return send('/upload-api/upload', { method: 'POST', headers: { Authorization: token }, body })
}

it('stores uploads of signed-in visitors up to the maximum size', async () => {
  const token = await signIn()
  const { data } = await upload(1000, 'image/jpeg', token)
  const stored = await fetch(data)
  expect(stored.headers.get('Content-Type')).toBe('image/jpeg')
  expect((await stored.arrayBuffer()).byteLength).toBe(1000)
  expect(await upload(11 * 1024 * 1024, 'image/jpeg', token)).toMatchObject({ message: '文件不能超过10MB' })
  expect(await upload(1000, 'image/jpeg', '')).toMatchObject({ errorCode: '00002' })
})

it.each([
  ['image/svg+xml', 'sandbox'],
  ['text/plain', 'sandbox'],
  ['', 'sandbox'],
  // Some browsers wouldn't show a PDF with this policy.
  ['application/pdf', null],
])('keeps an upload of the type "%s" from running as a web page of the operator', async (type, policy) => {
  const { headers } = await fetch((await upload(10, type, await signIn())).data)
  expect([headers.get('Content-Security-Policy'), headers.get('X-Content-Type-Options')]).toEqual([policy, 'nosniff'])
})

it.each(['text/html', 'application/xhtml+xml', 'text/xml'])('refuses uploads of the type %s', async (type) => {
  expect(await upload(10, type, await signIn())).toMatchObject({ message: '不支持上传该类型的文件' })
})

it('sends a stream piece by piece', async () => {
  const response = await fetch(`${root}/orvanto-app/tea/pour`, { method: 'POST' })
  const pieces: string[] = []
  for await (const piece of response.body!.pipeThrough(new TextDecoderStream())) pieces.push(piece.trim())
  expect(pieces).toEqual(['data:{"data":"一"}', 'data:{"data":true}'])
})

it('keeps the data of two journeys apart, and resets only the caller’s', async () => {
  const mine = { Cookie: 'sandbox=mine' }
  const [token, other] = [await signIn(mine), await signIn()]
  const order = (Authorization: string, headers = {}) =>
    post('/qel-app-api/tea/order', { teaId: '1' }, { Authorization, ...headers })
  await order(token, mine)
  await order(other)
  expect((await order(token, mine)).data).toHaveLength(2)
  await post('/sandbox/reset')
  expect((await order(token, mine)).data).toHaveLength(3)
  expect(await order(other)).toMatchObject({ errorCode: '00002' })
})

it('simulates the faults that a test requests', async () => {
  const token = await signIn()
  const order = () => post('/qel-app-api/tea/order', { teaId: '1' }, { Authorization: token })
  const fault = (kind: string, times?: number) => post('/sandbox/fault', { path: '/tea/order', kind, times })
  await fault('refused', 2)
  await fault('failed')
  await fault('lost')
  expect(await order()).toMatchObject({ message: '系统繁忙，请稍后再试' })
  expect(await order()).toMatchObject({ message: '系统繁忙，请稍后再试' })
  expect(await order()).toBe(502)
  expect(await order()).toBe(504)
  expect((await order()).data).toEqual(['1001 1', '1001 1']) // the order whose response was lost was placed
})

it('records calls that no file lists, and calls that throw an error', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  await send('/orvanto-app/coffee/list')
  await askVendor('post', '/api/tea/list.json', {}) // is a get
  await post('/qel-app-api/tea/spill')
  const { data } = await send('/sandbox/unknown')
  expect(data).toEqual([
    'GET /orvanto-app/coffee/list',
    'vendor POST api/tea/list',
    'POST /qel-app-api/tea/spill broke: Error: spilt',
  ])
})

it('starts with the calls of all features, each listed once', async () => {
  const { fetch } = await import('./start')
  expect((await fetch(new Request('http://localhost/api/sandbox/unknown'))).status).toBe(200)
}, 90_000)
