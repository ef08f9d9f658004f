/** The rules of the rain: where packets fall, and which of them the box catches. Lengths are in px. */

export interface Packet {
  /** Rotates and scales the packet. */
  transform: string
  left: number
  /** The start of each fall, above the layer. */
  sourceTop: number
  top: number
}

export interface Layer {
  width: number
  height: number
}

export const BOX_WIDTH = 108
const PACKETS = 10
const PACKET_HEIGHT = 60

/** In one step of `STEP_MS`, all packets fall by `STEP_PX`. */
export const STEP_MS = 200
export const STEP_PX = 40

export function makePackets({ width, height }: Layer, random = Math.random): Packet[] {
  return Array.from({ length: PACKETS }, () => {
    const angle = Math.trunc(60 * random() - 30)
    const scale = 0.7 + 0.5 * random()
    const left = 10 + (width - 70) * random()
    const sourceTop = -height * random() - 70
    return { transform: `rotate(${angle}deg) scale(${scale})`, left, sourceTop, top: sourceTop }
  })
}

/** The number of steps after which a packet that wasn't caught is back at its start. */
export const stepsOf = ({ sourceTop }: Packet, height: number): number => Math.floor((height - sourceTop) / STEP_PX) + 1

/** Moves all packets down by one step, and returns those that the box has caught. They start again from above. */
export function fall(packets: readonly Packet[], boxLeft: number, height: number): Packet[] {
  return packets.filter((packet) => {
    const { left, sourceTop, top } = packet
    const gap = height - (top + PACKET_HEIGHT)
    const isCaught = left > boxLeft && left < boxLeft + BOX_WIDTH && gap > 120 && gap < 170
    packet.top = isCaught || top + STEP_PX > height ? sourceTop : top + STEP_PX
    return isCaught
  })
}

export const clampBox = (left: number, width: number): number => Math.min(Math.max(left, 0), width - BOX_WIDTH)
