/**
 * Returns the digits of a typed or autofilled text. Phones fill in a number as "+86 138 0000 1001": the country code is
 * removed. With the digits `before` the change, a full field takes nothing more, wherever the cursor is; otherwise the
 * last digits are cut off.
 */
export function digitsOf(text: string, maxlength: number, before = ''): string {
  const digits = text.replace(/\D/g, '').replace(/^86(?=1\d{10}$)/, '')
  return digits.length > maxlength && before.length === maxlength ? before : digits.slice(0, maxlength)
}
