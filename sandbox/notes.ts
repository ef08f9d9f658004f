import type { AuthorProfile, AuthorStatistics, ContentNote, FollowEntry } from '@/pages/ugcPKG/api'
import { marks } from './collection'
import { fansElsewhere, follows } from './notes/follows'
import { earned, isPublished, notes, shown, type StoredNote } from './notes/records'
import { app, page, refuse, visitors, type PageQuery, type Visitor } from './server'
import { findScenicArea, moment } from './world'

/** Travel notes: reading them, and following their authors. */

interface Listed<T> {
  records: T[]
  total: number
}

const list = (found: StoredNote[], query: PageQuery, guest: Visitor | undefined): Listed<ContentNote> => {
  const { records, total } = page(found, query)
  return { records: records.map((note) => shown(note, guest)), total }
}

/** The notes that the visitor has liked or collected, the latest first. Those that no longer exist are left out. */
const marked = (kind: 'like' | 'collect') =>
  app.post<Listed<ContentNote>, PageQuery>(
    `/ugc/ugcVideoAndStrategy/${kind === 'like' ? 'myLiked' : 'myCollection'}`,
    ({ params, visitor }) => {
      const found = marks.value
        .filter((mark) => mark.kind === kind && mark.visitorId === visitor.id)
        .flatMap((mark) => notes.value.find(({ id, dataType }) => id === mark.sourceId && dataType === mark.type) ?? [])
        .filter(isPublished)
      return list(found.reverse(), params, visitor)
    },
  )

/** Authors can also see their notes that haven't passed the review. */
const detail = (name: string, dataType: ContentNote['dataType']) =>
  app.post<ContentNote, { id: string }>(`/ugc/ugcVideoAndStrategy/${name}`, ({ params, guest }) => {
    const note = notes.value.find((one) => one.id === `${params.id}` && one.dataType === dataType)
    if (!note || !(isPublished(note) || note.author === guest?.id)) return refuse('该游记不存在或已下架')
    return shown(note, guest, true)
  })

const isFollowing = (fan: string | undefined, author: string) =>
  follows.value.some((one) => one.fan === fan && one.author === author)

const people = (kind: 'queryForSubscribePage' | 'queryForFansPage') =>
  app.post<Listed<FollowEntry>, PageQuery & { nickName?: string }>(
    `/ugc/user-subscribe/${kind}`,
    ({ params, visitor }) => {
      const fans = kind === 'queryForFansPage'
      const found = follows.value
        .filter(({ fan, author }) => (fans ? author : fan) === visitor.id)
        .flatMap(({ fan, author, time }): FollowEntry[] => {
          const person = visitors.value.find(({ id }) => id === (fans ? fan : author))
          if (!person?.nick.includes(params.nickName?.trim() ?? '')) return []
          const { id, avatar, nick } = person
          return [{ appUserId: id, avatar, nick, subscribeTime: time, subscribed: isFollowing(visitor.id, id) ? 1 : 0 }]
        })
      return page(found, params)
    },
  )

export default [
  app.post<Listed<ContentNote>, PageQuery & { name?: string; dataType?: number; areaCode?: string; userId?: string }>(
    '/ugc/ugcVideoAndStrategy/ugcIndexPage',
    ({ params, guest }) => {
      const { name = '', dataType, areaCode, userId } = params
      const found = notes.value.filter(
        (note) =>
          isPublished(note) &&
          (!dataType || note.dataType === Number(dataType)) &&
          (!areaCode || findScenicArea(note.scenicId ?? '')?.areaCode === areaCode) &&
          (!userId || note.author === `${userId}`) &&
          (note.name ?? '').includes(name.trim()),
      )
      return list(found, params, guest)
    },
  ),
  app.post<Listed<ContentNote>, PageQuery & { userId: string }>(
    '/ugc/ugcVideoAndStrategy/userUgcPage',
    ({ params, guest }) =>
      list(
        notes.value.filter((note) => isPublished(note) && note.author === `${params.userId}`),
        params,
        guest,
      ),
  ),
  app.post<Listed<ContentNote>, PageQuery>('/ugc/ugcVideoAndStrategy/myUgcPage', ({ params, visitor }) =>
    list(
      notes.value.filter(({ author }) => author === visitor.id),
      params,
      visitor,
    ),
  ),
  marked('like'),
  marked('collect'),
  detail('strategyDetail', 14),
  detail('videoDetail', 15),

  app.post<AuthorProfile, { id: string }>('/ugc/user-subscribe/queryUgcUser', ({ params, guest }) => {
    const person = visitors.value.find(({ id }) => id === `${params.id}`) ?? refuse('该用户已注销')
    const { id, nick, avatar, officialAccount = 0, sex, displaySexLabel = 0, profile } = person
    const subscribe = isFollowing(guest?.id, id) ? 1 : 0
    return { id, nick, avatar, officialAccount, subscribe, sex, displaySexLabel, profile }
  }),
  app.post<AuthorStatistics, { id: string }>('/ugc/user-subscribe/queryUgcUserStatistics', ({ params }) => {
    const id = `${params.id}`
    return {
      subscribeNumber: follows.value.filter(({ fan }) => fan === id).length,
      fansNumber: follows.value.filter(({ author }) => author === id).length + (fansElsewhere[id] ?? 0),
      ...earned(id),
    }
  }),
  app.post<null, { subscribed: 0 | 1; subscribedUserId: string }>(
    '/ugc/user-subscribe/updateSubscribeStatus',
    ({ params, visitor }) => {
      const author = `${params.subscribedUserId}`
      if (author === visitor.id) refuse('不能关注自己')
      if (!visitors.value.some(({ id }) => id === author)) refuse('该用户已注销')
      follows.value = follows.value.filter((one) => one.fan !== visitor.id || one.author !== author)
      if (Number(params.subscribed)) follows.value.unshift({ fan: visitor.id, author, time: moment() })
      return null
    },
  ),
  people('queryForSubscribePage'),
  people('queryForFansPage'),
]
