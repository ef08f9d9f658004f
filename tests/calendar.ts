import type { Locator } from '@playwright/test'

const inDays = (count: number) => new Date(Date.now() + (count * 24 + 8) * 3600_000)

/** Taps the day that is `ahead` days from today. The calendar starts in the current month. */
export async function tapDay(calendar: Locator, ahead: number) {
  const day = inDays(ahead)
  if (day.getUTCMonth() !== inDays(0).getUTCMonth()) await calendar.locator('.van-icon-arrow').tap()
  await calendar
    .locator('.van-calendar__day')
    .nth(day.getUTCDate() - 1)
    .tap()
}
