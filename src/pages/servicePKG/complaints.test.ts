import { expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { findFiled } from './complaints'
import type { Complaint, NewComplaint } from './complaints'

it('finds a filed complaint by all of its fields but the position, also by those that are new in the form', async () => {
  setActivePinia(createPinia())
  const complaint: NewComplaint = {
    happenLocation: '云隐山',
    latitude: 26.123456,
    longitude: 108.5,
    complaintType: '景区',
    complaintContent: '排队太久',
    userName: '林疏桐',
    phone: '13800001001',
    image: ['a.jpg', 'b.jpg'],
  }
  const filed: Complaint = { ...complaint, latitude: '26.1235', id: '1', status: '1', complaintTime: '' }
  answerFetch(app.post<object>('/complaint/queryForPage', () => ({ records: [filed], total: 1 })))

  const find = async (change: object) => (await findFiled({ ...complaint, ...change }))?.id
  expect(await find({ otherInfo: '' })).toBe('1')
  expect(await find({ image: ['a.jpg'] })).toBeUndefined()
  expect(await find({ witness: '杨晚亭' })).toBeUndefined()
  vi.unstubAllGlobals()
})
