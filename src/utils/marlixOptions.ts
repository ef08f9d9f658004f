import { config, mxGet } from './marlix'

/** Switches and texts of the operator, by the vendor's names. Whatever the vendor doesn't tell stays as it is given. */
export async function fetchOptions<T extends Record<string, string>>(defaults: T): Promise<T> {
  const { appid, componentAppid, hotelCode, hotelGroupCode } = config
  const options = await mxGet<{ code: string; value?: string | null }[] | null>(
    '/api/cache/sysOptions/getMultiSysOptionCommon.json',
    {
      ...{ appid, componentAppid, hotelCode, hotelGroupCode },
      ...{ codes: Object.keys(defaults).join(','), clientType: 'wechat_mini' },
    },
    true,
  ).catch(() => null)
  const told = (options ?? []).filter(({ code, value }) => code in defaults && value)
  return { ...defaults, ...Object.fromEntries(told.map(({ code, value }) => [code, `${value}`])) }
}
