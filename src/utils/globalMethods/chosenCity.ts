import { useStore } from '@/store'
import type { City } from '@/store'
import { citiesOf, fetchAreas, proposedOf } from './cities'

/**
 * The chosen area, for pages that can't do without one. A visitor who has opened a link into the middle of the app
 * hasn't chosen any yet, and gets the one that the back end proposes. Rejects if the areas can't be loaded.
 */
export async function chosenCity(): Promise<Partial<City>> {
  const store = useStore()
  if (!store.city.areaCode) {
    const areas = await fetchAreas()
    const cities = citiesOf(areas)
    store.setCityList(cities)
    const proposed = proposedOf(cities, areas)
    if (!store.city.areaCode && proposed) store.setCity({ ...proposed })
  }
  return store.city
}
