import { expect, it } from 'vitest'
import { answerFetch } from '../../../sandbox/server/testing'
import { app, features } from '../../../sandbox/server'
import { settings } from '@/settings'
import { fetchLinked } from './linkedRecords'

const sent = answerFetch(
  app.post<{ name: string }, { id: string }>('/dress/queryForDetail', ({ params }) => ({ name: `dress ${params.id}` })),
  app.post('/collection/like', () => null),
  features.get<{ title: string }>('/scenic/notice/:id', () => ({ title: 'notice' })),
)

it.each([
  ['/dress/queryForDetail', 'POST', { name: 'dress 7' }],
  ['dress%2FqueryForDetail', 'POST', { name: 'dress 7' }],
  [`${settings.TQV_API}/scenic/notice/12`, 'GET', { title: 'notice' }],
] as const)('reads %s by %s', async (address, method, record) => {
  expect(await fetchLinked(address, { id: 7 }, method)).toEqual(record)
})

it.each([
  ['https://evil.example/dress/queryForDetail', 'POST'],
  ['//evil.example/dress/queryForDetail', 'GET'],
  ['/collection/like', 'POST'],
  ['/dress/queryForDetail/../../collection/like', 'POST'],
  ['/dress/queryForDetail%252F..%252F..%252Fcollection%252Flike', 'POST'],
  ['/collection/like?/queryForDetail', 'POST'],
  ['/collection/like#/queryForDetail', 'POST'],
  ['/../../../elsewhere/queryForDetail', 'POST'],
  ['/dress/queryForDetail', 'GET'],
  [`${settings.TQV_API}/scenic/notice/12/delete`, 'GET'],
  ['http://[', 'POST'],
  ['', 'POST'],
] as const)('never sends %s by %s', async (address, method) => {
  sent.length = 0
  expect(await fetchLinked(address, { id: 7 }, method)).toBeNull()
  expect(sent).toEqual([])
})
