/** Sound without anything on the screen. */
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
  /** After a failure it asks for the sound anew. */
  play(): void
  pause(): void
  /** Pauses and goes back to the start. */
  stop(): void
  seek(seconds: number): void
  /** Returns what ends the listening. */
  on(event: AudioEvent, run: () => void): () => void
  /** Ends the sound, its download and all listening. */
  destroy(): void
}

export type AudioEvent = 'canplay' | 'play' | 'pause' | 'ended' | 'timeupdate' | 'error'

const players = new Set<HTMLAudioElement>()

/** One thing sounds at a time: a voice falls silent when another voice or a video starts, and a video likewise. */
function silenceOthers({ target }: Event): void {
  if (!(target as HTMLMediaElement).muted) soundAlone(target as HTMLMediaElement)
}
// The start of a video doesn't bubble.
document.addEventListener('play', silenceOthers, { capture: true })

/** Silences all others. Only for what began without sound and gets it now: a start sees to that itself. */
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
      // Setting the same address again would start the sound anew.
      if (address !== audio.getAttribute('src')) audio.src = address
    },
    get volume() {
      return audio.volume
    },
    set volume(volume) {
      audio.volume = volume
      // An iPhone leaves the volume to its buttons; silence is the one thing it grants.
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
      // What has failed once stays silent until it is loaded anew. It goes on where the network was lost.
      if (audio.error) {
        const { currentTime } = audio
        audio.load()
        audio.currentTime = currentTime
      }
      // A browser refuses sound that no tap has asked for, and a pause before the first tone: `paused` tells.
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
      // Phones of early 2021 don't know the option `signal`.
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
