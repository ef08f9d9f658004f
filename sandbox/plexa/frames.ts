import type { Frame, FramePart, FramePlace } from '@/components/plexa/api'

const svg = (width: number, height: number, drawing: string) => ({
  url: `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * 4}" height="${height * 4}">${drawing}</svg>`,
  )}`,
  width,
  height,
})

/** A frame of two lines whose corners are turned in like those of old window lattices. */
function lattice(
  line: string,
  ground: string,
  ornaments: Partial<Record<FramePlace, FramePart['decorateImg']>>,
): Frame {
  const path = (d: string, width: number) =>
    `<path d="${d}" fill="none" stroke="${line}" stroke-width="${width}" stroke-linejoin="round"/>`
  const corner = (turn: number) =>
    svg(
      18,
      18,
      `<g transform="rotate(${turn} 9 9)"><path d="M2 18V2h16v16Z" fill="${ground}"/>` +
        `${path('M2 18V2H18', 1.6)}${path('M6 18V11H11V6H18M6 11V6H11', 0.8)}</g>`,
    )
  const across = (turn: number) =>
    svg(
      18,
      18,
      `<g transform="rotate(${turn} 9 9)"><path d="M0 2H18V18H0Z" fill="${ground}"/>` +
        `${path('M0 2H18', 1.6)}${path('M0 6H18', 0.8)}</g>`,
    )
  const pieces: [FramePlace, FramePart['bgImg']][] = [
    ['leftTop', corner(0)],
    ['topCenter', across(0)],
    ['rightTop', corner(90)],
    ['rightCenter', across(90)],
    ['rightBottom', corner(180)],
    ['bottomCenter', across(180)],
    ['leftBottom', corner(270)],
    ['leftCenter', across(270)],
  ]
  return {
    minWidth: 180,
    paddingTop: 2,
    paddingRight: 6,
    paddingBottom: 2,
    paddingLeft: 6,
    subtitle: { paddingTop: 2, paddingRight: 16, paddingBottom: 2, paddingLeft: 16 },
    bgColor: ground,
    borderRadius: 0,
    ...Object.fromEntries(pieces.map(([place, bgImg]) => [place, { bgImg, decorateImg: ornaments[place] }])),
  }
}

const leaf = (x: number, y: number, turn: number, green: string) =>
  `<path d="M0 0q7-8 18 0q-11 8-18 0Z" transform="translate(${x} ${y}) rotate(${turn})" fill="${green}"/>`

const lantern =
  '<path d="M20 0v8M20 38v8" stroke="#d9a441" stroke-width="1.5"/><path d="M17 46h6l-1 12h-4Z" fill="#e0533d"/>' +
  '<ellipse cx="20" cy="23" rx="17" ry="14" fill="#e0533d"/><path d="M20 9v28M11 11q-6 12 0 24M29 11q6 12 0 24" fill="none" stroke="#f7a583"/>' +
  '<path d="M12 7h16v3H12ZM12 36h16v3H12Z" fill="#d9a441"/>'

export const frames: Record<string, Frame> = {
  tea: {
    ...lattice('#5f8f4e', '#fbfdf6', {
      leftTop: svg(44, 34, leaf(8, 24, -60, '#6fa85a') + leaf(10, 20, -20, '#8dc26f') + leaf(10, 24, 25, '#4f8a48')),
      rightBottom: svg(
        44,
        34,
        leaf(36, 12, 120, '#6fa85a') + leaf(34, 14, 160, '#8dc26f') + leaf(34, 10, 205, '#4f8a48'),
      ),
    }),
    fontColor: '#3d5a34',
  },
  lantern: {
    ...lattice('#d9a441', '#fff8ec', { leftTop: svg(40, 58, lantern), rightTop: svg(40, 58, lantern) }),
    // Keeps the text clear of the lanterns.
    subtitle: { paddingTop: 8, paddingRight: 30, paddingBottom: 8, paddingLeft: 30 },
    fontColor: '#7a3b22',
  },
}
