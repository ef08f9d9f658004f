import { isApp } from './system'

/** Opens the phone's dialler with the number; the visitor starts the call there. */
export async function callNumber(number: string): Promise<void> {
  // A URL must not contain the spaces and brackets that people like to put into phone numbers.
  location.href = `tel:${number.replace(/[^\d+*#,;]/g, '')}`
}

/** Opens a web page outside the app: in the phone's browser, or in a window that can't navigate the app away. */
export async function openWebsite(url: string): Promise<void> {
  // The URL comes from a link, which anyone can write: it must not run a script in the app.
  if (!/^https?:\/\//i.test(url)) throw new Error(`${url} is no web address`)
  if (isApp()) {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    if (!(await AppLauncher.openUrl({ url })).completed) throw new Error(`Nothing on this phone opens ${url}`)
    return
  }
  // With "noopener", `window.open` wouldn't say whether the browser has opened a window.
  const opened = window.open(url)
  if (opened) opened.opener = null
  else location.href = url
}

export async function copyText(text: string): Promise<void> {
  if (isApp()) {
    const { Clipboard } = await import('@capacitor/clipboard')
    return Clipboard.write({ string: text })
  }
  // Browsers offer the clipboard only to pages that were loaded over HTTPS.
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

/** Vibrates for a moment, like a tick under the finger. */
export async function vibrate(): Promise<void> {
  if (isApp()) {
    const { Haptics } = await import('@capacitor/haptics')
    return Haptics.vibrate({ duration: 15 })
  }
  navigator.vibrate?.(15)
}
