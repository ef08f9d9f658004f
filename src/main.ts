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

  // The code alone keeps a slow phone busy. This lets it paint what `index.html` has shown so far.
  void nextTurn().then(() => {
    const app = createApp(App).use(createPinia())
    installGlobals(app)
    app.mount('#app')
    launch()
  })
  if (isApp()) void import('@/kit/phoneShell').then(({ joinPhone }) => joinPhone())
}

// Without `polyfills.ts` much would fail on older browsers. If it can't be loaded, the first paint says so and retries.
if ('at' in Array.prototype) start()

// The journeys steer the page stack directly.
if (import.meta.env.MODE === 'test') Object.assign(window, { nav })
