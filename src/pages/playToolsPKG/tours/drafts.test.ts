import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { useStore } from '@/store'
import { adoptDrafts } from '@/utils/visitor/drafts'
import { clearOwnedStorage } from '@/utils/visitor/visitorStorage'
import { readTourDraft, writeTourDraft } from './drafts'

const draft = { days: [{ name: '第1天' }], edited: true, name: '周末' }

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  setActivePinia(createPinia())
})

it('restores a tour after the phone has ended the app, but only for its own visitor', () => {
  useStore().setUserInfo({ id: '1' })
  writeTourDraft('lake', draft)
  sessionStorage.clear()
  expect(readTourDraft('lake')).toMatchObject(draft)
  useStore().setUserInfo({ id: '2' })
  expect(readTourDraft('lake')).toBeUndefined()
})

it('keeps the distances of a tour only until the app ends, as the visitor may be elsewhere after that', () => {
  useStore().setUserInfo({ id: '1' })
  const place = { id: '1', name: '霁川古城' }
  writeTourDraft('lake', { days: [{ name: '第1天', scenicsInfo: [{ ...place, distance: 500 }] }] })
  const places = () => readTourDraft('lake')!.days[0]!.scenicsInfo
  expect(places()).toEqual([{ ...place, distance: 500 }])
  sessionStorage.clear()
  expect(places()).toEqual([place])
})

it('keeps a draft when the visitor signs in again, until it is deleted', () => {
  writeTourDraft('lake', draft)
  adoptDrafts('1')
  clearOwnedStorage('1')
  useStore().setUserInfo({ id: '1' })
  expect(readTourDraft('lake')).toMatchObject(draft)
  writeTourDraft('lake')
  expect(readTourDraft('lake')).toBeUndefined()
})
