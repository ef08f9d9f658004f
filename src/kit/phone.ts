import { isApp } from './system'

/** Opens the phone's dialler with the number; the visitor starts the call there. */
export async function callNumber(number: string): Promise<void> {
  // The address must not contain blanks or brackets, with which people like to write numbers.
  location.href = `tel:${number.replace(/[^\d+*#,;]/g, '')}`
}

/** Opens a web page outside of the app, in the phone's browser or in a window that can't lead the app elsewhere. */
export async function openWebsite(url: string): Promise<void> {
  // It comes with a link, which anybody can write: a script must not run in the app.
  if (!/^https?:\/\//i.test(url)) throw new Error(`${url} is no web address`)
  if (isApp()) {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    if (!(await AppLauncher.openUrl({ url })).completed) throw new Error(`Nothing on this phone opens ${url}`)
    return
  }
  // "noopener" would not tell whether the browser has opened one.
  const opened = window.open(url)
  if (opened) opened.opener = null
  else location.href = url
}

export async function copyText(text: string): Promise<void> {
  if (isApp()) {
    const { Clipboard } = await import('@capacitor/clipboard')
    return Clipboard.write({ string: text })
  }
  // Browsers offer the clipboard only to pages that came over https.
  if (navigator.clipboard) return navigator.clipboard.writeText(text)
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.cssText = 'position:fixed;top:0;opacity:0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('The browser did not let the text be copied')
}

/** A short tick under the finger. */
export async function vibrate(): Promise<void> {
  if (isApp()) {
    const { Haptics } = await import('@capacitor/haptics')
    return Haptics.vibrate({ duration: 15 })
  }
  navigator.vibrate?.(15)
}
