import type { TabItem } from '@/store'
import { $http } from '@/utils/requests/http'

declare module '@/kit/events' {
  interface AppEvents {
    /** The main tab bar was rendered on a page (its route), or has opened another page (the new route, the old one). */
    tabItemClick: [route: string | undefined, from?: string]
    /** Like `tabItemClick`, for the tab bar of a scenic area. The new route comes with its query. */
    scenicTabItemClick: [address: string, from?: string]
  }
}

/** An item of a tab bar, as it looks until the operator has set another name and other pictures. */
export interface Tab {
  type: string
  label: string
  /** The route of its page. */
  page: string
  icon: string
  activeIcon: string
}

export function tabLook({ type, label, icon, activeIcon }: Tab, items: readonly TabItem[], active: boolean) {
  const item = items.find((one) => one.type === type)
  return {
    name: item?.name || label,
    icon: item?.notPickIcon || icon,
    activeIcon: item?.pickIcon || activeIcon,
    color: item && (active ? item.pickColor || '#53AB69' : item.notPickColor || '#8A8A8A'),
  }
}

/** Loads the link to a scenic area's mall, for `routeDrop`. `null` if the area has only its own shop page. */
export const fetchScenicMall = (id: string) =>
  $http
    .post<{ type: string; sourceId: string } | null>('/scenic/queryH5MallByScenicId', { id })
    .then(({ data }) => data)
