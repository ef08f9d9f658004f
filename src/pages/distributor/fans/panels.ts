import { businesses, tabsOf } from '../earnings/kinds'
import type { KindNumber, tabSwitches } from '../earnings/kinds'
import type { FanBusiness } from './api'

/** The fans of a business. A number is a kind of earnings whose fans the vendor doesn't list: its tab is empty. */
export type Panel = FanBusiness | KindNumber

type Switches = typeof tabSwitches

/** The businesses by the kinds of earnings. Three tabs show the fans of tickets. */
const panels: Partial<Record<KindNumber, FanBusiness>> = {
  [businesses.ROOM]: 'room',
  [businesses.SHOP]: 'shop',
  [businesses.TICKET]: 'ticket',
  [businesses.FANS]: 'ticket',
  [businesses.COMBINATION]: 'combination',
}

export const isBusiness = (panel: Panel | undefined): panel is FanBusiness => typeof panel === 'string'

const toPanels = (switches: Switches) =>
  tabsOf(switches).map(({ name, kind }) => ({ name, kind: panels[kind] ?? kind }))

/**
 * Returns the tabs that the operator has chosen. If it has chosen none that exist, returns those of the businesses that
 * are switched on.
 */
export function panelsOf(switches: Switches): { tabs: { name: string; kind: Panel }[]; first?: Panel } {
  const own = toPanels(switches)
  if (switches.customizeTabDisMenu && own.length) return { tabs: own, first: own[0]!.kind }
  const usual = toPanels({ ...switches, customizeTabDisMenu: '' })
  return {
    tabs: usual.map((tab) => (tab.kind === 'combination' ? { ...tab, name: '组合产品' } : tab)),
    // Combinations are only shown after a tap.
    first: usual.find(({ kind }) => kind !== 'combination')?.kind,
  }
}
