import type { UserInfo } from '@/store/types'
import { web } from './calls'
import { faults, unknown, type Fault } from './faults'
import { refuse } from './refuse'
import { endSessions, signIn, staff, userRecord, visitors } from './sessions'
import { resetState } from './state'

/** What tests ask of the sandbox itself, under `/api/sandbox/`. */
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
  /** A session without the way through the sign-in page: of the first visitor, or of whose phone it is. */
  web.post<UserInfo, { phone?: string }>('sandbox/signIn', ({ params: { phone } }) => {
    const visitor = visitors.value.find((one) => !phone || one.phone === phone) ?? refuse('该手机号未注册')
    return userRecord(visitor, signIn('visitor', visitor))
  }),
  web.post<string, { phone?: string }>('sandbox/staffSignIn', ({ params: { phone } }) =>
    signIn('staff', staff.value.find((one) => !phone || one.phone === phone) ?? refuse('该手机号未注册')),
  ),
]
