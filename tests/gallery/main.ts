import { createApp } from 'vue'
import { createPinia } from 'pinia'
import App from '@/App.vue'
import { installGlobals } from '@/globals'
import * as nav from '@/kit/nav'
import type { PageFile, PageWindow } from '@/kit/nav'
import { pages } from '@/pages'
import '@/style.css'

/**
 * The app with one more page for each file in `sections/`, which shows a shared component in its states. All other
 * pages exist, too, so that links and tab bars work as in the app.
 */
const sections = import.meta.glob<PageFile>('./sections/*.vue')

/** Sections that need other settings than a title bar with their name. */
const windows: Record<string, PageWindow> = {
  'Navbar over a picture': { ownBar: true },
}

const routes: Record<string, PageWindow> = {}
const files: Record<string, () => Promise<PageFile>> = { '/gallery': () => import('./Contents.vue') }
for (const [file, load] of Object.entries(sections)) {
  const name = file.slice('./sections/'.length, -'.vue'.length)
  const route = `/gallery/${name.replace(/ /g, '-')}`
  routes[route] = { title: name, ...windows[name] }
  files[route] = load
}

nav.start({
  home: '/gallery',
  pages: { '/gallery': { title: 'Components', tab: true }, ...routes, ...pages },
  load: async (route) => files[route]?.() ?? (await import('@/pageFiles')).loadPage(route),
})

const app = createApp(App).use(createPinia())
installGlobals(app)
app.mount('#app')
Object.assign(window, { nav })
