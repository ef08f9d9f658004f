import { nextTick } from 'vue'

/** Scrolls a strip of tabs until this tab is in its middle. Waits for the next render, as the chosen tab may grow. */
export async function centreTab(tab: EventTarget | null | undefined): Promise<void> {
  await nextTick()
  if (tab instanceof Element) tab.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'center' })
}
