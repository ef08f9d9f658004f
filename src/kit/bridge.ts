import { settings } from '@/settings'
import { getRoutes } from './nav'

/** Whether a web page is the operator's or the vendor's. Others come from links, which anyone can write. */
export function isOwnPage(address: string): boolean {
  const originOf = (page: string) => new URL(page, location.href).origin
  const own = [settings.ROOT, settings.WEB_SITE].map(originOf)
  return [...own, ...settings.VENDOR_WEB_ORIGINS].includes(originOf(address))
}

/**
 * Returns the page of the app that a web page asks to open. `undefined` if the message comes from another origin than
 * `address` (the frame may have navigated elsewhere), or if it doesn't name a page of the app.
 */
export function readBridgeMessage({ origin, data }: Pick<MessageEvent, 'origin' | 'data'>, address: string) {
  if (origin !== new URL(address, location.href).origin) return undefined
  const url: unknown = data?.open
  if (typeof url !== 'string') return undefined
  const page = `/${url.replace(/^\//, '')}`
  return getRoutes().includes(page.split('?')[0]!) ? page : undefined
}
