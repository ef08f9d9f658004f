import { open } from '@/kit/nav'
import type { Page as OpenPage, PageMembers } from '@/kit/nav'
import { useStore } from '@/store'
import type { TabItem } from '@/store'
import { $http } from '../requests/http'
import type { Page } from '../requests/http'
import { listOf } from '../requests/oddAnswers'
import { searchOptions } from './searchOptions'

/** Shared by the pages about scenic areas: the settings of their tab bars, and a function that opens an area. */

const load = async (path: string, query: object) =>
  listOf(await $http.ask<Page<TabItem>>(path, { status: 1, ...query }))

/** Loads the main tab bar that the operator has set for an area. If that fails, the tab bar stays as it is. */
export async function $$getHomePageIcon(areaCode = ''): Promise<void> {
  const query = { areaCode: areaCode || searchOptions.areaCode }
  const items = await load('/appHomePageIcon/queryForPage', query).catch(() => undefined)
  if (items) useStore().setAppHomePageIcon(items)
}

/** Like `$$getHomePageIcon`, for the tab bar of the scenic areas' own pages. */
export async function $$getScenicPageIcon(): Promise<void> {
  const items = await load('/appScenicPageIcon/queryForPage', {}).catch(() => undefined)
  if (items) useStore().setAppScenicPageIcon(items)
}

/** Opens a scenic area. `preview` is what a card has already shown of it: the page shows it at once. */
export const $$goDetail = (id: string, preview?: PageMembers['preview']): Promise<OpenPage> =>
  open('/pages/scenic/main', { id }, undefined, preview && { preview })
