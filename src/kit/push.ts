import { settings } from '@/settings'
import { isApp } from './system'

/** Notifications from the operator. In a browser, and in an app built without a push service, none arrive. */
const hasPush = () => isApp() && settings.PUSH

export interface Message {
  title: string
  content: string
  /** What the operator sent along: a record, or its JSON text. */
  payload?: unknown
}

/** The notification that this app shows itself: always the same one, so that a new one takes the old one's place. */
const OWN_ID = 1

/** The phone's address at the push service; nothing without one, or when the visitor wants no notifications. */
export async function getPushClientId(): Promise<string | undefined> {
  if (!hasPush()) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  if ((await PushNotifications.requestPermissions()).receive !== 'granted') return
  const listening: Promise<{ remove(): Promise<void> }>[] = []
  try {
    return await new Promise((resolve, reject) => {
      listening.push(
        PushNotifications.addListener('registration', ({ value }) => resolve(value)),
        PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error))),
      )
      PushNotifications.register().catch(reject)
    })
  } finally {
    for (const listener of await Promise.all(listening)) void listener.remove()
  }
}

/** A notification was tapped, also the one that started the app. */
export function onNotificationTap(run: (payload: unknown) => void): void {
  if (!hasPush()) return
  void import('@capacitor/push-notifications').then(({ PushNotifications }) =>
    PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
      run(readPayload(notification.data)),
    ),
  )
  void import('@capacitor/local-notifications').then(({ LocalNotifications }) =>
    LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
      run(notification.extra?.payload),
    ),
  )
}

/** A message arrived while the app is in front; the phone itself shows nothing then. */
export function onMessage(run: (message: Message) => void): void {
  if (!hasPush()) return
  void import('@capacitor/push-notifications').then(({ PushNotifications }) =>
    PushNotifications.addListener('pushNotificationReceived', ({ title = '', body = '', data }) =>
      run({ title, content: body, payload: readPayload(data) }),
    ),
  )
}

/** Shows a notification of the app's own, in place of its last one. */
export async function notify({ title, content, payload }: Message): Promise<void> {
  if (!isApp()) return
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  await LocalNotifications.schedule({ notifications: [{ id: OWN_ID, title, body: content, extra: { payload } }] })
}

/** The push services put fields of their own beside the operator's. */
export function readPayload(data: Record<string, unknown> | undefined): unknown {
  if (data?.payload !== undefined) return data.payload
  const own = Object.entries(data ?? {}).filter(([key]) => !/^(google\.|gcm\.|aps$|from$|collapse_key$)/.test(key))
  return own.length ? Object.fromEntries(own) : undefined
}
