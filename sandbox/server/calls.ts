import type { StaffMember, Visitor } from './sessions'

/** What a handler is given. Taking `visitor` or `staff` out of it is what makes a call ask for a sign-in. */
export interface Ask<Params> {
  /** What the app sent: the JSON body (already decrypted) joined with the query and the parts of the path. */
  params: Params
  /** The visitor who is signed in. Without one the call ends with "00002", which sends the app to the sign-in. */
  visitor: Visitor
  /** The visitor, or nothing: for calls that anybody may make. */
  guest: Visitor | undefined
  /** The member of the staff who is signed in, likewise. */
  staff: StaffMember
  /** For headers, forms and files. */
  request: Request
}

export type Method = 'GET' | 'POST' | 'DELETE'

/** A call of the back end, as a feature's file lists it. */
export interface Call {
  method: Method
  /** The path under the deployment's root; vendor calls have the path that the proxy is asked for. */
  path: string
  vendor?: boolean
  handler: (ask: Ask<never>) => unknown
}

/** An answer of the vendor that differs from the usual {`result`: 1, `retVal`, `msg`}, for callers that read it whole. */
export class VendorAnswer<Fields extends object = object> {
  constructor(readonly fields: Fields) {}
}

type Answered<T> = T | Response | VendorAnswer

/**
 * Lists a call. `Answer` is the type of its data as the feature's `api.ts` has it, `Params` what the handler reads.
 * A call without `Answer` answers nothing. A `Response` is sent as it is, without the envelope.
 */
type Lister = <Answer = null, Params = object>(
  path: string,
  handler: (ask: Ask<Params>) => Answered<NoInfer<Answer>> | Promise<Answered<NoInfer<Answer>>>,
) => Call

const trim = (path: string) => path.replace(/^\/+|\/+$/g, '')

function service(root: string): { get: Lister; post: Lister } {
  const lister =
    (method: Method): Lister =>
    (path, handler) => ({ method, path: trim(`${root}/${trim(path)}`), handler })
  return { get: lister('GET'), post: lister('POST') }
}

/** The app back end, which the app asks by relative paths. */
export const app = service('orvanto-app')
/** The feature services. */
export const features = service('qel-app-api')
export const hotels = service('qel-app-api/hotel')
export const admin = service('qel-admin-api')
export const reservations = service('qel-reservation-api')
export const coupons = service('orvanto-coupon')
export const luckyDraws = service('qel-lucky-draw-app-api')
export const pay = service('pay-app-api')
export const uploads = service('upload-api')
export const eventStream = service('qel-app-eventstream')
export const pictures = service('img')
/** Web pages, and whatever else lies right under the deployment's root. */
export const web = service('')

/** The vendor answers its paths with and without ".json", and the app uses both. */
export const vendorPath = (path: string) => trim(path).replace(/\.json$/, '')

const vendorLister =
  (method: Method): Lister =>
  (path, handler) => ({ method, path: vendorPath(path), vendor: true, handler })

/** The vendor behind the proxy, by the vendor's own paths; the answer is the `retVal`. */
export const vendor = {
  get: vendorLister('GET'),
  post: vendorLister('POST'),
  delete: vendorLister('DELETE'),
  /** A method behind `/api/sync/interfaceTransfer.json`; the parameters are its `query`. */
  relay: ((method, handler) => ({ method: 'POST', path: relayPath(method), vendor: true, handler })) as Lister,
}

export const relay = 'api/sync/interfaceTransfer'
export const relayPath = (method: string) => `${relay}#${trim(method)}`
