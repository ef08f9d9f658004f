import { refuse } from './refuse'
import { state } from './state'

export interface Visitor {
  id: string
  phone: string
  nickName: string
}

export interface StaffMember {
  id: string
  phone: string
  name: string
}

interface Session {
  kind: 'visitor' | 'staff'
  person: string
  /** When it ends, in milliseconds. */
  end: number
}

const visitors = state<Visitor[]>('visitors', () => [{ id: '1001', phone: '13800000001', nickName: '山野' }])
const staff = state<StaffMember[]>('staff', () => [{ id: '1', phone: '13900000001', name: '周闻溪' }])
const sessions = state<Record<string, Session>>('sessions', () => ({}))

export const visitorByPhone = (phone?: string) =>
  (phone ? visitors.value.find((visitor) => visitor.phone === phone) : visitors.value[0]) ?? refuse('该手机号未注册')
export const staffByPhone = (phone?: string) =>
  (phone ? staff.value.find((member) => member.phone === phone) : staff.value[0]) ?? refuse('该手机号未注册')

const week = 7 * 24 * 3600_000

/** Begins a session and gives its token. */
export function signIn(kind: Session['kind'], person: { id: string }): string {
  const token = crypto.randomUUID()
  sessions.value[token] = { kind, person: person.id, end: Date.now() + week }
  return token
}

/** Ends all sessions now, as if their time had come. */
export function endSessions() {
  for (const session of Object.values(sessions.value)) session.end = 0
}

function whoIs(kind: Session['kind'], request: Request) {
  const session = sessions.value[request.headers.get('Authorization') ?? '']
  if (session?.kind !== kind) return refuse('请先登录', '00002')
  if (session.end < Date.now()) return refuse('登录已过期，请重新登录', '00002')
  return session.person
}

export function visitorOf(request: Request): Visitor {
  const id = whoIs('visitor', request)
  return visitors.value.find((visitor) => visitor.id === id) ?? refuse('账号不存在', '00002')
}

export function staffOf(request: Request): StaffMember {
  const id = whoIs('staff', request)
  return staff.value.find((member) => member.id === id) ?? refuse('账号不存在', '00002')
}
