/**
 * Chinese maps use GCJ-02: they show every place some hundred metres off its satellite position (WGS-84). The law
 * requires this shift only on the mainland. Elsewhere both systems are the same.
 */

interface Point {
  latitude: number
  longitude: number
}

/** Boxes of south, west, north and east: the mainland, roughly, and the neighbours that reach into its boxes. */
const mainland = [
  [42.89, 79.45, 49.22, 96.33],
  [39.37, 109.69, 54.14, 135],
  [29.53, 73.12, 42.89, 124.14],
  [26.72, 82.97, 29.53, 97.04],
  [20.41, 97.03, 29.53, 124.37],
  [17.87, 107.98, 20.41, 111.74],
] as const
const neighbours = [
  [21.79, 119.92, 25.4, 122.5],
  [20.1, 101.87, 22.28, 106.67],
  [20.49, 106.45, 21.54, 108.05],
  [50.33, 109.03, 55.82, 119.13],
  [49.56, 127.46, 55.82, 137.02],
  [42.57, 131.27, 44.89, 137.02],
] as const

const isShifted = ({ latitude, longitude }: Point) => {
  const within = ([south, west, north, east]: readonly [number, number, number, number]) =>
    latitude >= south && latitude <= north && longitude >= west && longitude <= east
  return mainland.some(within) && !neighbours.some(within)
}

/** The ellipsoid on which the shift is calculated: its semi-major axis in metres, and its eccentricity squared. */
const AXIS = 6378245
const ECCENTRICITY = 0.006693421622965943

/** Converts a satellite position to GCJ-02. */
export function toGcj02(point: Point): Point {
  if (!isShifted(point)) return point
  const x = point.longitude - 105
  const y = point.latitude - 35
  const { PI, abs, cos, sin, sqrt } = Math

  const ripple = (20 * sin(6 * x * PI) + 20 * sin(2 * x * PI)) * (2 / 3)
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * sqrt(abs(x)) +
    ripple +
    (20 * sin(y * PI) + 40 * sin((y / 3) * PI)) * (2 / 3) +
    (160 * sin((y / 12) * PI) + 320 * sin((y / 30) * PI)) * (2 / 3)
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * sqrt(abs(x)) +
    ripple +
    (20 * sin(x * PI) + 40 * sin((x / 3) * PI)) * (2 / 3) +
    (150 * sin((x / 12) * PI) + 300 * sin((x / 30) * PI)) * (2 / 3)

  // From metres to degrees.
  const angle = (point.latitude / 180) * PI
  const curve = 1 - ECCENTRICITY * sin(angle) ** 2
  return {
    latitude: point.latitude + (north * 180 * curve * sqrt(curve)) / (AXIS * (1 - ECCENTRICITY) * PI),
    longitude: point.longitude + (east * 180 * sqrt(curve)) / (AXIS * cos(angle) * PI),
  }
}
