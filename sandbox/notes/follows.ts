import { state } from '../server'
import { moment } from '../world'

/** A visitor who follows another one. The list has the newest first. */
export interface Follow {
  fan: string
  author: string
  time: string
}

const before: [fan: number, ...authors: number[]][] = [
  [1001, 1012, 1005, 1003, 1009],
  [1002, 1001, 1011],
  [1003, 1001, 1012],
  [1004, 1010, 1011],
  [1005, 1001, 1009, 1012],
  [1006, 1001, 1003, 1011],
  [1008, 1001, 1007],
  [1010, 1001, 1004],
]

export const follows = state<Follow[]>('follows', () =>
  before
    .flatMap(([fan, ...authors]) =>
      authors.map((author, index) => ({
        fan: `${fan}`,
        author: `${author}`,
        time: moment(-1 - 3 * index - (fan % 10), '20:16:00'),
      })),
    )
    .sort((one, other) => other.time.localeCompare(one.time)),
)

/** The number of followers of official accounts besides the visitors here. */
export const fansElsewhere: Record<string, number> = { 1011: 128_640, 1012: 9_998 }
