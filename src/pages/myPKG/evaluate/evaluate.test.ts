import { defineComponent } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { refuse, signIn, userRecord, vendor, visitors } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import { resetState } from '../../../../sandbox/server/state'
import { answerFetch } from '../../../../sandbox/server/testing'
import { picturesOf } from '@/components/vendorReviews/api'
import type { ReviewScore } from '@/components/vendorReviews/api'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import type { MxOrdersPage } from '@/utils/marlix/orders'
import { beginSession } from '@/utils/visitor/session'
import { writeReview } from './api'
import type { NewReview, ReviewSubject } from './api'
import List from './list.vue'
import { useNewReview } from './useNewReview'

it.each([
  ['a.jpg;b.jpg', ['a.jpg', 'b.jpg']],
  ['a.jpg,b.jpg', ['a.jpg', 'b.jpg']],
  ['a,1.jpg;b.jpg', ['a,1.jpg', 'b.jpg']],
  [null, []],
])('splits %j into pictures', (joined, pictures) => expect(picturesOf(joined)).toEqual(pictures))

const items = [{ code: 'CLEAN', score: 4.5 }]
it.each<[ReviewSubject, Partial<NewReview>]>([
  [
    { commentSrc: 'TICKET', orderType: 'TICKET', businessType: 'SCENIC', businessCode: 'SCENIC', orderNo: 'T1' },
    { orderType: 'TICKET', businessType: 'SCENIC', businessCode: 'SCENIC', orderNo: 'T1' },
  ],
  [
    { commentSrc: 'SHOP', goodsId: 'G' },
    { orderType: 'SC', goodsId: 'G' },
  ],
  [
    { commentSrc: 'ROOM', hotelCode: 'H' },
    {
      orderType: 'RM',
      saveCommentBaseItem: [expect.objectContaining({ hotelCode: 'H', itemCode: 'CLEAN', itemScore: 4.5 })],
    },
  ],
])('converts a review of %j to the vendor’s format', (subject, expected) => {
  const opinion = { commentContent: '很好', commentScore: 4.5, pictures: ['a.jpg', 'b.jpg'], items }
  const review = writeReview(subject, opinion, { nick: '小林', openId: 'o1' })
  expect(review).toMatchObject({ ...expected, commentPictures: 'a.jpg,b.jpg', guestName: '小林', openid: 'o1' })
})

const FORM = '/pages/myPKG/evaluate/add'
let review: ReturnType<typeof useNewReview>
let subject: ReviewSubject
const Form = defineComponent(() => {
  review = useNewReview(subject)
  return () => ''
})
const LIST = '/pages/myPKG/evaluate/list'
beforeAll(() => startPages({ [FORM]: Form, [LIST]: List }))

/** The orders whose only review the vendor still awaits, and the reviews that it has saved. */
let awaited: string[]
let saved: string[]
beforeEach(async () => {
  resetState()
  ;[awaited, saved] = [['T1'], []]
  answerFetch(
    vendor.get<MxOrdersPage, object>('/api/orderAggregation/orderList.json', () => ({
      orderList: awaited.map((orderNo) => ({ orderNo })) as MxOrdersPage['orderList'],
      totalRows: awaited.length,
    })),
    vendor.post<null, NewReview>('/api/member/saveComment.json', ({ params }) => {
      if (params.commentContent.includes('!')) refuse('评价包含敏感词')
      saved.push(params.commentContent)
      awaited = []
      return null
    }),
  )
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

async function write(about: ReviewSubject, text: string) {
  subject = { commentSrc: 'TICKET', ...about }
  await open(FORM)
  review.startOver()
  review.form.commentContent = text
}
const lose = (kind: 'lost' | 'failed') => faults.value.push({ path: 'api/member/saveComment', kind, times: 1 })

it.each([
  ['lost', 1],
  ['failed', 0],
] as const)('checks after a %s request whether the vendor has the review', async (kind, times) => {
  await write({ orderNo: 'T1' }, '很美的夜景')
  lose(kind)
  const first = review.save([]).then(
    () => 'saved',
    () => 'failed',
  )
  expect(await first).toBe(times ? 'saved' : 'failed')
  expect(saved).toHaveLength(times)
  if (!times) await review.save([])
  expect(saved).toEqual(['很美的夜景'])
})

it('never treats a refusal as a success, even if the order was reviewed elsewhere in between', async () => {
  await write({ orderNo: 'T1' }, '很美!!')
  await expect(review.save([])).rejects.toBeDefined()
  awaited = []
  review.form.commentContent = '很美的夜景'
  await review.save([])
  expect(saved).toEqual(['很美的夜景'])
})

it('sends the review even if the vendor refuses to list the orders', async () => {
  faults.value.push({ path: 'api/orderAggregation/orderList', kind: 'refused', times: 1 })
  await write({ orderNo: 'T1' }, '很美的夜景')
  await review.save([])
  expect(saved).toEqual(['很美的夜景'])
})

it('asks before it resends a review if it can’t check whether the first one was saved', async () => {
  await write({ goodsId: 'G' }, '很美的夜景')
  lose('lost')
  await expect(review.save([])).rejects.toBeDefined()
  const again = review.save([])
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(false)
  await expect(again).rejects.toBeUndefined()
  expect(saved).toHaveLength(1)
})

it.each<[ReviewScore[], string?]>([
  [[{ commentScore: 4.25, itemScoreList: [] }], '4.3'],
  [[{ commentScore: null }], '5.0'],
  [[]],
])('shows the overall score of %j', async (scores, shown) => {
  const asked: object[] = []
  answerFetch(
    vendor.post<object, object>('/api/member/queryCommentPage', ({ params }) => {
      asked.push(params)
      return { result: 0, retVal: { datas: [{ commentContent: '好' }, null], totalRows: 2 } }
    }),
    vendor.relay<object>('/crm/v2/queryCommentScore', () => ({ result: 0, retVal: scores })),
  )
  await open(LIST, { hotelCode: 'H1' })
  await vi.waitFor(() => expect(document.querySelectorAll('.review-entry')).toHaveLength(1))
  await vi.waitFor(() => expect(document.querySelector('.overall b')?.textContent).toBe(shown))
  expect(document.querySelector('.radar')).toBeNull()
  expect(asked[0]).toMatchObject({
    hotelCode: 'H1',
    commentSrc: 'ROOM',
    firstResult: 0,
    pageSize: 20,
    channel: 'wechat',
  })
})
