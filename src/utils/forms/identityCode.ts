/** The provinces, and the residence permits of people from Hong Kong, Macao and Taiwan. */
const regions = '1[1-5]|2[1-3]|3[1-7]|4[1-6]|5[0-4]|6[1-5]|71|8[1-3]'
/** Permanent residents from abroad have 91, or on their new cards a 9 before the province. */
const region = new RegExp(`^(${regions}|91|9(${regions}))`)
const pattern = /^\d{6}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/

/** Returns the last character, which depends on the first 17 (ISO 7064, MOD 11-2). */
function checkCharacter(number: string): string {
  const digits = [...number.slice(0, 17)]
  const sum = digits.reduce((total, digit, index) => total + Number(digit) * (2 ** (17 - index) % 11), 0)
  return '10X98765432'[sum % 11]!
}

/** Whether this can be the identity number of a resident: its region, its birthday and its last character are valid. */
export const identityCodeValidEasy = (number: string): boolean =>
  pattern.test(number) && region.test(number) && number[17] === checkCharacter(number)
