import type { UserInfo } from '@/store/types'
import { web } from './calls'
import { faults, unknown, type Fault } from './faults'
import { refuse } from './refuse'
import { endSessions, signIn, staff, userRecord, visitors } from './sessions'
import { resetState } from './state'

/** The calls under `/api/sandbox/` by which tests control the sandbox itself. */
export default [
  web.post('sandbox/reset', () => {
    resetState()
    return null
  }),
  web.post<null, Fault>('sandbox/fault', ({ params }) => {
    faults.value.push(params)
    return null
  }),
  web.get<string[]>('sandbox/unknown', () => unknown.value),
  web.post('sandbox/expire', () => {
    endSessions()
    return null
  }),
  /** Signs in without the sign-in page: the visitor with this phone number, or the first one if none is given. */
  web.post<UserInfo, { phone?: string }>('sandbox/signIn', ({ params: { phone } }) => {
    const visitor = visitors.value.find((one) => !phone || one.phone === phone) ?? refuse('该手机号未注册')
    return userRecord(visitor, signIn('visitor', visitor))
  }),
  web.post<string, { phone?: string }>('sandbox/staffSignIn', ({ params: { phone } }) =>
    signIn('staff', staff.value.find((one) => !phone || one.phone === phone) ?? refuse('该手机号未注册')),
  ),
]
