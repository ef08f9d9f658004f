import { px2vw } from '@/utils/filters'
import type { Units } from './records'

/** A length of a builder record as one of this window. */
export const length = (units: Units | null | undefined): string => px2vw(Number(units) || 0)
