/** The colours of an hour and a season: what makes two pictures of the same valley differ. */
export interface Light {
  /** From the top of the sky to the horizon. */
  sky: [string, string, string]
  /** Mountains at the horizon and right in front; the mist that lies between them. */
  far: string
  /**
   * Also the general shade: walls, stone, trunks and meadows are mixed towards it to darken them.
   * A range with a `near` of 1 has exactly this colour.
   */
  near: string
  /**
   * Doubles as the last stop of the sky's gradient and as the colour into which the feet of the
   * ranges fade, which is what joins the two.
   */
  mist: string
  /** Leaves and meadows in front. */
  leaf: string
  /** Sun or moon. */
  orb: string
  /**
   * The middle of the water's gradient, which is paler at the shore and mixed with `near` at the
   * bottom.
   */
  water: string
  /**
   * Missing means day. Brings out the stars and lights the windows, besides changing many mixing
   * shares.
   */
  night?: boolean
  /**
   * Whitens roofs and pines, and puts caps on ranges that are drawn with a sun.
   */
  snow?: boolean
}

/**
 * `satisfies` checks that each entry is complete yet keeps the keys as literal types. The `far` of
 * violet is compared literally in `houseColours`.
 */
export const lights = {
  morning: {
    sky: ['#5fb4e5', '#b5e0ee', '#f6f4dc'],
    far: '#a8d3dc',
    near: '#17645c',
    mist: '#e9f4ee',
    leaf: '#2f9464',
    orb: '#fffbe6',
    water: '#5fb3c4',
  },
  sunrise: {
    sky: ['#5b79bd', '#f0a58b', '#ffe3ab'],
    far: '#e5ac9c',
    near: '#4a3e69',
    mist: '#ffdfbd',
    leaf: '#5c5a72',
    orb: '#fff4d2',
    water: '#d79a92',
  },
  noon: {
    sky: ['#2f93df', '#86ccf0', '#dff4f6'],
    far: '#93c9d8',
    near: '#1f7a4d',
    mist: '#d8f0ea',
    leaf: '#46a84f',
    orb: '#ffffff',
    water: '#3ba3c4',
  },
  jade: {
    sky: ['#a9cfc9', '#d3e8df', '#f5f7ec'],
    far: '#b4d3ca',
    near: '#2c645a',
    mist: '#eaf3ea',
    leaf: '#4b8b6c',
    orb: '#fffdf0',
    water: '#9cc4ba',
  },
  gold: {
    sky: ['#ef8a55', '#fbbd72', '#ffe9b4'],
    far: '#eab27c',
    near: '#6b3d3c',
    mist: '#ffdf9f',
    leaf: '#8d5b3b',
    orb: '#fff8dc',
    water: '#e8a562',
  },
  autumn: {
    sky: ['#6db3dc', '#cfe3dd', '#fcecc9'],
    far: '#bccabb',
    near: '#8c4a2b',
    mist: '#f5ead0',
    leaf: '#d9822b',
    orb: '#fffbe8',
    water: '#79afbd',
  },
  violet: {
    sky: ['#3f3f86', '#a4649f', '#f9ab97'],
    far: '#b8789f',
    near: '#2a234f',
    mist: '#eeb0a8',
    leaf: '#4a3767',
    orb: '#ffe9cf',
    water: '#a56f9e',
  },
  spring: {
    sky: ['#7ccbe6', '#c6e9ec', '#fdf0ee'],
    far: '#b4d9d9',
    near: '#3c8457',
    mist: '#f5f3ee',
    leaf: '#74b255',
    orb: '#fffdf2',
    water: '#7fc4cf',
  },
  ink: {
    sky: ['#c3ced1', '#e3e7e3', '#f8f6ee'],
    far: '#c1ccce',
    near: '#38494f',
    mist: '#f0f1ea',
    leaf: '#566b66',
    orb: '#e8684a',
    water: '#cbd5d5',
  },
  night: {
    sky: ['#0b1639', '#1d3768', '#4a6c9b'],
    far: '#3f6290',
    near: '#0b1633',
    mist: '#48699a',
    leaf: '#14284d',
    orb: '#fff3cd',
    water: '#274a7c',
    night: true,
  },
  snow: {
    sky: ['#7fa9d6', '#c3d9ec', '#f4f7fb'],
    far: '#b3c9e0',
    near: '#55769c',
    mist: '#f2f6fb',
    leaf: '#7d9cba',
    orb: '#ffffff',
    water: '#a9c5dd',
    snow: true,
  },
  rain: {
    sky: ['#7fa3ab', '#b3cac8', '#e1ebe3'],
    far: '#9dbab8',
    near: '#23504d',
    mist: '#dbe7e1',
    leaf: '#3e7a62',
    orb: '#f5f8ee',
    water: '#86aaac',
  },
} satisfies Record<string, Light>

/**
 * Derived from the table, so a removed entry shows up as a type error wherever its name is still
 * used.
 */
export type Hour = keyof typeof lights
