import type { ReservationForm } from '../api'
import type { Companion } from '../records'

/** The identity documents that visitors can use at the gate, by the reservation service's names. */
export const ID_CARD = '身份证'
export const certificateTypes = [ID_CARD, '回乡证', '台胞证', '护照', '军官证'].map((name) => ({
  label: name,
  value: name,
}))

const NAME_LENGTH = 20

const month = '(?:0\\d|1[0-2])'
const day = '(?:[012]\\d|3[01])'
/** An identity number of 15 digits, as before 2000, or of 18 characters. */
const idCode = new RegExp(`^[1-9](?:\\d{7}${month}${day}\\d{3}|\\d{5}[1-9]\\d{3}${month}${day}\\d{3}[\\dXx])$`)

/** Whether the number suits the kind of document. Only identity cards have an identity number. */
const fits = (type: string, code: string) => idCode.test(code.trim()) === (type === ID_CARD)

function findCompanionFault(companion: Companion, index: number): string | undefined {
  const who = index ? `第${index + 1}位` : ''
  const { carryName, carryCertificateType: type, carryCertificateCode: code } = companion
  if (!carryName.trim()) return `请输入${who}同行人姓名`
  if (carryName.trim().length > NAME_LENGTH) return `${who}同行人姓名长度过长`
  if (!code.trim()) return `请输入${who}同行人证件号`
  if (!fits(type, code)) return `${who}同行人的${type === ID_CARD ? '身份证号' : '证件号'}有误`
}

/** Returns the first reason why the form can't be sent, as a message for the visitor. */
export function findFault(form: ReservationForm): string | undefined {
  const { name, phone, certificateType: type, certificateCode: code, carryFlag, carryLst } = form
  if (!name.trim()) return '请输入姓名'
  if (name.trim().length > NAME_LENGTH) return '姓名长度过长'
  if (!phone.trim()) return '请输入本人手机号'
  if (!/^1\d{10}$/.test(phone.trim())) return '手机号格式有误'
  if (!code.trim()) return '请输入证件号'
  if (!fits(type, code)) return `请输入正确的${type === ID_CARD ? '身份证号' : '证件号'}`
  if (carryFlag) return carryLst.map(findCompanionFault).find(Boolean)
}
