import type { StaffMember, Visitor } from './sessions'

/** The argument of a handler. A handler that reads `visitor` or `staff` from it makes its call require a sign-in. */
export interface Ask<Params> {
  /** Everything that the app sent: the JSON body (already decrypted), the query and the parameters in the path. */
  params: Params
  /** The signed-in visitor. If there is none, the call ends with "00002", on which the app opens the sign-in. */
  visitor: Visitor
  /** The signed-in visitor, or `undefined`: for calls that don't require a sign-in. */
  guest: Visitor | undefined
  /** The signed-in member of staff. If there is none, the call ends in the same way. */
  staff: StaffMember
  /** For headers, forms and files. */
  request: Request
}

export type Method = 'GET' | 'POST' | 'DELETE'

/** A call of the back end, as a feature's file lists it. */
export interface Call {
  method: Method
  /** The path under the deployment's root. Vendor calls have the vendor's path, which the app sends to the proxy. */
  path: string
  vendor?: boolean
  handler: (ask: Ask<never>) => unknown
}

/** A vendor response other than the usual {`result`: 1, `retVal`, `msg`}, for callers that read all of it. */
export class VendorResponse<Fields extends object = object> {
  constructor(readonly fields: Fields) {}
}

type Answered<T> = T | Response | VendorResponse

/**
 * Lists a call. `Answer` is the type of the response's data, as declared in the feature's `api.ts`; `Params` is what
 * the handler reads. Without `Answer` the data is `null`. A `Response` is sent as it is, without the envelope.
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

/** The app back end, which the app calls by relative paths. */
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
/** Web pages, and anything else directly under the deployment's root. */
export const web = service('')

/** The vendor accepts its paths with and without ".json", and the app uses both. */
export const vendorPath = (path: string) => trim(path).replace(/\.json$/, '')

const vendorLister =
  (method: Method): Lister =>
  (path, handler) => ({ method, path: vendorPath(path), vendor: true, handler })

/** The vendor behind the proxy, by the vendor's own paths. Handlers return the `retVal`. */
export const vendor = {
  get: vendorLister('GET'),
  post: vendorLister('POST'),
  delete: vendorLister('DELETE'),
  /** A method behind `/api/sync/interfaceTransfer.json`. Its parameters are the `query` of that request. */
  relay: ((method, handler) => ({ method: 'POST', path: relayPath(method), vendor: true, handler })) as Lister,
}

export const relay = 'api/sync/interfaceTransfer'
export const relayPath = (method: string) => `${relay}#${trim(method)}`
