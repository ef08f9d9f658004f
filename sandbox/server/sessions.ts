import type { UserInfo } from '@/store/types'
import * as world from '../world/people'
import type { StaffMember, Visitor } from '../world/people'
import { refuse } from './refuse'
import { state } from './state'

export type { StaffMember, Visitor }

interface Session {
  kind: 'visitor' | 'staff'
  person: string
  /** When it expires, in ms. */
  end: number
}

/** All accounts. New visitors are added here, and changed profiles are saved here. */
export const visitors = state('visitors', world.visitors)
export const staff = state('staff', world.staff)
const sessions = state<Record<string, Session>>('sessions', () => ({}))

const week = 7 * 24 * 3600_000

/** Begins a session and returns its token. */
export function signIn(kind: Session['kind'], person: { id: string }): string {
  const token = crypto.randomUUID()
  sessions.value[token] = { kind, person: person.id, end: Date.now() + week }
  return token
}

/** Ends all sessions now, as if they had expired. */
export function endSessions() {
  for (const session of Object.values(sessions.value)) session.end = 0
}

/** The record that every way of signing in returns. */
export function userRecord(visitor: Visitor, token: string): UserInfo {
  const { id, nick, avatar, phone, openId, mchUserId, status, member } = visitor
  const { sex, displaySexLabel, birthday, profile } = visitor
  const about = { sex, displaySexLabel, birthday, profile }
  const vendor = member && { mxMemberId: member.memberId, mxMemberToken: member.memberToken }
  const mxResult = member ? JSON.stringify({ result: 1, retVal: member }) : ''
  return { token, id, nick, avatar, phone, openId, mchUserId, status, ...about, ...vendor, mxResult } as UserInfo
}

function findOwner(kind: Session['kind'], request: Request) {
  const session = sessions.value[request.headers.get('Authorization') ?? '']
  if (session?.kind !== kind) return refuse('请先登录', '00002')
  if (session.end < Date.now()) return refuse('登录已过期，请重新登录', '00002')
  return session.person
}

export function visitorOf(request: Request): Visitor {
  const id = findOwner('visitor', request)
  return visitors.value.find((visitor) => visitor.id === id) ?? refuse('账号不存在', '00002')
}

export function staffOf(request: Request): StaffMember {
  const id = findOwner('staff', request)
  return staff.value.find((member) => member.id === id) ?? refuse('账号不存在', '00002')
}
