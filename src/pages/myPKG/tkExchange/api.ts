import { fetchShopConfig } from '@/utils/marlix/options'

export interface ExchangeZone {
  /** The rules, as HTML. */
  describe?: string
  /** The address of the picture behind the form. */
  background?: string
}

/** What the operator has set for the exchange zone; nothing where that is missing or can't be read. */
export async function fetchExchangeZone(): Promise<ExchangeZone> {
  const { describeInfo } = (await fetchShopConfig('eventManageConfig')) ?? {}
  try {
    return (JSON.parse(describeInfo || '{}') as ExchangeZone | null) ?? {}
  } catch {
    return {}
  }
}
