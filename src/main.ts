import { createApp } from 'vue'
import { createPinia } from 'pinia'
import App from '@/App.vue'
import { launch } from '@/appLife'
import { installGlobals } from '@/globals'
import * as nav from '@/kit/nav'
import { isApp } from '@/kit/system'
import { nextTurn } from '@/kit/turns'
import { homeRoute, pages } from '@/pages'
import Home from '@/pages/home/main.vue'

function start() {
  nav.start({
    home: homeRoute,
    pages,
    load: async (route) => (route === homeRoute ? { default: Home } : (await import('@/pageFiles')).loadPage(route)),
  })

  // A slow phone takes its time for the code alone: then it paints what the page itself has shown so far.
  void nextTurn().then(() => {
    const app = createApp(App).use(createPinia())
    installGlobals(app)
    app.mount('#app')
    launch()
  })
  if (isApp()) void import('@/kit/phoneShell').then(({ joinPhone }) => joinPhone())
}

// Where what `polyfills.ts` adds has been lost, much would fail: the first paint says so, and tries again.
if ('at' in Array.prototype) start()

// The journeys steer the page stack directly.
if (import.meta.env.MODE === 'test') Object.assign(window, { nav })
