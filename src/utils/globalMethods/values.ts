import { round } from '../filters'

type Missing = null | undefined

/** Whether a value is missing, NaN, or an empty string, list or record. 0 and `false` aren't empty. */
export function $isEmpty(value: unknown): boolean {
  if (value === undefined || value === null || value === '' || Number.isNaN(value)) return true
  const isPlain = Array.isArray(value) || Object.prototype.toString.call(value) === '[object Object]'
  return isPlain && Object.keys(value).length === 0
}

/** Whether a text contains more than spaces and line breaks. */
export const $judgeSpace = (text: string | Missing): boolean => Boolean(text?.replace(/[ \r\n]/g, ''))

/** The code for a kind of product in reviews. */
export const $getScene = (businessTypeId: number): string | undefined =>
  ({ 0: 'HOTEL', 1: 'TICKET', 3: 'COUPON', 4: 'HOTEL', 5: 'GOODS', 8: 'EDUCATION' })[businessTypeId]

/** The label of a value in a dictionary; 1 also finds "1". An empty string if there is none. */
export function $value2label<T extends object>(
  value: string | number | Missing,
  list: readonly T[] | Missing,
  valueKey: Extract<keyof T, string> | 'dataValue' = 'dataValue',
  labelKey: Extract<keyof T, string> | 'dataName' = 'dataName',
): string {
  const read = (item: T, key: string) => (item as Record<string, unknown>)[key]
  const found = list?.find((item) => String(read(item, valueKey)) === String(value))
  return String((found && read(found, labelKey)) ?? '')
}

const CAPITALS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'
const SMALL = CAPITALS.toLowerCase()
const DIGITS = '0123456789'

const draw = (alphabet: string) => alphabet[Math.floor(Math.random() * alphabet.length)]!
const drawText = (length: number, alphabet: string) => Array.from({ length }, () => draw(alphabet)).join('')

/** A random id in the format of the vendor's picture captcha. */
export const $genSessionId = (length: number): string => drawText(length, `${CAPITALS}${SMALL}${DIGITS}-_`)

/** A random id of `length` characters from the first `radix` digits and letters. With length 0 it looks like a UUID. */
export function $uuid(length = 32, radix = 62): string {
  const alphabet = `${DIGITS}${CAPITALS}${SMALL}`
  if (length > 0) return drawText(length, alphabet.slice(0, radix))
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) =>
    draw(place === 'x' ? alphabet.slice(0, 16) : '89AB'),
  )
}

const decimalsOf = (value: number | string) => String(value).split('.')[1]?.length ?? 0

/**
 * Decimal arithmetic on prices: 0.1 + 0.2 is 0.3. Sums keep the operands' decimals; products and quotients keep
 * two at least.
 */
export function $numberCalculate(a: number | string, b: number | string, operator: '+' | '-' | '*' | '/'): number {
  const decimals = Math.max(decimalsOf(a), decimalsOf(b))
  const x = Number(a)
  const y = Number(b)
  switch (operator) {
    case '+':
      return round(x + y, decimals)
    case '-':
      return round(x - y, decimals)
    case '*':
      return round(x * y, Math.max(decimals, 2))
    case '/':
      return round(x / y, Math.max(decimals, 2))
    default:
      return NaN
  }
}
