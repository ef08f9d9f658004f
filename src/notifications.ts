import { report } from '@/kit/errors'
import { open, switchTab } from '@/kit/nav'
import { getPushClientId, notify, onMessage, onNotificationTap } from '@/kit/push'
import type { Message } from '@/kit/push'
import type { Query } from '@/kit/query'
import { homeRoute } from '@/pages'
import { routeDrop } from '@/utils/links/routeDrop'

/** The operator's notifications: what they open, and how they are shown while the app is in front. */

export function listenToPush(): void {
  onNotificationTap(openNotification)
  onMessage((message) => void showMessage(message))
  getPushClientId().then((id) => id && console.info('Push client', id), report)
}

type Payload = Record<string, unknown>

/** The payload of a notification, which is a record or its JSON string. `undefined` if it is neither. */
function readPayload(payload: unknown): Payload | undefined {
  if (typeof payload === 'string') {
    try {
      payload = JSON.parse(payload)
    } catch {
      return undefined
    }
  }
  return Object.prototype.toString.call(payload) === '[object Object]' ? (payload as Payload) : undefined
}

export function openNotification(payload: unknown): void {
  const { type, ...rest } = readPayload(payload) ?? {}
  if (type === 'routeDrop' && rest.sourceId) {
    void routeDrop(String(rest.sourceType ?? ''), `id=${encodeURIComponent(String(rest.sourceId))}`)
  } else if (type === 'page' && rest.path) {
    void open(String(rest.path), rest as Query)
  } else if (type === 'startPage') {
    void switchTab(homeRoute)
  }
}

/** Shows a message as a notification. The phone doesn't do so itself while the app is open. */
export async function showMessage({ title, content, payload }: Message): Promise<void> {
  const record = payload ? readPayload(payload) : {}
  if (!title || !content || !record || record.loca === true) return
  await notify({ title, content, payload: { ...record, loca: true } })
}
