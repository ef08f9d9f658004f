import { open } from '@/kit/nav'
import type { Page as OpenPage, PageMembers } from '@/kit/nav'
import { useStore } from '@/store'
import type { TabItem } from '@/store'
import { $http } from './http'
import type { Page } from './http'
import { listOf } from './oddAnswers'
import { searchOptions } from './searchOptions'

/** What the pages around the scenic areas share: how their tab bars look, and the way to an area. */

const load = async (path: string, query: object) =>
  listOf(await $http.ask<Page<TabItem>>(path, { status: 1, ...query }))

/** Dresses the main tab bar as the operator has set it for an area. A failure leaves it as it is. */
export async function $$getHomePageIcon(areaCode = ''): Promise<void> {
  const query = { areaCode: areaCode || searchOptions.areaCode }
  const items = await load('/appHomePageIcon/queryForPage', query).catch(() => undefined)
  if (items) useStore().setAppHomePageIcon(items)
}

/** The same for the tab bar of the scenic areas' own pages. */
export async function $$getScenicPageIcon(): Promise<void> {
  const items = await load('/appScenicPageIcon/queryForPage', {}).catch(() => undefined)
  if (items) useStore().setAppScenicPageIcon(items)
}

/** Opens a scenic area. What a card has already shown of it is shown at once. */
export const $$goDetail = (id: string, preview?: PageMembers['preview']): Promise<OpenPage> =>
  open('/pages/scenic/main', { id }, undefined, preview && { preview })
