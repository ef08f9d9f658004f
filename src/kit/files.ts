/**
 * Files of the phone. A file's path is an address that `<img>`, `fetch` and `uploadFile` understand,
 * in a browser and in the app alike.
 */

export async function readFile(path: string): Promise<Blob> {
  const answer = await fetch(path)
  // The shell of iPhones hands out videos with neither a status nor a type.
  if (!answer.status) return new Blob([await answer.blob()], { type: typeOfVideo(path) })
  if (!answer.ok) throw new Error(`${answer.status} from ${path}`)
  return answer.blob()
}

const typeOfVideo = (path: string) => (/\.mov$/i.test(path) ? 'video/quicktime' : 'video/mp4')

/** Keeps a file until the app is closed. */
export const keepFile = (file: Blob): string => URL.createObjectURL(file)

/** The file as a "data:" address, the one form in which plugins take what only the web view knows. */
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
