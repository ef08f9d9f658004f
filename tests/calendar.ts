import type { Locator } from '@playwright/test'

const inDays = (count: number) => new Date(Date.now() + (count * 24 + 8) * 3600_000)

/** Taps the day that lies so many days ahead. The calendar shows the present month: its leaf is turned where need be. */
export async function tapDay(calendar: Locator, ahead: number) {
  const day = inDays(ahead)
  if (day.getUTCMonth() !== inDays(0).getUTCMonth()) await calendar.locator('.van-icon-arrow').tap()
  await calendar
    .locator('.van-calendar__day')
    .nth(day.getUTCDate() - 1)
    .tap()
}
