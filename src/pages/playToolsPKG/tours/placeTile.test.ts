import { createPinia } from 'pinia'
import { createApp, h } from 'vue'
import { expect, it } from 'vitest'
import PlaceTile from './components/PlaceTile.vue'
import type { KindKey } from './kinds'

it.each<[KindKey, string | null, string, string]>([
  ['hotel', '霁城区', '霁川市霁城区染坊巷7号', '霁城区'],
  ['hotel', null, '霁川市霁城区染坊巷7号', '霁川市霁城区染坊巷7号'],
  ['country', '霁城区', '染坊坝村口', '霁城区染坊坝村口'],
])('names the area of a place only once: %s, %s', (kind, areaName, address, where) => {
  const root = document.createElement('div')
  const place = { id: '1', name: '某处', areaName, address }
  createApp(() => h(PlaceTile, { kind, place }))
    .use(createPinia())
    .mount(root)
  expect(root.querySelector('.where')?.textContent).toBe(where)
})
