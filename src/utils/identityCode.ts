const provinces =
  '11 12 13 14 15 21 22 23 31 32 33 34 35 36 37 41 42 43 44 45 46 50 51 52 53 54 61 62 63 64 65 71 81 82 91'
const pattern = /^\d{6}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/

/** The last character, by the first 17 (ISO 7064, MOD 11-2). */
function checkCharacter(number: string): string {
  const digits = [...number.slice(0, 17)]
  const sum = digits.reduce((total, digit, index) => total + Number(digit) * (2 ** (17 - index) % 11), 0)
  return '10X98765432'[sum % 11]!
}

/** Whether a resident can have this identity number: its province, its birthday and its last character fit. */
export const identityCodeValidEasy = (number: string): boolean =>
  pattern.test(number) && provinces.includes(number.slice(0, 2)) && number[17] === checkCharacter(number)
