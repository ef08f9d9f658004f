/** A position in GCJ-02. */
export interface Place {
  latitude: number
  longitude: number
}

/** Where the visitor of the try-out stands: on the river bank in the old town of 霁城. */
export const here: Place = { latitude: 27.7196, longitude: 109.1903 }

/** Metres as the crow flies. Positions may come as texts. */
export function distance(a: Place, b: Place): number {
  const radians = Math.PI / 180
  const middle = ((Number(a.latitude) + Number(b.latitude)) / 2) * radians
  const north = (Number(a.latitude) - Number(b.latitude)) * radians
  const east = (Number(a.longitude) - Number(b.longitude)) * radians * Math.cos(middle)
  return Math.round(Math.hypot(north, east) * 6_371_000)
}

/** The position that a call carries, if it does. */
export function placeOf({ latitude, longitude }: { latitude?: unknown; longitude?: unknown }): Place | undefined {
  const place = { latitude: Number(latitude), longitude: Number(longitude) }
  return place.latitude && place.longitude ? place : undefined
}

/** Records with their distance from a position, which they lack if there is none. */
export const withDistance = <T extends Place>(records: readonly T[], from: Place | undefined) =>
  records.map((record): T & { distance?: number } => (from ? { ...record, distance: distance(record, from) } : record))
