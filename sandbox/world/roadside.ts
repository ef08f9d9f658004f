/*
 * Crosses a list of common services with every area, adds the few that only one town has, and
 * gives each resulting place an id, an address and a position calculated from its index within the
 * town. Nothing is random, so the same lists give the same places on each run.
 */
import { picture } from '../server/addresses'
import { areas, type Area } from './areas'
import { fixed } from './fixed'
import type { Venue } from './venues'

/** Services for travellers. Most are around every town, but only some towns have an airport or a railway. */

type Kind = [code: string, names: string[], hours: [opens: string, closes: string], intro: string]

/**
 * A kind with several names becomes several places, so these seven kinds make ten places in a
 * town.
 */
const inEveryTown: Kind[] = [
  ['00', ['人民广场公厕', '客运站公厕', '滨河公厕'], ['00:00', '24:00'], '有热水和母婴室，纸在门口取。'],
  ['08', ['加油站'], ['00:00', '24:00'], '92、95、柴油都有，可以洗车。'],
  ['04', ['中心停车场', '城东停车场'], ['00:00', '24:00'], '前半小时免费，晚上八点后五元封顶。'],
  ['05', ['超充站'], ['00:00', '24:00'], '八把快充枪，充电时停车免费。'],
  ['06', ['汽车维修站'], ['08:00', '20:00'], '补胎、搭电，山路上也来。'],
  ['01', ['租车点'], ['08:00', '21:00'], '可以在别的县还车。'],
  ['02', ['客运站'], ['06:00', '19:30'], '到各景区都有班车，末班前半小时停止售票。'],
]
/**
 * Keyed by the area's short name. Appended after the common kinds, so that those keep the same
 * index in every town.
 */
const extra: Record<string, Kind[]> = {
  霁城: [['03', ['霁川机场'], ['06:00', '23:00'], '机场大巴半小时一班，直达古城南门。']],
  松泉: [['09', ['松泉高铁站'], ['06:30', '22:30'], '出站就是去古镇的公交。']],
}

const kindsOf = ({ name }: Area) => [...inEveryTown, ...(extra[name] ?? [])]

export const roadside: Venue[] = fixed(
  areas.flatMap((area, town) =>
    kindsOf(area)
      .flatMap(([typeCode, names, hours, intro]) => names.map((name) => ({ typeCode, name, hours, intro })))
      .map(({ typeCode, name, hours: [opens, closes], intro }, index): Venue => {
        // Each town has a block of twenty ids. The largest index now is 10, in a town with an
        // extra service; a town with more than twenty places would run into the next one's ids.
        const id = `${7500 + town * 20 + index}`
        return {
          id,
          typeCode,
          typeName: name,
          opens,
          closes,
          intro,
          phone: `0850-557${id}`,
          name: name.startsWith(area.name) || name.startsWith('霁川') ? name : area.name + name,
          areaCode: area.areaCode,
          areaName: area.fullName,
          address: `${area.town}${index * 8 + 5}号`,
          // In a spiral around the town's middle.
          latitude: area.latitude + Math.sin(index * 2.4) * 0.0022 * (index + 1),
          longitude: area.longitude + Math.cos(index * 2.4) * 0.0022 * (index + 1),
          pictures: [picture(`view/${id}-1-town.jpg`), picture(`view/${id}-2.jpg`)],
        }
      }),
  ),
)
