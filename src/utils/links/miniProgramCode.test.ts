import { beforeEach, expect, it } from 'vitest'
import { refuse, vendor } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { getStorage } from '../marlix/storage'
import { getPosterInfo } from './miniProgramCode'

beforeEach(() => localStorage.clear())

const drawing = () =>
  answerFetch(
    vendor.get<object, { param: string }>('/api/microSoftWare/admin/getWxacodeUnlimitUrl', ({ params }) =>
      params.param === 'bad' ? refuse('busy') : { imageUrl: `https://codes/${params.param}.png` },
    ),
  )
const codeFor = (param: string) => getPosterInfo({ page: 'pages/a', param })

it('requests each code once, and keeps the last fifty', async () => {
  const sent = drawing()
  // At the same time: neither may overwrite the other.
  await Promise.all(['0', '1'].map(codeFor))
  for (let index = 2; index < 50; index++) await codeFor(`${index}`)
  expect(await codeFor('0')).toBe('https://codes/0.png')
  expect(sent).toHaveLength(50)

  await codeFor('50')
  expect(Object.values(getStorage<object>('posterInfo'))).toHaveLength(50)
  await codeFor('0')
  expect(sent).toHaveLength(52)
})

it('keeps nothing if the vendor refuses a code', async () => {
  drawing()
  expect(await codeFor('bad')).toBeUndefined()
  expect(getStorage('posterInfo')).toBe('')
})
