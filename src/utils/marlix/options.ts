import { listOf } from '../requests/oddAnswers'
import { config, mxGet } from './client'

/** Loads switches and texts of the operator by the vendor's names. Missing ones keep their default. */
export async function fetchOptions<T extends Record<string, string>>(defaults: T): Promise<T> {
  const { appid, componentAppid, hotelCode, hotelGroupCode } = config
  const options = await mxGet<{ code: string; value?: string | null }[] | null>(
    '/api/cache/sysOptions/getMultiSysOptionCommon.json',
    {
      appid,
      componentAppid,
      hotelCode,
      hotelGroupCode,
      codes: Object.keys(defaults).join(','),
      clientType: 'wechat_mini',
    },
    true,
  ).catch(() => null)
  const overrides = listOf(options).filter(({ code, value }) => code in defaults && value)
  return { ...defaults, ...Object.fromEntries(overrides.map(({ code, value }) => [code, `${value}`])) }
}

/** An item in the configuration of the vendor's shop: a switch, or a JSON string with more details. */
export interface ShopConfigItem {
  configItem: string
  itemValue?: string | null
  describeInfo?: string | null
}

async function askShopConfig(path: string, configItem: string): Promise<ShopConfigItem[]> {
  const { hotelGroupCode, hotelCode } = config
  return listOf(await mxGet<ShopConfigItem[] | null>(path, { hotelGroupCode, hotelCode, configItem }))
}

export const fetchShopConfig = async (configItem: string): Promise<ShopConfigItem | undefined> =>
  (await askShopConfig('/api/shop/batchQueryShopConfig.json', configItem))[0]

export const isShopSwitchOn = async (configItem: string): Promise<boolean> =>
  (await askShopConfig('/api/shop/batchQueryShopConfig', configItem)).some(
    (one) => one.configItem === configItem && one.itemValue === 'T',
  )
