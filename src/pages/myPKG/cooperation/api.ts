import { $http } from '@/utils/http'

/** A merchant applies to join the platform. */
export interface Application {
  username: string
  /** The address of the place of business, and behind it its name. */
  address: string
  latitude: number | ''
  longitude: number | ''
  /** The name of the kind of business, as the operator's list has it. */
  type: string
  phone: string
  remark: string
}

export const createApplication = (application: Application) => $http.ask('/cooperation/create', application)

/** What is missing in an application, if anything. */
export function findFault({ username, address, type }: Application): string | undefined {
  if (!username.trim()) return '请填写姓名'
  if (!address) return '所属地区不能为空'
  if (!type) return '请填写经营类目'
}
