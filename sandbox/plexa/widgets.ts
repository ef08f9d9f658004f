import type { ContentLink, Units, Widget, WidgetName, WidgetProps } from '@/components/plexa/records'

/** Builds widgets as the operator's editor does. */
let count = 0

export function widget<Name extends WidgetName>(
  componentName: Name,
  props: WidgetProps[Name],
  ...children: Widget[]
): Widget {
  return { id: `w${++count}`, componentName, props, ...(children.length && { children }) } as Widget
}

export const gap = (height: Units) => widget('SegmentationWidget', { height })

export const text = (
  words: string,
  size: number,
  color: string,
  bold = false,
  location: 'left' | 'center' = 'center',
) => widget('TextWidget', { text: words, size, color, bold, location, lineHieght: Math.round(size * 1.6) })

/** A heading with room above and below it. */
export const heading = (words: string, color: string) => [gap(24), text(words, 19, color, true), gap(10)]

export const tabs = (panels: Record<string, Widget[]>) => {
  const list = Object.keys(panels).map((name, index) => ({ id: `${index + 1}`, name }))
  return widget(
    'ContainerTabsWidget',
    { tab: { list } },
    ...list.map(({ id, name }) => widget('ItemInTabsWidget', { tabId: id }, ...(panels[name] ?? []))),
  )
}

export const scenic = (sourceId: string): ContentLink => ({ type: 'scenic', sourceId })
