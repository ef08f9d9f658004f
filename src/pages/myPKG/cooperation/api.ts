import { $http } from '@/utils/requests/http'

/** A merchant's application to join the platform. */
export interface Application {
  username: string
  /** The address of the place of business, followed by its name. */
  address: string
  latitude: number | ''
  longitude: number | ''
  /** The kind of business, as named in the operator's list. */
  type: string
  phone: string
  remark: string
}

export const createApplication = (application: Application) => $http.ask('/cooperation/create', application)

/** Returns the first reason why an application can't be sent, as a message for the merchant. */
export function findFault({ username, address, type }: Application): string | undefined {
  if (!username.trim()) return '请填写姓名'
  if (!address) return '所属地区不能为空'
  if (!type) return '请填写经营类目'
}
