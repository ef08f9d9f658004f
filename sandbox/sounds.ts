/*
 * Answers a request for a sound with a WAV file computed from the requested name. The letters give
 * a seed, the seed a row of notes, and the notes 8-bit samples, which follow a 44-byte header.
 * Nothing is random, so a name gives the same melody each time.
 */
import { pictures } from './server'

/** Sounds for the audio players in texts: a melody for each name, half a minute long. */
const rate = 8000
const seconds = 30
const scale = [262, 294, 330, 392, 440, 523, 587, 659]

function melody(name: string) {
  let seed = [...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)
  // For the name "a" the seed is 97, then (97 * 73 + 41) % 997 = 143, and 143 % 8 = 7 picks 659.
  const notes = Array.from({ length: seconds * 2 }, () => scale[(seed = (seed * 73 + 41) % 997) % scale.length] ?? 262)
  const samples = Uint8Array.from({ length: rate * seconds }, (_, index) => {
    const time = index / rate
    const since = time % 0.5
    // Each note starts anew every half second and fades. Silence is 128 in unsigned 8-bit sound,
    // and the swing of 60 keeps samples between 68 and 188, so no byte overflows.
    return 128 + 60 * Math.exp(-since * 5) * Math.sin(2 * Math.PI * (notes[Math.floor(time * 2)] ?? 262) * since)
  })
  const header = new DataView(new ArrayBuffer(44))
  const text = (at: number, letters: string) =>
    [...letters].forEach((letter, index) => header.setUint8(at + index, letter.charCodeAt(0)))
  text(0, 'RIFF')
  // The RIFF size leaves out the first eight bytes, hence 44 - 8 = 36 plus the samples.
  header.setUint32(4, 36 + samples.length, true)
  text(8, 'WAVEfmt ')
  header.setUint32(16, 16, true)
  // Uncompressed, one channel, a byte for each sample.
  header.setUint16(20, 1, true)
  header.setUint16(22, 1, true)
  header.setUint32(24, rate, true)
  header.setUint32(28, rate, true)
  header.setUint16(32, 1, true)
  header.setUint16(34, 8, true)
  text(36, 'data')
  header.setUint32(40, samples.length, true)
  return new Uint8Array([...new Uint8Array(header.buffer), ...samples])
}

export default [
  pictures.get<never, { name: string }>(
    'sound/:name',
    ({ params }) => new Response(melody(params.name), { headers: { 'Content-Type': 'audio/wav' } }),
  ),
]
