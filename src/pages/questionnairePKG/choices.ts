import { watch } from 'vue'
import { getPages } from '@/kit/nav'
import { useClose, usePage } from '@/kit/page'
import type { Choice } from './answers'

/**
 * How the pages for choosing an organisation or a travel agency pass on the choice: they write it to the query of the
 * questionnaire's page, which survives a reload.
 */
type ChoiceKey = 'guildVal' | 'travelVal'

/** For the page on which something is chosen: passes on the choice and closes the page. */
export function useHandOver(key: ChoiceKey): (choice: Choice) => Promise<void> {
  const below = getPages().at(-2)
  const close = useClose()
  return async (choice) => {
    if (below) below.options[key] = JSON.stringify(choice)
    await close()
  }
}

/** For the questionnaire's page: calls `onChoice` with the choice, even while the page is covered. */
export function useChosen(key: ChoiceKey, onChoice: (choice: Choice) => void): void {
  const { options } = usePage()
  watch(
    () => options[key],
    (text) => {
      if (!text) return
      delete options[key]
      const choice = readChoice(text)
      if (choice) onChoice(choice)
    },
    { immediate: true },
  )
}

function readChoice(text: string): Choice | undefined {
  try {
    const { id, name } = JSON.parse(text) as Partial<Choice>
    return id && name ? { id, name } : undefined
  } catch {
    // Someone has edited the URL by hand.
    return undefined
  }
}
