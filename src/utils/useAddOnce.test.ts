import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { setUpPage } from '@/kit/testing'
import { RequestFailure } from './http'
import { useAddOnce } from './useAddOnce'

it('keeps a form’s page until there is an answer or none, and not while a lost one is looked for', async () => {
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
  // An earlier try is looked for, the request is sent, its answer is looked for.
  await expect(addOnce('record', add, note as () => Promise<undefined>)).rejects.toThrow('504')
  await note()
  expect(kept).toEqual([true, true, false, false])
})
