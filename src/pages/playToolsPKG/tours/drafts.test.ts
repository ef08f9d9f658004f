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

it('keeps a draft when the visitor signs in again, until it is deleted', () => {
  writeTourDraft('lake', draft)
  adoptDrafts('1')
  clearOwnedStorage('1')
  useStore().setUserInfo({ id: '1' })
  expect(readTourDraft('lake')).toMatchObject(draft)
  writeTourDraft('lake')
  expect(readTourDraft('lake')).toBeUndefined()
})
