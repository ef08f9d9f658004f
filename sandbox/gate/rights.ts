import type { StaffMember } from '../server'
import { findScenicArea, scenicAreas, stores } from '../world'

/** The codes that each member of staff may redeem: all of them, or only those around their own gate. */

/** The stores whose orders are also used at a scenic area's gate. */
const storesAt: Record<string, string[]> = { '1001': ['902'], '1008': ['901', '906'] }

export const mayCheckScenic = ({ scenicId }: StaffMember, area: string) => !scenicId || scenicId === area

export const mayCheckStore = ({ scenicId }: StaffMember, subMchId: string | undefined) =>
  !scenicId || Boolean(subMchId && storesAt[scenicId]?.includes(subMchId))

export const permittedStores = (member: StaffMember) =>
  stores.filter(({ subMchId, stopped }) => !stopped && mayCheckStore(member, subMchId)).map(({ name }) => ({ name }))

export const permittedScenics = ({ scenicId }: StaffMember, isReservable: (id: string) => boolean) =>
  (scenicId ? [findScenicArea(scenicId)!] : scenicAreas)
    .filter(({ id }) => isReservable(id))
    .map(({ name }) => ({ scenicName: name }))
