import type { ShippingAddress } from '@/components/contacts/shippingAddresses'
import { validatePhone } from '@/utils/filters'

/** Returns the first reason why a delivery address can't be saved, as a message for the visitor. */
export function findAddressFault(form: Omit<ShippingAddress, 'id' | 'isDefault'>): string | undefined {
  if (!form.receiver.trim()) return '请输入姓名'
  if (!form.mobile) return '请输入手机号码'
  if (!validatePhone(form.mobile)) return '手机号码格式不正确!'
  if (!form.province && !form.city && !form.area) return '请输入地址'
  if (!form.address.trim()) return '请输入门牌号'
}
