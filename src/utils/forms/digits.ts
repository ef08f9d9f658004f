/**
 * Returns the digits of a typed or autofilled text. Phones fill in a number as "+86 138 0000 1001": the country code is
 * removed. If there are too many digits, the last ones are cut off. A field that was full already keeps the digits that
 * it had `before`, wherever the cursor is.
 */
export function digitsOf(text: string, maxlength: number, before = ''): string {
  const digits = text.replace(/\D/g, '').replace(/^86(?=1\d{10}$)/, '')
  return digits.length > maxlength && before.length === maxlength ? before : digits.slice(0, maxlength)
}
