import { defineComponent, h, shallowRef } from 'vue'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { vendor } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { usePage } from '@/kit/page'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import { fetchReviews } from './api'
import type { VendorReview } from './api'
import ReviewCard from './ReviewCard.vue'
import { useReviews } from './useReviews'

const CARD = '/pages/scenicPKG/marlixTicket/info'
const ALL = '/pages/scenicPKG/marlixTicket/evaluate'
const review = shallowRef<VendorReview>({})
const Card = defineComponent(() => () => h(ReviewCard, { review: review.value }))
const All = defineComponent(() => {
  useReviews(usePage().options)
  return () => undefined
})
beforeAll(() => startPages({ [CARD]: Card, [ALL]: All }))
beforeEach(() => relaunch('/pages/home/main'))

const card = () => document.querySelector('.review-card')!
const buttons = () => [...card().querySelectorAll('button')].map((button) => button.textContent?.trim())
const settle = () => new Promise((resolve) => setTimeout(resolve, 30))

it.each<[VendorReview, string[]]>([
  [{ commentContent: '好'.repeat(60), commentReply: '谢'.repeat(15) }, []],
  [{ commentContent: '好'.repeat(61) }, ['展开全部']],
  [{ commentReply: '谢'.repeat(16) }, ['展开']],
])('collapses only long texts: %j', async (given, expected) => {
  review.value = given
  await open(CARD)
  expect(buttons()).toEqual(expected)
  card().querySelector('button')?.click()
  await settle()
  expect(buttons()).toEqual(expected.map((text) => ({ 展开全部: '收回', 展开: '收起' })[text]))
})

it('shows a guest’s score in whole stars, and only the first character of their name', async () => {
  review.value = { guestName: '🦌小鹿', commentScore: 3.6, commentPictures: 'a.jpg;b.jpg' }
  await open(CARD)
  expect(card().querySelector('strong')!.textContent).toBe('🦌*')
  expect(card().querySelectorAll('.filled')).toHaveLength(3)
  expect(card().querySelectorAll('.pictures img')).toHaveLength(2)
})

it('returns an empty page if there are no reviews, but rejects after a failure', async () => {
  let result = 0
  answerFetch(vendor.post<object>('/api/member/queryCommentPage', () => ({ result, retVal: null })))
  expect(await fetchReviews({ commentSrc: 'SHOP', goodsId: 'G' })).toEqual({})
  result = 1
  await expect(fetchReviews({ commentSrc: 'SHOP', goodsId: 'G' })).rejects.toThrow()
})

it('loads reviews as the signed-in member or else as a visitor, and those of rooms always as a visitor', async () => {
  const sent: object[] = []
  answerFetch(
    vendor.post<object>('/api/member/queryCommentPage', ({ params }) => {
      sent.push(params)
      return { result: 0, retVal: { datas: [], totalRows: 0 } }
    }),
    vendor.relay<object>('/crm/v2/queryCommentScore', () => ({ result: 0, retVal: [] })),
  )
  await open(ALL, { goodsId: 'G', memberId: 'undefined' })
  useStore().setMxUserInfo({ memberId: '7' })
  await open(ALL, { goodsId: 'G', memberId: '8' })
  await open(ALL, { goodsId: 'R', commentSrc: 'ROOM' })
  await settle()
  expect(sent).toMatchObject([
    { goodsId: 'G', memberId: '', isVisitor: 'T', commentSrc: 'TICKET', firstResult: 0, pageSize: 15 },
    { memberId: '7' },
    { goodsId: 'R', memberId: '', isVisitor: 'T', commentSrc: 'ROOM' },
  ])
  expect(sent[1]).not.toHaveProperty('isVisitor')
})
