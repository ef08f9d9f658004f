import type { ChoosePicturesOptions } from '@/kit/media'
import { showDialog, whileLoading } from '@/kit/ui'
import { $chooseImage, uploadPicture } from '../globalMethods/phone'
import { tellFailure } from '../requests/tellFailure'

/** In bytes. */
const TOO_LARGE = 5 * 1024 * 1024

/**
 * Lets the visitor choose and upload a single picture. Resolves with its URL and its file on this phone, or with
 * `undefined` if there is none.
 */
export async function choosePicture(
  options: ChoosePicturesOptions = {},
): Promise<{ url: string; path: string } | undefined> {
  const [chosen] = await $chooseImage({ ...options, count: 1 })
  if (!chosen) return undefined
  if (chosen.size >= TOO_LARGE) {
    await showDialog({
      title: '温馨提示',
      content: '请上传5MB以内的图片',
      showCancel: false,
      confirmText: '我知道了',
    })
    return undefined
  }
  const url = await whileLoading(uploadPicture(chosen.path), '上传中', { mask: true }).catch(tellFailure)
  return url ? { url, path: chosen.path } : undefined
}

/** Lets the visitor choose a portrait. */
export const chooseAvatar = async (): Promise<string | undefined> => (await choosePicture())?.url
