/*
 * Builds the car parks of three scenic areas from short rows of facts. Each row takes its address,
 * position and the start of its name from its scenic area, which must therefore exist when this
 * module loads. The result is frozen.
 */
import type { CarPark } from '@/store'
import { fixed } from './fixed'
import { findScenicArea } from './scenicAreas'

export interface ScenicCarPark extends CarPark {
  scenicId: string
}

/**
 * The same text for every car park, with a line break between the two rules.
 */
const RULES = '小型车首小时6元，之后每小时2元。\n缴费后15分钟内离场，超时重新计费。'

/**
 * `place` is an offset in degrees from the position of the scenic area, not a position itself.
 */
type Facts = [name: string, place: [north: number, east: number] | null, free: number | null, spaces: number | null]

/**
 * Ids count from 1 within a scenic area: the second lot of 1001 is `100100002` with `outNum`
 * `P10012`. Reordering the lots gives them other ids.
 */
const lotsOf = (scenicId: string, ...lots: Facts[]): ScenicCarPark[] =>
  lots.map(([name, place, freeSpaceCount, spaceCount], index) => {
    // The `!` only quiets the compiler: an unknown id throws at `area.name` during import.
    const area = findScenicArea(scenicId)!
    // A `null` place passes through `&&`, so both coordinates are `null` rather than those of the
    // scenic area.
    return {
      id: `${scenicId}0000${index + 1}`,
      scenicId,
      areaId: `PA${scenicId}`,
      areaName: area.name,
      outNum: `P${scenicId}${index + 1}`,
      name: `${area.name}${name}`,
      address: `${area.marlixScenicInfo.address}旁`,
      latitude: place && area.latitude + place[0],
      longitude: place && area.longitude + place[1],
      freeSpaceCount,
      spaceCount,
      pricingRules: RULES,
    }
  })

/** Car parks with many, few and no free spaces, one that doesn't count them, and one without a position. */
export const carParks = fixed([
  ...lotsOf(
    '1001',
    ['游客中心停车场', [0.004, 0.003], 326, 800],
    ['北门停车场', [0.021, -0.008], 4, 120],
    ['索道停车场', [-0.012, 0.016], 0, 60],
  ),
  ...lotsOf('1003', ['东门停车场', [0.003, 0.006], 58, 200], ['临时停车场', null, 0, 0]),
  ...lotsOf('1008', ['南门停车场', [-0.003, 0.001], 12, 150], ['河滨停车场', [0.002, -0.004], 0, 0]),
])
