import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { setUpPage } from '@/kit/testing'
import { RequestFailure } from '../requests/http'
import { useAddOnce } from './useAddOnce'

it('blocks “back” until the request has succeeded or failed, but not while a lost record is looked for', async () => {
  setActivePinia(createPinia())
  const { addOnce, keepsOnBack } = setUpPage(() => ({ addOnce: useAddOnce() }))
  const kept: boolean[] = []
  const note = async () => {
    await Promise.resolve()
    kept.push(keepsOnBack())
  }
  const add = async () => {
    await note()
    throw new RequestFailure('504', 504)
  }
  // An earlier attempt is looked for, the request is sent, the lost record is looked for.
  await expect(addOnce('record', add, note as () => Promise<undefined>)).rejects.toThrow('504')
  await note()
  expect(kept).toEqual([true, true, false, false])
})
