import type { VendorReview } from '@/components/vendorReviews/api'
import { picture } from '../server'
import { day } from '../world'

/** Generates many reviews from a few opinions. */

export interface Opinion {
  text: string
  score: number
  /** The number of pictures in the review. */
  pictures?: number
  reply?: string
  /** The guest's later addition, and the merchant's reply to it. */
  later?: { text?: string; pictures?: number; reply?: string; hidden?: true }
}

const guests = [
  '林**',
  '周周',
  '山间来客',
  '小米粥',
  '陈先生',
  '阿布',
  '晚风',
  '木子李',
  '一只鹿',
  '旅行中的猫',
  '老吴',
  'Echo',
]

interface Subject {
  /** Another seed begins with another guest, and with another opinion. */
  seed: number
  count: number
  pictures: readonly string[]
  /** The number of days between two reviews. */
  everyDays?: number
}

/** Uses every fifth opinion in turn, so their number mustn't be a multiple of five. */
export function writeReviews(opinions: readonly Opinion[], { seed, count, pictures, everyDays = 3 }: Subject) {
  return Array.from({ length: count }, (_, index): VendorReview => {
    const turn = index + seed
    const opinion = opinions[(index * 5 + seed) % opinions.length]!
    const { later } = opinion
    // The vendor joins the URLs by ";" in some records, and by "," in others.
    const join = (some = 0) => pictures.slice(0, some).join(turn % 2 ? ';' : ',')
    return {
      headImgUrl: turn % 5 ? picture(`avatar/review-${turn % 40}.png`) : '',
      guestName: guests[turn % guests.length],
      commentScore: opinion.score,
      commentDatetime: `${day(-2 - Math.floor(index * everyDays))} ${10 + (turn % 10)}:${10 + (turn % 49)}:08`,
      commentContent: opinion.text || '此用户没有填写评价。',
      commentPictures: join(opinion.pictures),
      commentReply: opinion.reply ?? '',
      ...(later && {
        additionalIsPublic: later.hidden ? 'F' : 'T',
        additionalContent: later.text,
        additionalPictures: join(later.pictures),
        additionalReply: later.reply,
      }),
    }
  })
}
