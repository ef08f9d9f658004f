// @vitest-environment node
import { expect, it } from 'vitest'
import { pages } from '@/pages'
import { banners } from '../banners'
import * as world from '.'

it.each([
  ['scenic area', world.scenicAreas],
  ['hotel', world.hotels],
  ['restaurant', world.restaurants],
  ['store', world.stores],
  [
    'other place',
    [...world.entertainments, ...world.shoppingPlaces, ...world.trafficServices, ...world.travelAgencies],
  ],
])('places every %s in the area that it names', (_, places) => {
  expect(places.filter((place) => world.areaOf(place)?.areaCode !== place.areaCode)).toEqual([])
})

it('has no banner whose target is missing', () => {
  const targets: Record<string, (id: string) => boolean | undefined> = {
    scenic: (id) => world.findScenicArea(id)?.status === 1,
    marlix_hotel: (id) => world.hotels.some(({ code }) => code === id),
    marlix_ticket: (id) => world.tickets.some(({ productCode }) => productCode === id),
    marlix_goods: (id) => world.goods.some(({ goodsId }) => goodsId === id),
    product: (id) => world.products.some((product) => product.id === id),
    applet_path: (id) => Buffer.from(id, 'base64url').toString().split('?')[0]! in pages,
  }
  // Other kinds are left to the features that add them.
  const lost = banners().filter(({ type, sourceId }) => targets[type]?.(sourceId) === false)
  expect(lost).toEqual([])
})

it('has enough stock for the next three days, and sold-out days later', () => {
  for (const { code } of world.hotels) {
    const stock = world.bookable().map((date) => world.stockOn(date, code, 20))
    expect(Math.min(...stock.slice(0, 3))).toBeGreaterThan(5)
    expect(stock).toContain(0)
  }
})
