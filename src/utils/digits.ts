/** The digits of a typed or filled in text. Phones fill in a number as "+86 138 0000 1001": its country goes. */
export const digitsOf = (text: string, maxlength: number): string =>
  text
    .replace(/\D/g, '')
    .replace(/^86(?=1\d{10}$)/, '')
    .slice(0, maxlength)
