import { isApp } from './system'

/** Notifications from the operator. In a browser none arrive. */

export interface Message {
  title: string
  content: string
  /** What the operator sent along: a record, or its JSON text. */
  payload?: unknown
}

/** The address of this phone at the push service, if it has one. */
export async function getPushClientId(): Promise<string | undefined> {
  return undefined
}

/** A notification was tapped, also the one that started the app. Returns what ends the listening. */
export function onNotificationTap(run: (payload: unknown) => void): () => void {
  void run
  return () => {}
}

/** A message arrived while the app is open; the phone itself shows nothing then. */
export function onMessage(run: (message: Message) => void): () => void {
  void run
  return () => {}
}

/** Shows a notification of the app's own, in place of its last one. */
export async function notify(message: Message): Promise<void> {
  void message
  if (!isApp()) return
}
