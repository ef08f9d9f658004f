import { app, state, type Visitor } from './server'
import { moment } from './world'

/** A visitor's like or collection, of any kind of content. */
interface Mark {
  kind: 'like' | 'collect'
  visitorId: string
  /** The kind of content, by the app's numbers: 1 travel guides, 4 scenic areas, 7 routes, 13 news and so on. */
  type: number
  sourceId: string
  createTime: string
}

/** The first visitor's earlier collections and likes: travel guides over more than one page, a few of other kinds. */
const markedBefore = (): Mark[] =>
  (
    [
      ['collect', 1, Array.from({ length: 13 }, (_, index) => `${9500 + index}`)],
      ['collect', 7, ['9010', '9020', '9011']],
      ['collect', 13, ['6008', '6005']],
      ['collect', 14, ['8812', '8805']],
      ['collect', 15, ['8902']],
      ['like', 14, ['8801', '8806']],
      ['like', 15, ['8904', '8913', '8903']],
    ] as const
  ).flatMap(([kind, type, ids]) =>
    ids.map((sourceId, index): Mark => ({
      kind,
      visitorId: '1001',
      type,
      sourceId,
      createTime: moment(index - 20, '19:30:00'),
    })),
  )

export const marks = state<Mark[]>('marks', markedBefore)

/** Whether the visitor has liked or collected the content. */
export const isMarked = (kind: Mark['kind'], visitor: Visitor | undefined, type: number, sourceId: string) =>
  marks.value.some((one) => {
    return one.kind === kind && one.visitorId === visitor?.id && one.type === type && one.sourceId === sourceId
  })

/** The number of likes or collections by the sandbox's visitors. Records add it to the number that they begin with. */
export const countMarks = (kind: Mark['kind'], type: number, sourceId: string) =>
  marks.value.filter((one) => one.kind === kind && one.type === type && one.sourceId === sourceId).length

interface MarkQuery {
  type: number | string
  sourceId: number | string
  /** 1 to like or collect, 0 to undo that. */
  status: 0 | 1
}

const mark = (kind: Mark['kind']) =>
  app.post<null, MarkQuery>(`/collection/${kind}`, ({ params, visitor }) => {
    const one = { kind, visitorId: visitor.id, type: Number(params.type), sourceId: `${params.sourceId}` }
    marks.value = marks.value.filter(
      (other) => !Object.entries(one).every(([key, value]) => other[key as keyof Mark] === value),
    )
    if (Number(params.status)) marks.value.push({ ...one, createTime: moment() })
    return null
  })

export default [
  mark('like'),
  mark('collect'),
  app.post<{ currentUserCollection: boolean; currentUserLike: boolean }, { sourceId: string }>(
    '/collection/queryCollectionLikeBySourceId',
    ({ params, guest }) => {
      const mine = marks.value.filter((one) => one.visitorId === guest?.id && one.sourceId === `${params.sourceId}`)
      return {
        currentUserCollection: mine.some(({ kind }) => kind === 'collect'),
        currentUserLike: mine.some(({ kind }) => kind === 'like'),
      }
    },
  ),
  app.post<{ thumbsUpNum: number; liked: boolean }, { type: number; sourceId: string }>(
    '/collection/getUserLike',
    ({ params, guest }) => ({
      thumbsUpNum: countMarks('like', Number(params.type), `${params.sourceId}`),
      liked: isMarked('like', guest, Number(params.type), `${params.sourceId}`),
    }),
  ),
]
