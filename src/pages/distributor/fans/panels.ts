import { tabsOf } from '../earnings/kinds'
import type { KindNumber, tabSwitches } from '../earnings/kinds'
import type { FanBusiness } from './api'

/** What a tab shows: the fans of a business, or nothing for the businesses whose fans the vendor doesn't list. */
export type Panel = FanBusiness | KindNumber

type Switches = typeof tabSwitches

/** By the kinds of earnings. Tickets have three tabs. */
const panels: Partial<Record<KindNumber, FanBusiness>> = {
  1: 'room',
  2: 'shop',
  3: 'ticket',
  4: 'ticket',
  7: 'combination',
}

export const isBusiness = (panel: Panel | undefined): panel is FanBusiness => typeof panel === 'string'

const toPanels = (switches: Switches) =>
  tabsOf(switches).map(({ name, kind }) => ({ name, kind: panels[kind] ?? kind }))

/** The tabs that the operator has put together; else those of the businesses that are on, also where it names none. */
export function panelsOf(switches: Switches): { tabs: { name: string; kind: Panel }[]; first?: Panel } {
  const own = toPanels(switches)
  if (switches.customizeTabDisMenu && own.length) return { tabs: own, first: own[0]!.kind }
  const usual = toPanels({ ...switches, customizeTabDisMenu: '' })
  return {
    tabs: usual.map((tab) => (tab.kind === 'combination' ? { ...tab, name: '组合产品' } : tab)),
    // Combinations wait for a tap.
    first: usual.find(({ kind }) => kind !== 'combination')?.kind,
  }
}
