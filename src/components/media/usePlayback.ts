import { computed, onBeforeUnmount, onMounted, reactive, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { soundAlone } from '@/kit/audio'

/** How long a video has to be on the screen before it starts: after several quick swipes, only the last one does. */
const START_MS = 250
/** How long after its start a video is unmuted. Browsers refuse to start a video with sound without a tap. */
const UNMUTE_MS = 50

export type Playback = ReturnType<typeof usePlayback>

/**
 * The playback of a video in a feed. It starts by itself, from the beginning, when it becomes the current one, and
 * plays only while its page is in front. When the visitor returns it plays on, unless they had paused it.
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
  /** The visitor is moving the slider. */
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
      // A pause before the first frame isn't a refusal.
      if ((error as Error).name !== 'AbortError' && video.value?.paused) wanted.value = false
    })
  }

  /** Loads a video again that has failed to load. */
  function reloadFailed(): void {
    if (failed.value) video.value?.load()
    failed.value = false
  }

  function unmute(): void {
    const film = video.value!
    film.muted = false
    if (film.paused) {
      // This browser requires a tap first. A silent video is better than none.
      film.muted = true
      play()
    } else soundAlone(film)
  }

  function start(): void {
    held.value = false
    // A tap may have started the video already.
    if (video.value?.paused) {
      later(() => {
        // It may have failed before the visitor swiped to it.
        reloadFailed()
        video.value!.muted = true
        play()
        later(unmute, UNMUTE_MS)
      }, START_MS)
    }
  }

  function stopWaiting(): void {
    clearTimeout(timer)
    timer = undefined
    waiting.value = false
    video.value?.pause()
  }

  onMounted(() => playing.value && start())
  watch(playing, (now) => (now ? start() : stopWaiting()))
  watch(isCurrent, (now) => {
    if (now) return
    wanted.value = true
    position.value = 0
    if (video.value) video.value.currentTime = 0
  })
  onBeforeUnmount(() => {
    stopWaiting()
    // This also stops the download.
    video.value?.removeAttribute('src')
    video.value?.load()
  })

  /** Plays with sound at once, which browsers allow after a tap. */
  function playAloud(): void {
    const film = video.value
    if (!film) return
    clearTimeout(timer)
    timer = undefined
    reloadFailed()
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

  /** Plays on from this position. Repeated calls have no effect. */
  function release(ms: number): void {
    if (!held.value) return
    held.value = false
    position.value = ms
    if (video.value) video.value.currentTime = ms / 1000
    playAloud()
  }

  /** The listeners for the player's events. Some events arrive after the player has been removed. */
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
      // Another sound has started, or the phone has paused the video.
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
