import { settings } from '@/settings'
import { isApp } from './system'

/** Whether the operator can send notifications. Browsers, and apps built without a push service, receive none. */
const hasPush = () => isApp() && settings.PUSH

export interface Message {
  title: string
  content: string
  /** Data that the operator has attached: a record, or its JSON. */
  payload?: unknown
}

/** The ID of the notifications that the app itself shows. All have the same, so that a new one replaces the old one. */
const OWN_ID = 1

/** Returns the phone's ID at the push service. `undefined` if there is none, or the visitor wants no notifications. */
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

/** Runs when a notification is tapped, including the one that started the app. */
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

/** Runs when a message arrives while the app is in front. The phone itself shows nothing then. */
export function onMessage(run: (message: Message) => void): void {
  if (!hasPush()) return
  void import('@capacitor/push-notifications').then(({ PushNotifications }) =>
    PushNotifications.addListener('pushNotificationReceived', ({ title = '', body = '', data }) =>
      run({ title, content: body, payload: readPayload(data) }),
    ),
  )
}

/** Shows a notification from the app itself, in place of its last one. */
export async function notify({ title, content, payload }: Message): Promise<void> {
  if (!isApp()) return
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  await LocalNotifications.schedule({ notifications: [{ id: OWN_ID, title, body: content, extra: { payload } }] })
}

/** Returns the operator's data without the fields that push services add to it. */
export function readPayload(data: Record<string, unknown> | undefined): unknown {
  if (data?.payload !== undefined) return data.payload
  const own = Object.entries(data ?? {}).filter(([key]) => !/^(google\.|gcm\.|aps$|from$|collapse_key$)/.test(key))
  return own.length ? Object.fromEntries(own) : undefined
}
