import { createApp, h, nextTick } from 'vue'
import { expect, it } from 'vitest'
import type { Widget } from './records'
import RenderWidgetList from './RenderWidgetList.vue'

const text = (words: string): Widget => ({ id: words, componentName: 'TextWidget', props: { text: words } })

const tabs = (id: string, more: Partial<Widget>): Widget =>
  ({
    id,
    componentName: 'ContainerTabsWidget',
    props: {
      tab: {
        list: [
          { id: 1, name: '门票' },
          { id: 2, name: '酒店' },
        ],
      },
    },
    children: ['1', '2'].map((tabId) => ({
      id: `${id}-${tabId}`,
      componentName: 'ItemInTabsWidget',
      props: { tabId },
      children: [text(`${id}的第${tabId}页`)],
    })),
    ...more,
  }) as Widget

async function draw(widgetList: Widget[]) {
  const room = document.body.appendChild(document.createElement('div'))
  createApp({ render: () => h(RenderWidgetList, { widgetList }) }).mount(room)
  await nextTick()
  return room
}

const shown = (room: HTMLElement) =>
  [...room.querySelectorAll<HTMLElement>('p')]
    .filter((line) => !line.closest('[style*="display: none"]'))
    .map((line) => line.textContent)

it('shows the panel that the record names, else the first, and switches each set of tabs on its own', async () => {
  const room = await draw([tabs('甲', { TabActiveId: '2' }), tabs('乙', {}), tabs('丙', { TabActiveId: '' })])
  expect(shown(room)).toEqual(['甲的第2页', '乙的第1页', '丙的第1页'])
  const marked = [...room.querySelectorAll('[role=tab][aria-selected=true]')].map((tab) => tab.textContent)
  expect(marked).toEqual(['酒店', '门票', '门票'])

  room.querySelectorAll<HTMLElement>('[role=tab]')[0]!.click()
  await nextTick()
  expect(shown(room)).toEqual(['甲的第1页', '乙的第1页', '丙的第1页'])
})

it('leaves out unknown widgets, and the children of widgets that aren’t containers', async () => {
  const unknown = { ...text('新部件'), componentName: 'FutureWidget', children: [text('里面')] } as unknown as Widget
  const room = await draw([
    unknown,
    { ...text('外面'), children: [text('看不见')] } as Widget,
    { id: 'row', componentName: 'ContainerRowWidget', props: null, children: [text('卡片里')] },
  ])
  expect(shown(room)).toEqual(['外面', '卡片里'])
})
