import { computed, onBeforeUnmount, onMounted, reactive, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { soundAlone } from '@/kit/audio'

/** How long a video stays on the screen before it starts: a quick run of swipes starts only the last one. */
const START_MS = 250
/** Then it gets its sound. Browsers refuse a start with sound that no tap has asked for. */
const UNMUTE_MS = 50

export type Playback = ReturnType<typeof usePlayback>

/**
 * How a video of a feed plays: by itself and from its start while it is the current one, and only while its page is
 * in front. Who comes back finds it going on, unless they had paused it.
 */
export function usePlayback(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  isCurrent: () => boolean,
  isInFront: () => boolean,
) {
  const wanted = ref(true)
  const playing = computed(() => wanted.value && isCurrent() && isInFront())
  /** In milliseconds. */
  const position = ref(0)
  const duration = ref<number>()
  const waiting = ref(false)
  const failed = ref(false)
  /** The finger is on the slider. */
  const held = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  const later = (run: () => void, ms: number) => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      timer = undefined
      run()
    }, ms)
  }

  function play(): void {
    video.value?.play().catch((error: unknown) => {
      // A pause that came before the first picture isn't a refusal.
      if ((error as Error).name !== 'AbortError' && video.value?.paused) wanted.value = false
    })
  }

  function unmute(): void {
    const film = video.value!
    film.muted = false
    if (film.paused) {
      // This browser wants a tap first. Better a silent film than none.
      film.muted = true
      play()
    } else soundAlone(film)
  }

  function start(): void {
    held.value = false
    // Unless a tap has started it already.
    if (video.value?.paused) {
      later(() => {
        video.value!.muted = true
        play()
        later(unmute, UNMUTE_MS)
      }, START_MS)
    }
  }

  function rest(): void {
    clearTimeout(timer)
    timer = undefined
    waiting.value = false
    video.value?.pause()
  }

  onMounted(() => playing.value && start())
  watch(playing, (now) => (now ? start() : rest()))
  watch(isCurrent, (now) => {
    if (now) return
    wanted.value = true
    position.value = 0
    if (video.value) video.value.currentTime = 0
  })
  onBeforeUnmount(() => {
    rest()
    // Ends its download too.
    video.value?.removeAttribute('src')
    video.value?.load()
  })

  /** For taps: the sound comes at once. */
  function playAloud(): void {
    const film = video.value
    if (!film) return
    clearTimeout(timer)
    timer = undefined
    if (failed.value) film.load()
    failed.value = false
    film.muted = false
    wanted.value = true
    play()
  }

  function toggle(): void {
    if (playing.value) wanted.value = false
    else if (isCurrent()) playAloud()
  }

  /** The slider is being moved. */
  function hold(ms: number): void {
    held.value = true
    position.value = ms
    clearTimeout(timer)
    timer = undefined
    video.value?.pause()
  }

  /** Plays from there. Told more than once, it counts once. */
  function release(ms: number): void {
    if (!held.value) return
    held.value = false
    position.value = ms
    if (video.value) video.value.currentTime = ms / 1000
    playAloud()
  }

  /** What the player is to call. Some news comes when it is gone already. */
  const listeners = {
    timeupdate() {
      waiting.value = false
      if (video.value && !held.value && isCurrent()) position.value = video.value.currentTime * 1000
    },
    durationchange() {
      const seconds = video.value?.duration ?? 0
      duration.value = Number.isFinite(seconds) && seconds > 0 ? seconds * 1000 : undefined
    },
    waiting: () => (waiting.value = playing.value),
    playing: () => (waiting.value = false),
    pause() {
      // Something else has begun to sound, or the phone has paused it.
      if (playing.value && video.value?.paused && !held.value && timer === undefined) wanted.value = false
    },
    error() {
      failed.value = true
      waiting.value = false
      if (isCurrent()) wanted.value = false
    },
  }

  return reactive({ playing, position, duration, waiting, failed, toggle, hold, release, listeners })
}
