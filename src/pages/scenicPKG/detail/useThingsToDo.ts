import { computed, reactive, ref, watch } from 'vue'
import { useStore } from '@/store'
import { useRequest } from '@/utils/requests/useRequest'
import type { ScenicRecord } from '../records'
import { fetchFoods, fetchProjects, fetchSouvenirs, fetchStrategies } from './api'

export const STRATEGIES = 0
export const FOODS = 1
export const SOUVENIRS = 2
export const PROJECTS = 3

const allTabs = [
  { name: '攻略游记', index: STRATEGIES },
  { name: '美食', index: FOODS },
  { name: '伴手礼', index: SOUVENIRS },
  { name: '游玩项目', index: PROJECTS },
]

/**
 * Travel guides, food, souvenirs and play projects of a scenic area, one tab each. Each list has a request of its own,
 * so that none can end up under another tab.
 */
export function useThingsToDo(scenic: () => ScenicRecord, firstTab: number) {
  const store = useStore()
  const strategies = useRequest(() => fetchStrategies(scenic()))
  const foods = useRequest(() => fetchFoods(scenic()))
  const souvenirs = useRequest(() => fetchSouvenirs(scenic().id))
  const projects = useRequest(() => fetchProjects(scenic(), store.cLocation))
  const requests = [strategies, foods, souvenirs, projects]

  /** The tabs that are left out because the area sells nothing of their kind. */
  const missing = reactive(new Set<number>())
  watch(souvenirs.data, (list) => list?.length === 0 && missing.add(SOUVENIRS))
  watch(projects.data, (list) => list?.length === 0 && missing.add(PROJECTS))
  const tabs = computed(() => allTabs.filter(({ index }) => !missing.has(index)))

  const wanted = ref(allTabs[firstTab] ? firstTab : STRATEGIES)
  const activeTab = computed(() => (missing.has(wanted.value) ? STRATEGIES : wanted.value))
  const current = computed(() => requests[activeTab.value]!)
  watch(activeTab, () => void current.value.load())

  // Besides the list on the screen, load the ones that decide whether their tabs are shown.
  watch(scenic, () => new Set([current.value, souvenirs, projects]).forEach(({ load }) => void load()), {
    immediate: true,
  })

  return {
    tabs,
    activeTab,
    changeTab: (index: number) => (wanted.value = index),
    strategies: strategies.data,
    foods: foods.data,
    souvenirs: souvenirs.data,
    projects: projects.data,
    current,
  }
}
