import { IMG_URL } from '@/backend'
import { getStorage } from '@/kit/storage'
import { isOpeningDue } from '@/pages/home/openingDate'
import { firstSections, homeRequests } from '@/pages/home/requests'
import type { Section } from '@/pages/home/requests'
import type { City } from '@/store/types'
import { $imgReduce } from '@/utils/globalMethods/imgReduce'
import { listOf } from '@/utils/requests/oddAnswers'
import { sendPrefetch } from '@/utils/requests/wire'

/**
 * The build writes this script into `index.html`, so that it runs while the app's code is still loading. It shows the
 * home tab's header and requests the home data, then the first wide picture. Every byte here delays the first paint.
 */

type Picture = { filePath: string }

const find = (id: string) => document.getElementById(id)!

/** Shows a picture, unless the app has started already. */
function show(picture: string) {
  document.getElementById('first-picture')?.append(Object.assign(new Image(), { src: picture }))
}

async function ask<T>(section: Section, areaCode: string): Promise<T> {
  const [path, body] = homeRequests[section](areaCode)
  return (await (await sendPrefetch('POST', path, body).response).json()).data
}

/** Requests a section's data in advance, unless the app has started already. */
const prefetch = (section: Section, areaCode: string) =>
  document.getElementById('start') && ask(section, areaCode).catch(() => {})

async function start(): Promise<void> {
  const opening = isOpeningDue()
  const city = getStorage<Partial<City>>('city')
  find('start').className = opening ? 'opening' : 'home'
  if (city?.name) find('first-city').textContent = city.name
  if (city && `${city.tmpMax ?? ''}`) find('first-weather').textContent = `${city.tmpMin}°~${city.tmpMax}°`
  if (opening) show(`${IMG_URL}/home/opening.png`)
  if (!city?.areaCode) return

  // Sending a request takes a slow phone some time: all are sent after the first paint, the one for the picture first.
  await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
  const [first, ...others] = firstSections
  const banners = ask<Picture[]>(first!, city.areaCode)
  others.forEach((section) => setTimeout(prefetch, 0, section, city.areaCode))
  const [banner] = listOf(await banners.catch(() => []))
  if (banner && !opening) show($imgReduce(banner.filePath, 'default'))
}

if (/^#?(\/pages\/home\/main)?(\?|$)/.test(location.hash)) void start()
