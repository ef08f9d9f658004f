import { ref, shallowRef, watch } from 'vue'
import { showToast } from '@/kit/ui'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchStreams } from './api'
import type { ListedStream } from './api'

interface AreaTab {
  scenicName: string
  scenicId: string
}

const ALL: AreaTab = { scenicName: '全部', scenicId: '' }

/** A tab for each area that has streams, in the order of the list. */
function tabsOf(streams: readonly ListedStream[]): AreaTab[] {
  const names = new Map(streams.map(({ scenicId, scenicName }) => [scenicId, scenicName]))
  return [ALL, ...[...names].map(([scenicId, scenicName]) => ({ scenicId, scenicName }))]
}

/** The streams of all scenic areas, filtered by area or by title. `first` is the area that is chosen at first. */
export function useStreams(first = '') {
  const tabs = shallowRef<readonly AreaTab[]>([])
  const active = ref(0)
  let filter = { appSearch: '', scenicId: '' }

  const {
    data: list,
    error,
    loading,
    load,
    clear,
  } = useRequest(async () => {
    if (!tabs.value.length) {
      const all = await fetchStreams()
      tabs.value = tabsOf(all)
      active.value = first ? Math.max(0, indexOf(first)) : 0
      // A search covers all areas, even if it is the first request to succeed.
      if (!filter.appSearch) filter.scenicId ||= tabs.value[active.value]!.scenicId
      if (!filter.scenicId && !filter.appSearch) return all
    }
    return fetchStreams(filter)
  })
  const indexOf = (scenicId: string) => tabs.value.findIndex((tab) => tab.scenicId === scenicId)

  let isSearch = false
  watch(list, (found) => {
    if (!found) return
    if (!found.length && tabs.value.length > 1) showToast('未搜索到景区，请检查输入名称后重试', { duration: 3000 })
    // Marks the area of the first stream that was found, although the list shows streams of all areas.
    else if (isSearch && found[0]) active.value = Math.max(0, indexOf(found[0].scenicId))
  })

  function ask(changes: Partial<typeof filter>, search = false) {
    filter = { ...filter, ...changes }
    isSearch = search
    clear()
    void load()
  }

  return {
    tabs,
    active,
    list,
    error,
    loading,
    load,
    search: (appSearch: string) => ask({ appSearch, scenicId: '' }, true),
    clearSearch() {
      active.value = 0
      ask({ appSearch: '', scenicId: '' })
    },
    chooseTab(index: number) {
      active.value = index
      ask({ scenicId: tabs.value[index]?.scenicId ?? '' })
    },
  }
}
