import { requestContext } from './state'

const { VITE_API_PREFIX } = import.meta.env

/** Placeholder for the host in all data. `toText` replaces it with the host that the request was sent to. */
const here = 'http://sandbox.invalid'

/** The URL of something under the deployment's root: `address('h5-map/index.html')`. */
export const address = (path: string) => `${here}/${VITE_API_PREFIX}/${path}`

/** The URL of a picture: `picture('scenic/1001.jpg')`. */
export const picture = (path: string) => address(`img/${path}`)

/** Writes the data of a response as JSON, with URLs that the caller can reach. */
export const toText = (data: unknown) =>
  JSON.stringify(data ?? null).replaceAll(here, requestContext.getStore()?.origin ?? here)
