export interface Point {
  latitude: number
  longitude: number
}

export interface Position extends Point {
  /** In metres. */
  accuracy: number
}

export interface Place extends Point {
  name: string
  address: string
}

/**
 * Where the visitor is, in GCJ-02, the system of all Chinese maps.
 * Rejects whenever it can't be told: refused, switched off, no signal.
 */
export async function getPosition(): Promise<Position> {
  throw new Error('not yet')
}

/** Shows a place in the phone's map app, from where it leads the way. */
export async function openPlace(place: Place & { scale?: number }): Promise<void> {
  void place
}

/** Lets the visitor choose a place on a map. Nothing: they changed their mind. Rejects when there is no map to show. */
export async function choosePlace(): Promise<Place | undefined> {
  return undefined
}
