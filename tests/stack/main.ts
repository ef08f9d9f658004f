import { createApp } from 'vue'
import * as nav from '@/kit/nav'
import PageStack from '@/kit/PageStack.vue'
import '@/style.css'

const files: Record<string, () => Promise<nav.PageFile>> = {
  '/item': () => import('./Item.vue'),
  '/popup': () => import('./Popup.vue'),
  '/broken': () => import('./Broken.vue'),
  '/faulty': () => import('./Faulty.vue'),
}

/** A small app with a few pages, to test the page stack in a real browser. */
nav.start({
  home: '/home',
  pages: {
    '/home': { title: 'Home', tab: true },
    '/mine': { title: 'Mine', tab: true },
    '/item': { title: 'Item', own: 'whose' },
    '/popup': { title: 'Popup' },
    '/broken': { title: 'Broken', ownBar: true },
    '/faulty': { title: 'Faulty' },
    '/pull': { title: 'Pull', refresh: true },
  },
  load: (route) => (files[route] ?? files['/item']!)(),
})
Object.assign(window, { nav })
createApp(PageStack).mount('#app')
