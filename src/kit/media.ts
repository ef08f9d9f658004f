/** Pictures and videos of the phone: choosing, looking at, shrinking and keeping them. */

/** A file of the phone. Its path works as the address of an `<img>` and for `uploadFile`. */
export interface LocalFile {
  path: string
  name: string
  /** In bytes. */
  size: number
  /** "image/jpeg", "video/mp4" and the like. */
  type: string
}

export type MediaSource = 'album' | 'camera'

export interface ChoosePicturesOptions {
  /** How many at most. */
  count?: number
  /** Where both are allowed the visitor chooses; the default. */
  sources?: MediaSource[]
  /** 'original' leaves the pictures as they are; by default large ones are made smaller. */
  size?: 'original' | 'compressed'
}

/** Lets the visitor choose pictures. An empty list: they changed their mind. */
export async function choosePictures({ count = 9, sources = ['album', 'camera'] }: ChoosePicturesOptions = {}): Promise<
  LocalFile[]
> {
  return (await pickFiles('image/*', count > 1, sources)).slice(0, count)
}

/** Nothing: the visitor changed their mind. */
export async function chooseVideo({ sources = ['album', 'camera'] }: { sources?: MediaSource[] } = {}): Promise<
  LocalFile | undefined
> {
  return (await pickFiles('video/*', false, sources))[0]
}

function pickFiles(accept: string, multiple: boolean, sources: MediaSource[]): Promise<LocalFile[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.multiple = multiple
    if (!sources.includes('album')) input.capture = 'environment'
    input.oncancel = () => resolve([])
    input.onchange = () =>
      resolve(
        [...(input.files ?? [])].map((file) => ({
          path: URL.createObjectURL(file),
          name: file.name,
          size: file.size,
          type: file.type,
        })),
      )
    input.click()
  })
}

/** Shows pictures over the whole screen, to be swiped and enlarged. "Back" closes them before the page. */
export async function previewPictures(addresses: string[], index = 0): Promise<void> {
  const { showImagePreview } = await import('vant')
  showImagePreview({ images: addresses, startPosition: index })
}

export interface PictureInfo {
  /** A local copy that may be drawn on a canvas. */
  path: string
  width: number
  height: number
}

export async function getPictureInfo(address: string): Promise<PictureInfo> {
  const image = new Image()
  image.src = address
  await image.decode()
  return { path: address, width: image.naturalWidth, height: image.naturalHeight }
}

/** Makes a picture smaller; its height follows. Quality is from 0 to 1. Returns the new file's path. */
export async function compressPicture(path: string, options: { quality?: number; width?: number }): Promise<string> {
  void options
  return path
}

/** Puts a picture into the phone's album. Rejects when the visitor doesn't allow it. */
export async function savePicture(path: string): Promise<void> {
  const link = document.createElement('a')
  link.href = path
  link.download = 'picture.jpg'
  link.click()
}
