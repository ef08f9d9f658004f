import type { ObjectDirective } from 'vue'

let observer: IntersectionObserver | undefined

/**
 * `v-pause-offscreen` for what turns or runs for long: it stands still while it is out of sight, or browsers would go through the
 * whole page for it in each frame of scrolling.
 */
export const vPauseOffscreen: ObjectDirective<Element> = {
  mounted(element) {
    observer ??= new IntersectionObserver((entries) => {
      for (const { target, isIntersecting } of entries) target.toggleAttribute('data-unseen', !isIntersecting)
    })
    observer.observe(element)
  },
  unmounted: (element) => observer?.unobserve(element),
}
