import { web } from './calls'
import { faults, unknown, type Fault } from './faults'
import { endSessions, signIn, staffByPhone, visitorByPhone } from './people'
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
  /** A token without the way through the sign-in page. */
  web.post<string, { phone?: string; staff?: boolean }>('sandbox/signIn', ({ params: { phone, staff } }) =>
    staff ? signIn('staff', staffByPhone(phone)) : signIn('visitor', visitorByPhone(phone)),
  ),
]
