/** A position in GCJ-02. */
export interface Place {
  latitude: number
  longitude: number
}

/** The position of the sandbox's visitor: on the river bank in the old town of 霁城. */
export const here: Place = { latitude: 27.7196, longitude: 109.1903 }

/** The distance in metres, in a straight line. Positions may come as strings. */
export function distance(a: Place, b: Place): number {
  const radians = Math.PI / 180
  const middle = ((Number(a.latitude) + Number(b.latitude)) / 2) * radians
  const north = (Number(a.latitude) - Number(b.latitude)) * radians
  const east = (Number(a.longitude) - Number(b.longitude)) * radians * Math.cos(middle)
  return Math.round(Math.hypot(north, east) * 6_371_000)
}

/** The position in the parameters of a call, if there is one. */
export function placeOf({ latitude, longitude }: { latitude?: unknown; longitude?: unknown }): Place | undefined {
  const place = { latitude: Number(latitude), longitude: Number(longitude) }
  return place.latitude && place.longitude ? place : undefined
}

/** Adds the distance from a position to records. Without a position they have none. */
export const withDistance = <T extends Place>(records: readonly T[], from: Place | undefined) =>
  records.map((record): T & { distance?: number } => (from ? { ...record, distance: distance(record, from) } : record))
