import type { Fact } from '@/components/layout/facts'
import { listOf } from '@/utils/requests/oddAnswers'
import type { ReservationRecord } from './records'

/** The visitor and companions of a reservation. `code` is the label of their documents' numbers. */
export function visitorFacts(record: ReservationRecord, code = '证件号'): Fact[] {
  const { name, phone, certificateType, certificateCode, carryFlag, carryLst } = record
  const companions = Number(carryFlag) ? listOf(carryLst) : []
  return [
    { name: '姓名', value: name },
    { name: '手机号', value: phone },
    { name: '证件类型', value: certificateType },
    { name: code, value: certificateCode },
    { name: '是否有同行人员', value: Number(carryFlag) ? '是' : '否' },
    ...companions.flatMap(({ carryName, carryCertificateType, carryCertificateCode }, index) => {
      const number = companions.length > 1 ? index + 1 : ''
      return [
        { name: `同行人姓名${number}`, value: carryName },
        { name: `同行人证件类型${number}`, value: carryCertificateType },
        { name: `同行人${code}${number}`, value: carryCertificateCode },
      ]
    }),
  ]
}
