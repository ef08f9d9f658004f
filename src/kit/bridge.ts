import { getRoutes } from './nav'

/**
 * The page of the app that a message from a web page asks for. Nothing, if the message comes from another
 * origin than the address that was opened (the frame may have been led elsewhere), or asks for no page of ours.
 */
export function readBridgeMessage({ origin, data }: Pick<MessageEvent, 'origin' | 'data'>, address: string) {
  if (origin !== new URL(address, location.href).origin) return undefined
  const url: unknown = data?.open
  if (typeof url !== 'string') return undefined
  const page = `/${url.replace(/^\//, '')}`
  return getRoutes().includes(page.split('?')[0]!) ? page : undefined
}
