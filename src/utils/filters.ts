/** Small formatters for money, counts, distances, dates, numbers of persons and lengths on the screen. */
import { destinationDate, serverNow } from '@/utils/dates'
import { textOf } from '@/utils/requests/oddAnswers'

type Numeric = number | string
type Missing = null | undefined

/** Rounds to the nearest, and halves up. 1.005 counts as written, not as the slightly smaller binary fraction. */
export function round(value: number, digits = 0): number {
  return Math.round(Number((value * 10 ** digits).toPrecision(15))) / 10 ** digits
}

/** An amount, in ten thousands if it is large: "9999", "1.2万", "12万". */
export function amount(value: Numeric): string {
  const number = Number(value)
  if (Number.isNaN(number)) console.warn('金额格式错误')
  if (number >= 100_000) return `${round(number / 10_000)}万`
  if (number >= 10_000) return `${round(number / 10_000, 1)}万`
  return String(number)
}

/** Up to `count` different elements, drawn at random. */
export function elesFromArray<T>(array: readonly T[], count: number): T[] {
  const rest = [...array]
  return Array.from({ length: Math.min(Math.max(count, 0), rest.length) }, () => {
    const [drawn] = rest.splice(Math.floor(Math.random() * rest.length), 1)
    return drawn!
  })
}

/** Fen as yuan, without decimals if there are none: "12.30", "12". */
export function fenToYuan(fen: Numeric | Missing = 0): string {
  return round(Number(fen) / 100, 2)
    .toFixed(2)
    .replace('.00', '')
}

/** A copy without empty fields. 0 stays. */
export function filterNulls<T extends object>(record: T | Missing): Partial<T> {
  if (Object.prototype.toString.call(record) !== '[object Object]') return {}
  const hasValue = ([, value]: [string, unknown]) =>
    Array.isArray(value) ? value.length > 0 : value === 0 || Boolean(value)
  return Object.fromEntries(Object.entries(record as T).filter(hasValue)) as Partial<T>
}

/** Pads a number to at least two digits. */
export const fixZero = (value: Numeric): string => String(value).padStart(2, '0')

/** An identity number with its middle hidden. */
export function fmtIdCard(value: string | Missing): string {
  // Other travel documents may be plain numbers.
  const text = textOf(value)
  if (text.length <= 4) return text
  return text.length < 8 ? `${text.slice(0, 2)}*****${text.slice(-2)}` : `${text.slice(0, 3)}*****${text.slice(-4)}`
}

/** A phone number with its middle hidden. */
export const fmtPhone = (value: Numeric | Missing): string =>
  value ? `${String(value).slice(0, 3)}****${String(value).slice(7)}` : ''

/** How often something was liked or read: 999, "1.2k", "99k". */
export function formatCount(value: number | Missing): string | number {
  if (!value) return ''
  if (value > 99_999) return '99k'
  return value > 999 ? `${Math.floor(value / 100) / 10}k` : value
}

/** The back end sends "2024-03-05 08:07:06", which not every browser can parse, or "2024-03-05T08:07:06". */
const readDate = (value: Numeric) =>
  new Date(typeof value === 'string' && !value.includes('T') ? value.replace(/-/g, '/') : value)

/** A date by a pattern such as "yyyy-MM-dd hh:mm:ss"; q is the quarter, S the milliseconds. */
export function formatDate(value: Date | Numeric | Missing, pattern = 'yyyy-MM-dd hh:mm:ss'): string {
  if (!value) return ''
  const date = value instanceof Date ? value : readDate(value)
  if (Number.isNaN(date.getTime())) return ''
  const parts: [RegExp, number][] = [
    [/M+/, date.getMonth() + 1],
    [/d+/, date.getDate()],
    [/h+/, date.getHours()],
    [/m+/, date.getMinutes()],
    [/s+/, date.getSeconds()],
    [/q+/, Math.floor(date.getMonth() / 3) + 1],
    [/S/, date.getMilliseconds()],
  ]
  return parts.reduce(
    (text, [token, part]) => text.replace(token, (found) => (found.length === 1 ? String(part) : fixZero(part))),
    pattern.replace(/y+/, (found) => String(date.getFullYear()).slice(-found.length)),
  )
}

export const judgeEndStr = (text: string, ending: string): boolean => text.endsWith(ending)

/** Metres as a distance: "当前位置", "850m", "12km", ">100km". */
export function km(metres: Numeric | Missing): string {
  const value = Number(metres)
  if (metres === null || metres === undefined || metres === '' || Number.isNaN(value)) return ''
  if (value < 10) return '当前位置'
  if (value < 1000) return `${Math.round(value)}m`
  return value < 100_000 ? `${Math.round(value / 1000)}km` : '>100km'
}

/** Adds an alpha value to a colour, "#1280E4" or without "#": some web views can't mix colours themselves. */
export function hexToRgba(colour: string, alpha: number): string {
  const parts = colour.match(/[\da-f]{2}/gi)?.map((part) => parseInt(part, 16)) ?? []
  return `rgba(${parts.join(',')}, ${alpha})`
}

/** Seconds as whole minutes. */
export const minute = (seconds: Numeric): string => String(Math.round(Number(seconds) / 60))

/** Whether there is an amount to show. */
export const isAmount = (value: unknown): boolean =>
  value !== undefined && value !== null && value !== '' && Number.isFinite(Number(value))

/** An amount as it is, or in the given format, but "--" if it is missing: it isn't free. */
export const orDashes = (value: Numeric | Missing, format: (value: Numeric) => string = String): string =>
  isAmount(value) ? format(value!) : '--'

/** Whether to show a former price, in the unit of the current one: some records only repeat that. */
export const isReduced = (price: Numeric | Missing, former: Numeric | Missing): boolean =>
  Number(former ?? 0) > Number(price ?? 0)

/** Fen as yuan with a fixed number of decimals. */
export function price(fen: Numeric | Missing, digits = 2): string {
  return round(parseInt(String(fen), 10) / 100, digits).toFixed(digits)
}

/** Like `price`, but "--" if the price is missing. Templates know it as `$price`. */
export const shownPrice: typeof price = (fen, digits) => price(fen, digits).replace('NaN', '--')

/** Fen as an amount to read: "¥12.30". A missing amount counts as 0. */
export const yuan = (fen: Numeric | Missing): string => `¥${price(fen ?? 0)}`

/** Fen as a number of yuan, with the decimals that it needs: 12.3. */
export const inYuan = (fen: Numeric | Missing): number => Number(fen) / 100

/** Converts px of a design that is 375 px wide, or 750 px if `wide`, to vw. */
export const px2vw = (px: number, wide = false): string => `${round((100 * px) / (wide ? 750 : 375), 3).toFixed(3)}vw`

/** Converts px to rpx: the window is always 750 rpx wide. */
export const pxtorpx = (px: number | Missing): number => (px ? (px * 750) / window.innerWidth : 0)

/** Converts rpx to px. */
export const rpxtopx = (units: number | Missing): number => (units ? (units * window.innerWidth) / 750 : 0)

/** Removes what the pattern matches at the start of the text. */
export const replacePreStr = (text: string, prefix: string): string =>
  text && prefix ? text.replace(new RegExp(`^${prefix}`), '') : text

/** Today's date at the destination as "YYYY-MM-DD", or tomorrow's. */
export const todayAndTomorrow = (kind: '' | 'tomorrow' = ''): string =>
  destinationDate(serverNow() + (kind === 'tomorrow' ? 86_400_000 : 0))

/** Whether this is a mainland mobile number. */
export const validatePhone = (value: Numeric | Missing): boolean => /^1[3-9]\d{9}$/.test(String(value))
