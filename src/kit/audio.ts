/** Plays sound without showing anything. */
export interface AudioPlayer {
  src: string
  /** 0 to 1. */
  volume: number
  loop: boolean
  autoplay: boolean
  readonly paused: boolean
  /** In seconds; 0 until the sound's length is known. */
  readonly duration: number
  readonly currentTime: number
  /** Reloads the sound if it has failed. */
  play(): void
  pause(): void
  /** Pauses and goes back to the start. */
  stop(): void
  seek(seconds: number): void
  /** Returns a function that removes the listener. */
  on(event: AudioEvent, run: () => void): () => void
  /** Ends the sound and its download, and removes all listeners. */
  destroy(): void
}

export type AudioEvent = 'canplay' | 'play' | 'pause' | 'ended' | 'timeupdate' | 'error'

const players = new Set<HTMLAudioElement>()

/** Only one sound or video plays at a time: when one starts, the others are paused. */
function silenceOthers({ target }: Event): void {
  if (!(target as HTMLMediaElement).muted) soundAlone(target as HTMLMediaElement)
}
// The `play` event of a video doesn't bubble.
document.addEventListener('play', silenceOthers, { capture: true })

/** Pauses all other sounds and videos. Only needed when a muted one is unmuted: starting one does this by itself. */
export function soundAlone(media: HTMLMediaElement): void {
  for (const other of [...players, ...document.querySelectorAll('video')]) if (other !== media) other.pause()
}

export function createAudioPlayer(
  options: Partial<Pick<AudioPlayer, 'src' | 'volume' | 'loop' | 'autoplay'>> = {},
): AudioPlayer {
  const audio = new Audio()
  players.add(audio)
  audio.addEventListener('play', silenceOthers)
  const listeners = new AbortController()
  const player: AudioPlayer = {
    get src() {
      return audio.src
    },
    set src(address) {
      // Setting the same URL again would restart the sound.
      if (address !== audio.getAttribute('src')) audio.src = address
    },
    get volume() {
      return audio.volume
    },
    set volume(volume) {
      audio.volume = volume
      // On an iPhone only its buttons change the volume, but muting works.
      audio.muted = volume === 0
    },
    get loop() {
      return audio.loop
    },
    set loop(loop) {
      audio.loop = loop
    },
    get autoplay() {
      return audio.autoplay
    },
    set autoplay(autoplay) {
      audio.autoplay = autoplay
    },
    get paused() {
      return audio.paused
    },
    get duration() {
      return Number.isFinite(audio.duration) ? audio.duration : 0
    },
    get currentTime() {
      return audio.currentTime
    },
    play() {
      // A sound that has failed stays silent until it is reloaded. It continues from where the network was lost.
      if (audio.error) {
        const { currentTime } = audio
        audio.load()
        audio.currentTime = currentTime
      }
      // `play` rejects without a tap, or if the sound is paused before it has started. `paused` shows the result.
      audio.play().catch(() => {})
    },
    pause() {
      audio.pause()
    },
    stop() {
      audio.pause()
      audio.currentTime = 0
    },
    seek(seconds) {
      audio.currentTime = seconds
    },
    on(event, run) {
      // Phones from early 2021 don't support the `signal` option.
      const end = () => audio.removeEventListener(event, run)
      audio.addEventListener(event, run)
      listeners.signal.addEventListener('abort', end)
      return end
    },
    destroy() {
      listeners.abort()
      players.delete(audio)
      audio.pause()
      audio.removeAttribute('src')
      audio.load()
    },
  }
  return Object.assign(player, options)
}
