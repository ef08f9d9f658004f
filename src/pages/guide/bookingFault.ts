import type { GuideBooking } from './api'

/** Returns what is wrong with a booking, as a message for the visitor. */
export function findFault({
  purchaserName,
  purchaserPhone,
  quantity,
  useTime,
  remark,
}: GuideBooking): string | undefined {
  if (!purchaserName) return '请输入游客姓名'
  if (purchaserName.length > 50) return '游客姓名最多输入50个字符'
  if (!purchaserPhone) return '请输入游客联系方式'
  if (purchaserPhone.length > 20) return '游客联系方式最多输入20个字符'
  if (!quantity) return '请输入出行人数'
  if (!useTime) return '请选择出行时间'
  if (remark.length > 50) return '备注信息最多输入50个字符'
}
