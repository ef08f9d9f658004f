import { px2vw } from '@/utils/filters'
import type { Units } from './records'

/** Converts a length of a widget to CSS, relative to the window's width. */
export const length = (units: Units | null | undefined): string => px2vw(Number(units) || 0)
