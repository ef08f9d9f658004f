const counted = new Set([
  ...['saleNum', 'saleAmount', 'preTimeMin', 'preTimeMax', 'purchaseLimit', 'resrvNumMin', 'resrvNumMax'],
  ...['sex', 'minAge', 'maxAge', 'point', 'costPoint', 'usePoint', 'checkNum', 'maxUseNum'],
])

/**
 * Converts the counts in a new response to numbers, because the vendor also sends them as strings: "0" would be truthy,
 * and "1" + 1 would be "11". Prices stay unchanged.
 */
export function withNumbers<T>(response: T): T {
  if (typeof response !== 'object' || !response) return response
  const record = response as Record<string, unknown>
  for (const [key, value] of Object.entries(record)) {
    if (typeof value === 'object') withNumbers(value)
    else if (value && typeof value === 'string' && counted.has(key) && !isNaN(Number(value)))
      record[key] = Number(value)
  }
  return response
}
