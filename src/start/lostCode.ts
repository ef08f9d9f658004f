/**
 * The build writes this into the head of `index.html`. Where the network has lost the app's own code, the first paint
 * would look alive and do nothing: this says so, and loads anew once the code can be fetched. A reload before that would
 * end on the browser's own page.
 */

const PAUSE_MS = 3000

function tell(code: string): void {
  const find = (id: string) => document.getElementById(id)!
  find('start').className = ''
  find('lost').hidden = false
  const button = find('retry') as HTMLButtonElement

  async function retry(isAsked: boolean): Promise<void> {
    const answer = await fetch(code).catch(() => undefined)
    // After a release the old code is gone for good. Only a reload finds the new one.
    if (answer?.ok || (answer && isAsked)) location.reload()
  }

  button.onclick = async () => {
    button.disabled = true
    await retry(true)
    button.disabled = false
  }
  const wait = () => setTimeout(() => void retry(false).then(wait), PAUSE_MS)
  wait()
}

addEventListener(
  'error',
  ({ target }) => {
    if (!(target instanceof HTMLScriptElement)) return
    if (document.readyState !== 'loading') tell(target.src)
    else document.addEventListener('DOMContentLoaded', () => tell(target.src))
  },
  true,
)
