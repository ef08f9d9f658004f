import { fetchShopConfig } from '@/utils/marlix/options'

export interface ExchangeZone {
  /** The rules, as HTML. */
  describe?: string
  /** The URL of the picture behind the form. */
  background?: string
}

/** Loads the operator's settings of the exchange zone. `{}` if they are missing or malformed. */
export async function fetchExchangeZone(): Promise<ExchangeZone> {
  const { describeInfo } = (await fetchShopConfig('eventManageConfig')) ?? {}
  try {
    return (JSON.parse(describeInfo || '{}') as ExchangeZone | null) ?? {}
  } catch {
    return {}
  }
}
