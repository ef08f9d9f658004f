import { effectScope } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { listen } from '@/kit/events'
import { layer } from '@/kit/ui'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import notes from '../../../sandbox/notes'
import { app, refuse } from '../../../sandbox/server'
import { faults } from '../../../sandbox/server/faults'
import { answerFetch } from '../../../sandbox/server/testing'
import { countFormat, STRATEGY } from './api'
import { faultOf, tidyNick } from './components/editors/nick'
import { publishNote } from './create/api'
import { isFollowed, toggleFollow, toggleLike } from './marks'
import type { ContentNote } from './api'
import { useVideoNotes } from './shortVideo/useVideoNotes'

const note: ContentNote = { id: '8901', dataType: 15 }

beforeAll(() => startPages())
beforeEach(() => {
  useStore().setToken('abc')
  layer.toast.value = undefined
})

it.each([
  [undefined, '0'],
  [9999, '9999'],
  [10_000, '1万'],
  ['12345', '1.2万'],
  [99_999, '9.9万'],
])('shows a count of %s as %s', (count, shown) => expect(countFormat(count)).toBe(shown))

it('sends one like for two quick taps, and emits it to the other pages in order', async () => {
  const sent = answerFetch(app.post('/collection/like', () => null))
  const heard: unknown[] = []
  const ends = (['thumbsUp', 'myPageThumbsUp', 'updateShortVideoLike'] as const).map((event) =>
    listen(event, (like) => heard.push([event, like])),
  )
  const tap = () => toggleLike(note, 'thumbsUp', 'myPageThumbsUp', 'updateShortVideoLike')
  const like = { id: '8901', liked: 1, thumbsUpNum: 1 }
  expect(await Promise.all([tap(), tap()])).toEqual([like, undefined])
  expect(await Promise.all(sent.map((request) => request.json()))).toEqual([{ type: 15, sourceId: '8901', status: 1 }])
  expect(heard).toEqual([
    ['thumbsUp', like],
    ['myPageThumbsUp', like],
    ['updateShortVideoLike', like],
  ])
  ends.forEach((end) => end())
})

it.each([
  ['该内容已下架', '该内容已下架'],
  ['', '点赞失败'],
])('changes nothing if a like is refused with "%s"', async (message, shown) => {
  answerFetch(app.post('/collection/like', () => refuse(message, '10001')))
  expect(await toggleLike(note, 'thumbsUp')).toBeUndefined()
  expect(layer.toast.value?.message).toBe(shown)
})

it('shows at once that an author is followed, and takes that back if it is refused', async () => {
  answerFetch(app.post('/ugc/user-subscribe/updateSubscribeStatus', () => refuse('操作频繁', '10001')))
  const author = { id: '1010', subscribe: 0 } as const
  const answer = toggleFollow(author, null)
  expect(isFollowed(author)).toBe(true)
  await answer
  expect(isFollowed(author)).toBe(false)
})

it('plays other videos after the opened one, even if that was lost at first and the session has ended since', async () => {
  answerFetch(...notes)
  faults.value = [{ path: '/ugc/ugcVideoAndStrategy/videoDetail', kind: 'failed' }]
  const player = effectScope().run(() => useVideoNotes({ id: '8920', pageType: 'shortVideo' }))!
  await player.load()
  useStore().setToken('')
  await vi.waitFor(() => expect(player.notes.value.length).toBeGreaterThan(1))
})

it('removes white space at the ends of a nickname, and special characters anywhere', () => {
  let nick = ''
  for (const letter of 'a-b@c/d<e ') nick = tidyNick(nick + letter)
  expect(nick).toBe('abcde')
})

it.each([
  ['', '请填写昵称'],
  ['山', '请设置2-24个字符'],
  ['山野', undefined],
])('finds what is wrong with the nickname "%s": %s', (nick, fault) => expect(faultOf(nick)).toBe(fault))

const sent = { name: '江边', content: '风很轻。', scenicId: '1', coverImg: '/a.jpg', imgList: ['/a.jpg', '/b.jpg'] }
it.each([
  ['as it is', {}, false, 'same', undefined],
  ['with a picture added since', { imgList: [...sent.imgList, '/c.jpg'] }, false, 'earlier', undefined],
  [
    'with another cover and text',
    { coverImg: '/b.jpg', imgList: ['/b.jpg', '/a.jpg'], content: '雨' },
    false,
    'earlier',
    undefined,
  ],
  ['with changes, as a second note', { content: '雨' }, true, 'same', 'createStrategy'],
  ['with changes after it was rejected', { id: '7', auditStatus: 2, content: '雨' }, false, 'earlier', undefined],
  ['without any of its pictures', { coverImg: '/c.jpg', imgList: ['/c.jpg'] }, false, 'same', 'createStrategy'],
] as const)('handles a note under review that is submitted again %s', async (_, changes, asNew, outcome, path) => {
  const inReview = { ...sent, id: '7', dataType: STRATEGY, auditStatus: 0 }
  const requests = answerFetch(
    app.post<object>('/ugc/ugcVideoAndStrategy/myUgcPage', () => ({
      records: [{ ...inReview, content: undefined, imgList: undefined }],
    })),
    app.post<object>('/ugc/ugcVideoAndStrategy/strategyDetail', () => inReview),
    app.post('/ugc/ugcVideoAndStrategy/createStrategy', () => null),
  )
  expect(await publishNote('1', STRATEGY, { ...sent, ...changes } as Partial<ContentNote>, asNew)).toBe(outcome)
  expect(requests.map(({ url }) => /createStrategy$/.exec(url)?.[0]).find(Boolean)).toBe(path)
})
