import { settings } from '@/settings'
import { exportPicture, loadPicture } from './canvas'
import { report } from './errors'
import { keepFile, readAsDataUrl, readFile } from './files'
import { closeWithPage, loadForPage } from './overlay'
import { openAppSettings } from './permission'
import { getPlatform, isApp } from './system'
import { saveAs } from './transfer'
import { showActionSheet, showDialog, showToast, whileLoading } from './ui'

/** Choosing, viewing, compressing and saving pictures and videos. */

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
  /** If there are several, the visitor chooses one. */
  sources?: MediaSource[]
  /** 'original' leaves pictures as they are; 'compressed', the default, shrinks large ones and turns HEIC into JPEG. */
  size?: 'original' | 'compressed'
}

/** Lets the visitor choose pictures. Resolves with an empty list if they cancel. */
export async function choosePictures(options: ChoosePicturesOptions = {}): Promise<LocalFile[]> {
  const { count = 9, sources = ['album', 'camera'], size = 'compressed' } = options
  const chosen = await pickFiles('image', count, sources)
  // Browsers and old Android albums don't limit the number.
  const files = chosen.slice(0, count)
  if (chosen.length > count) showToast(`最多可选${count}张，其余${chosen.length - count}张未添加`, { duration: 3000 })
  if (size === 'original' || !files.some(needsJpeg)) return files
  // Compressing several photos takes seconds. Visitors who saw nothing happen would choose them again.
  return whileLoading(Promise.all(files.map(shrink)), '图片处理中', { mask: true })
}

/** Lets the visitor choose or record a video. Resolves with `undefined` if they cancel. */
export async function chooseVideo({ sources = ['album', 'camera'] }: Pick<ChoosePicturesOptions, 'sources'> = {}) {
  return (await pickFiles('video', 1, sources))[0]
}

async function pickFiles(kind: 'image' | 'video', count: number, sources: MediaSource[]): Promise<LocalFile[]> {
  if (!isApp()) return pickInBrowser(kind, count, sources)
  const camera = kind === 'image' ? '拍照' : '拍摄'
  const chosen = sources.length > 1 ? await showActionSheet([camera, '从手机相册选择']) : +!sources.includes('camera')
  if (chosen === undefined) return []
  const { Camera, MediaTypeSelection } = await import('@capacitor/camera')
  try {
    if (chosen === 0) {
      const take =
        kind === 'image' ? Camera.takePhoto({ includeMetadata: true }) : Camera.recordVideo({ includeMetadata: true })
      return [describe(kind, await take)]
    }
    const { results } = await Camera.chooseFromGallery({
      mediaType: kind === 'image' ? MediaTypeSelection.Photo : MediaTypeSelection.Video,
      allowMultipleSelection: count > 1,
      limit: count,
      includeMetadata: true,
    })
    return results.map((result) => describe(kind, result))
  } catch (error) {
    await tellWhy(error)
    return []
  }
}

/** The camera plugin's error codes for a visitor who went back without a photo, a choice or a video. */
const cancelled = new Set(['OS-PLUG-CAMR-0006', 'OS-PLUG-CAMR-0020', 'OS-PLUG-CAMR-0017'])
/** The plugin's codes for a permission that the visitor refused, maybe long ago: the system now refuses by itself. */
const refused: Partial<Record<string, string>> = { 'OS-PLUG-CAMR-0003': '相机', 'OS-PLUG-CAMR-0005': '相册' }

async function tellWhy(error: unknown): Promise<void> {
  const { code = '' } = error as { code?: string }
  if (cancelled.has(code)) return
  const name = refused[code]
  if (name) {
    const content = `没有使用${name}的权限，请手动设置开启`
    if (await showDialog({ content, confirmText: '去设置' })) await openAppSettings()
    return
  }
  report(error)
  showToast('相机或相册打开失败，请稍后再试')
}

interface Taken {
  webPath?: string
  metadata?: { size?: number; format: string }
}

