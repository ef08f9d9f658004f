import { watch } from 'vue'
import { useDialog } from '@/kit/page'

/**
 * Visitors mustn't pay for another day or time without noticing: if one that they have chosen is no longer available,
 * replaces it in the `selection` with the one in `given`, and says so on the form's own page. `names` are the texts for
 * visitors.
 *
 * Returns a function to call before an order. It confirms what the form has suggested as the visitor's own choice, and
 * returns false if `recheck` shows that some of it is over since: the visitor is then told so.
 */
export function useGoneChoices<Field extends string>(
  selection: Record<NoInfer<Field>, string>,
  given: () => Record<Field, string> | undefined,
  names: Record<Field, string>,
  recheck: () => void,
): () => boolean {
  const tell = useDialog()
  watch(given, (now) => {
    if (!now) return
    const gone = (Object.keys(names) as Field[]).filter((one) => selection[one] && selection[one] !== now[one])
    if (!gone.length) return
    for (const one of gone) selection[one] = now[one]
    const labels = [...new Set(gone.map((one) => names[one]))].join('、')
    const content = `您选的${labels}已不可预订，请重新确认选择后再下单`
    void tell({ title: '提示', content, showCancel: false })
  })

  return () => {
    const before = given()
    if (!before) return false
    Object.assign(selection, before)
    recheck()
    return JSON.stringify(given()) === JSON.stringify(before)
  }
}
