import { textOf } from '@/utils/oddAnswers'

/** What a carrier's message about a parcel comes down to. */
export const headlineOf = (status?: string | null): string =>
  ['已签收', '已收件'].find((word) => textOf(status).includes(word)) ?? '派件中'
