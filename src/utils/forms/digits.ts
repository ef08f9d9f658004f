import { plainCode } from '@/kit/scan'

/**
 * Cuts off the last characters of a text that is too long. A field that was full already keeps the text that it had
 * `before`, wherever the cursor is.
 */
const limit = (text: string, maxlength: number, before: string): string =>
  text.length > maxlength && before.length === maxlength ? before : text.slice(0, maxlength)

/**
 * Returns the digits of a typed or autofilled text. Phones fill in a number as "+86 138 0000 1001": the country code is
 * removed.
 */
export const digitsOf = (text: string, maxlength: number, before = ''): string =>
  limit(
    plainCode(text)
      .replace(/\D/g, '')
      .replace(/^(00)?86(?=1\d{10}$)/, ''),
    maxlength,
    before,
  )

/**
 * Returns an identity or tax number in capital letters. It may have been copied in groups of four, or with its label.
 * The numbers of `anyDocument` may contain other characters, such as "军字第1234567号".
 */
export function documentNumberOf(text: string, maxlength: number, before = '', anyDocument?: boolean): string {
  const code = plainCode(text).toUpperCase()
  return limit(anyDocument ? code : code.replace(/[^\dA-Z]/g, ''), maxlength, before)
}
