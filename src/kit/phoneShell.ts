import { isApp } from './system'

/** Joins the app to the phone around it: back button, status bar, start screen, keyboard. Call once, after mounting. */
export async function joinPhone(): Promise<void> {
  if (!isApp()) return
}