function describe(kind: string, { webPath = '', metadata }: Taken): LocalFile {
  const format = metadata?.format.toLowerCase().replace('jpg', 'jpeg') ?? (kind === 'image' ? 'jpeg' : 'mp4')
  return {
    path: webPath,
    name: webPath.split('/').pop() ?? '',
    size: metadata?.size ?? 0,
    type: `${kind}/${format}`,
  }
}

function pickInBrowser(kind: string, count: number, sources: MediaSource[]): Promise<LocalFile[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = `${kind}/*`
    input.multiple = count > 1
    if (!sources.includes('album')) input.capture = 'environment'
    input.oncancel = () => resolve([])
    input.onchange = () =>
      resolve(
        Array.from(input.files ?? [], (file) => ({
          path: keepFile(file),
          name: file.name,
          size: file.size,
          type: file.type,
        })),
      )
    input.click()
  })
}

/** A compressed GIF would stop moving. */
const isHeavy = ({ size, type }: LocalFile) => size >= 500_000 && type !== 'image/gif'

/** The photo format of iPhones, which most Android phones and computers can't show. */
const isHeic = ({ name, type }: LocalFile) => /\bhei[cf]\b/i.test(`${type} ${name}`)

const needsJpeg = (file: LocalFile) => isHeavy(file) || isHeic(file)

/**
 * Compresses a photo to about a twentieth of its size: today's phones take photos of 5 to 20 MB, and the signal at a
 * mountain gate is weak.
 */
async function shrink(file: LocalFile): Promise<LocalFile> {
  if (!needsJpeg(file)) return file
  // Some browsers can't read every kind of picture that a phone can take, such as iPhones before iOS 17 a HEIC photo.
  const path = await compressPicture(file.path, { quality: 0.8, longest: 1920 }).catch(() => undefined)
  if (!path) return file
  const { size, type } = await readFile(path)
  return size < file.size || isHeic(file) ? { path, size, type, name: file.name.replace(/(\.\w+)?$/, '.jpg') } : file
}

export interface CompressOptions {
  /** From 0 to 1. */
  quality?: number
  /** The new width in pixels; the height follows. */
  width?: number
  /** The maximum length of the longer side. */
  longest?: number
}

/** Converts a picture to a smaller JPEG and returns its path. Pictures are never enlarged. */
export async function compressPicture(path: string, options: CompressOptions = {}): Promise<string> {
  const { quality = 0.8, width = Infinity, longest = Infinity } = options
  const picture = await loadPicture(path)
  const { naturalWidth, naturalHeight } = picture
  const scale = Math.min(1, width / naturalWidth, longest / Math.max(naturalWidth, naturalHeight))
  return exportPicture(picture, {
    width: Math.round(naturalWidth * scale),
    height: Math.round(naturalHeight * scale),
    quality,
  })
}

let viewer: typeof import('./preview') | undefined

/** Shows pictures over the whole screen, to swipe through and enlarge. "Back" closes them before the page. */
export async function previewPictures(addresses: string[], index = 0): Promise<void> {
  try {
    viewer ??= await loadForPage(() => import('./preview'))
  } catch {
    return showToast('网络异常，请稍后重试')
  }
  if (!viewer) return
  const release = closeWithPage(() => preview.close())
  const preview = viewer.showImagePreview({
    images: addresses,
    startPosition: index,
    // The page stack decides what "back" closes.
    closeOnPopstate: false,
    onClose: release,
  })
}

/** Saves a picture in the phone's album, or in a browser's downloads. Rejects if the visitor doesn't allow it. */
export async function savePicture(path: string): Promise<void> {
  const data = await readAsDataUrl(path)
  const name = `${settings.NAME}${Date.now()}`
  if (!isApp()) return saveAs(data, `${name}.${data.startsWith('data:image/png') ? 'png' : 'jpg'}`)
  const { Media } = await import('@capacitor-community/media')
  if (getPlatform() === 'ios') return void (await Media.savePhoto({ path: data }))
  // On Android the app saves into an album of its own, for which it needs no permission.
  await Media.createAlbum({ name: settings.NAME }).catch(() => 'It is there from last time')
  const { path: albums } = await Media.getAlbumsPath()
  await Media.savePhoto({ path: data, albumIdentifier: `${albums}/${settings.NAME}`, fileName: name })
}
