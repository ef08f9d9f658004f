import { settings } from '@/settings'
import { getRoutes } from './nav'

/** Whether a web page is the operator's or the vendor's. Others come with links, which anybody can write. */
export function isOwnPage(address: string): boolean {
  const originOf = (page: string) => new URL(page, location.href).origin
  const own = [settings.ROOT, settings.WEB_SITE].map(originOf)
  return [...own, ...settings.VENDOR_WEB_ORIGINS].includes(originOf(address))
}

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
