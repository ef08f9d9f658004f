import { requestContext } from './state'

const { VITE_API_PREFIX } = import.meta.env

/** Stands for the host in all data. Whoever asks gets the host under which he reached us. */
const here = 'http://sandbox.invalid'

/** The address of something under the deployment's root: `address('h5-map/index.html')`. */
export const address = (path: string) => `${here}/${VITE_API_PREFIX}/${path}`

/** The address of a picture: `picture('scenic/1001.jpg')`. */
export const picture = (path: string) => address(`img/${path}`)

/** The JSON text of an answer, with the addresses in it as the caller can reach them. */
export const toText = (data: unknown) =>
  JSON.stringify(data ?? null).replaceAll(here, requestContext.getStore()?.origin ?? here)
