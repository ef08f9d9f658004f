/**
 * Files on the phone. Their paths are URLs that `<img>`, `fetch` and `uploadFile` accept, both in a browser and in the
 * app.
 */

export async function readFile(path: string): Promise<Blob> {
  const response = await fetch(path)
  // On iPhones, the app's shell returns videos with neither a status nor a type.
  if (!response.status) return new Blob([await response.blob()], { type: typeOfVideo(path) })
  if (!response.ok) throw new Error(`${response.status} from ${path}`)
  return response.blob()
}

const typeOfVideo = (path: string) => (/\.mov$/i.test(path) ? 'video/quicktime' : 'video/mp4')

const names = new Map<string, string>()
/** Returns the name that a file had when it was chosen. Other paths end with their name, and are returned unchanged. */
export const nameOf = (path: string): string => names.get(path) ?? path

/** Keeps a file until the app is closed, and returns its path. */
export function keepFile(file: Blob): string {
  const path = URL.createObjectURL(file)
  if (file instanceof File) names.set(path, file.name)
  return path
}

/** Returns a file as a "data:" URL, the only form in which plugins accept files that only the web view knows. */
export async function readAsDataUrl(path: string): Promise<string> {
  if (path.startsWith('data:')) return path
  const file = await readFile(path)
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}
