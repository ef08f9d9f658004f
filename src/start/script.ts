import { IMG_URL } from '@/backend'
import { getStorage } from '@/kit/storage'
import { isOpeningDue } from '@/pages/home/openingDate'
import { firstSections, homeRequests } from '@/pages/home/requests'
import type { Section } from '@/pages/home/requests'
import type { City } from '@/store/types'
import { $imgReduce } from '@/utils/globalMethods/imgReduce'
import { sendAhead } from '@/utils/wire'

/**
 * The build writes this into `index.html`, so that it runs while the app's code is still on its way: it shows the home
 * tab's header and asks for the home data, then for the first wide picture. Every byte here delays the first paint.
 */

const find = (id: string) => document.getElementById(id)!

/** Not if the app has been quicker. */
function show(picture: string) {
  document.getElementById('first-picture')?.append(Object.assign(new Image(), { src: picture }))
}

async function ask<T>(section: Section, areaCode: string): Promise<T> {
  const [path, body] = homeRequests[section](areaCode)
  return (await (await sendAhead('POST', path, body).response).json()).data
}

async function start(): Promise<void> {
  const opening = isOpeningDue()
  const city = getStorage<Partial<City>>('city')
  find('start').className = opening ? 'opening' : 'home'
  if (city?.name) find('first-city').textContent = city.name
  if (city?.tmpMax) find('first-weather').textContent = `${city.tmpMin}°~${city.tmpMax}°`
  if (opening) show(`${IMG_URL}/home/opening.png`)
  if (!city?.areaCode) return

  const answers = firstSections.map((section) => ask<{ filePath: string }[]>(section, city.areaCode!).catch(() => []))
  const [banner] = (await answers[0]) ?? []
  if (banner && !opening) show($imgReduce(banner.filePath, 'default'))
}

if (/^#?(\/pages\/home\/main)?(\?|$)/.test(location.hash)) void start()
