/**
 * What the app and its packages use, and browsers back to Chrome 88 and Safari 15 don't have. Only these load this file, and
 * they do it before the app: see `build/polyfills.ts`. What the app's own code may use of it stands in the `lib` of
 * `tsconfig.app.json`, so that the type check tells of anything newer.
 */
import 'core-js/modules/es.array.at'
import 'core-js/modules/es.typed-array.at'
import 'core-js/modules/es.object.has-own'
// The editor of travel notes.
import 'core-js/modules/es.array.find-last'

const styles = `
  /* Forms that are being sent, and videos that aren't in front, take no taps. */
  [inert] { pointer-events: none }
  /* Rows and columns inside a button are as wide or high as it is, as in any other element. */
  :where(button) { align-items: normal }
`
document.head.append(Object.assign(document.createElement('style'), { textContent: styles }))
