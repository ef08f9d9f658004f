import type { ObjectDirective } from 'vue'

let observer: IntersectionObserver | undefined

/**
 * `v-pause-offscreen` pauses long animations while they are out of sight. Otherwise browsers would process the whole
 * page for them in each frame of scrolling.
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
