/**
 * Formats a position in a video, given in seconds: "01:05", or "01:02:05" from an hour on. The minimum is one second.
 */
export function timeText(seconds: number | undefined): string {
  const whole = Math.floor(Math.max(1, seconds || 1))
  const parts = [Math.floor((whole % 3600) / 60), whole % 60]
  if (whole >= 3600) parts.unshift(Math.floor(whole / 3600))
  return parts.map((part) => `${part}`.padStart(2, '0')).join(':')
}
