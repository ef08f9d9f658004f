/**
 * Features that the app and its packages use, and that browsers back to Chrome 88 and Safari 15 lack. Only those
 * browsers load this file, before the app: see `build/polyfills.ts`. The `lib` in `tsconfig.app.json` lists what the
 * app's own code may use of it, so that the type check reports anything newer.
 */
import 'core-js/modules/es.array.at'
import 'core-js/modules/es.typed-array.at'
import 'core-js/modules/es.object.has-own'
// For the editor of travel notes.
import 'core-js/modules/es.array.find-last'

const styles = `
  /* A form that is being sent and a video that isn't in front ignore taps. */
  [inert] { pointer-events: none }
  /* Rows and columns inside a button are as wide or high as it is, as in any other element. */
  :where(button) { align-items: normal }
`
document.head.append(Object.assign(document.createElement('style'), { textContent: styles }))
