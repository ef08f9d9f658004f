import type { ContentNote } from '@/pages/ugcPKG/api'
import type { Choice } from '@/pages/ugcPKG/create/api'
import { labels, notes, stored } from './notes/records'
import { app, page, refuse, web, type PageQuery } from './server'
import { findScenicArea } from './world'

/** Travel notes: publishing them, and the operator's review. */

/** How long a review takes. */
const REVIEW_MS = 60_000

type Kind = 'Strategy' | 'Video'

/** Checks a note before it is accepted. */
function checked(kind: Kind, note: Partial<ContentNote>): Partial<ContentNote> {
  const { name, content, scenicId, labelId, imgList, coverImg, imgUrl, videoUrl } = note
  if (!name || !content) return refuse('标题和内容不能为空')
  if (name.length > 30) refuse('标题不能超过30个字')
  const scenic = findScenicArea(`${scenicId}`) ?? refuse('请选择游记景区')
  const label = labels.find(({ id }) => id === `${labelId}`)
  if (labelId && !label) refuse('该分类已停用，请重新选择')
  if (kind === 'Video' ? !imgUrl || !videoUrl : !coverImg || !imgList?.length) refuse('请上传图片或视频')
  return {
    name,
    content,
    scenicId: scenic.id,
    scenicName: scenic.name,
    labelId: label?.id,
    labelName: label?.name,
    ...(kind === 'Video' ? { coverImg: imgUrl, indexImg: imgUrl, imgUrl, videoUrl } : { coverImg, imgList }),
  }
}

function awaitReview(note: ContentNote): void {
  Object.assign(note, { auditStatus: 0, reason: null })
  setTimeout(() => note.auditStatus === 0 && Object.assign(note, { auditStatus: 1 }), REVIEW_MS).unref()
}

const create = (kind: Kind) =>
  app.post<null, Partial<ContentNote>>(`/ugc/ugcVideoAndStrategy/create${kind}`, ({ params, visitor }) => {
    const facts = checked(kind, params)
    const row = [facts.name!, Number(facts.scenicId)] as const
    const note = stored(`${Date.now()}`, visitor.id, row, { ...facts, dataType: kind === 'Video' ? 15 : 14 })
    awaitReview(note)
    notes.value.unshift(note)
    return null
  })

const update = (kind: Kind) =>
  app.post<null, Partial<ContentNote>>(`/ugc/ugcVideoAndStrategy/update${kind}`, ({ params, visitor }) => {
    const note = notes.value.find(({ id, author }) => id === `${params.id}` && author === visitor.id)
    if (!note) return refuse('该游记不存在')
    if (note.auditStatus === 0) refuse('该游记正在审核，暂时不能修改')
    Object.assign(note, checked(kind, params))
    awaitReview(note)
    return null
  })

export default [
  app.post<{ records: Choice[]; total: number }, PageQuery>('/ugc/label/queryForPage', ({ params }) =>
    page(labels, { ...params, pageSize: params.pageSize ?? labels.length }),
  ),
  create('Strategy'),
  create('Video'),
  update('Strategy'),
  update('Video'),

  /** For tests: reviews the newest note at once. */
  web.post<null, Pick<ContentNote, 'auditStatus' | 'reason'>>('sandbox/note', ({ params }) => {
    Object.assign(notes.value[0]!, params)
    return null
  }),
]
