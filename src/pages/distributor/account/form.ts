import { isPhone } from '@/components/forms/SmsCodeFields.vue'
import { identityCodeValidEasy } from '@/utils/forms/identityCode'
import { textOf } from '@/utils/requests/oddAnswers'
import { maskNumber } from '../payout'
import type { PayoutAccount } from '../payout'
import type { Addresses } from './useIdPhotos'

const fields = [
  'name',
  'mobile',
  'idNo',
  'recvCustName',
  'recvMobile',
  'recvBankName',
  'bankCode',
  'recvCardNo',
] as const
type Texts = Record<(typeof fields)[number], string>

/** The fields of the form for a payout account. */
export interface AccountForm extends Texts {
  photos: Addresses
  verifyCode: string
  /** The id of the text message: its code is only valid with it. */
  verifyId: string
}

/** Returns the form's initial values, from the saved account if there is one. The card number is masked. */
export function formOf(account: Partial<PayoutAccount> = {}): AccountForm {
  const texts = Object.fromEntries(fields.map((name) => [name, textOf(account[name])])) as Texts
  const photos = { idCardFront: textOf(account.idCardFront), idCardBack: textOf(account.idCardBack) }
  return { ...texts, recvCardNo: maskNumber(texts.recvCardNo), photos, verifyCode: '', verifyId: '' }
}

/** Converts the form to an account. The saved card number is kept only if the masked number is unchanged. */
export function accountOf(form: AccountForm, account?: PayoutAccount): PayoutAccount {
  const onFile = textOf(account?.recvCardNo)
  const texts = Object.fromEntries(fields.map((name) => [name, form[name].trim()])) as Texts
  const isUntouched = onFile && texts.recvCardNo === maskNumber(onFile)
  return { ...texts, ...form.photos, recvCardNo: isUntouched ? onFile : texts.recvCardNo }
}

/** The cards of this bank have no check digit. */
const UNCHECKED_BANK = 'MINTAIBANK'

/** Whether a bank can have issued this card: the last digit is computed from the others (ISO/IEC 7812-1). */
export function luhnCheck(number: string, bankCode?: string | null): boolean {
  if (number.includes('*')) return false
  if (bankCode === UNCHECKED_BANK) return number.length === 19
  const digits = [...number].reverse().map((digit, index) => Number(digit) * (index % 2 ? 2 : 1))
  const sum = digits.reduce((total, value) => total + (value > 9 ? value - 9 : value), 0)
  return /^\d+$/.test(number) && sum % 10 === 0
}

/** Returns a message for the distributor if a side of the identity card has no photo yet. */
export function findPhotoFault(front: unknown, back: unknown): string | undefined {
  if (!front) return '请上传身份证人像面'
  return back ? undefined : '请输入身份证国徽面'
}

/** Returns the first fault of an account, as a message. `code` is the one of the text message, if one is needed. */
export function findFault(account: PayoutAccount, code?: { verifyCode: string; verifyId: string }): string | undefined {
  const { name, mobile, idNo, recvCustName, recvMobile, recvBankName, bankCode, recvCardNo } = account
  if (!name) return '请输入姓名'
  if (!mobile) return '请输入手机号'
  if (!isPhone(mobile)) return '请输入正确的手机号'
  if (code && !code.verifyCode) return '请输入验证码'
  if (code && !code.verifyId) return '请重新获取验证码'
  const photoFault = findPhotoFault(account.idCardFront, account.idCardBack)
  if (photoFault) return photoFault
  if (!idNo) return '请输入身份证号'
  if (!identityCodeValidEasy(idNo)) return '请输入正确的身份证号'
  if (!recvCustName) return '请输入收款人户名'
  if (!recvMobile) return '请输入收款人手机'
  if (!isPhone(recvMobile)) return '请输入正确的手机号'
  if (!recvBankName || !bankCode) return '请输入银行名称'
  if (!recvCardNo) return '请输入银行卡号'
  return luhnCheck(recvCardNo, bankCode) ? undefined : '请输入正确的银行卡号'
}
