import { computed, onScopeDispose, reactive } from 'vue'
import { readAsDataUrl } from '@/kit/files'
import { showToast, whileLoading } from '@/kit/ui'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { $chooseImage, uploadPicture } from '@/utils/globalMethods/phone'
import { tellFailure } from '@/utils/tellFailure'
import type { PhotoCopies } from './api'

/** The side with the portrait, and the one with the emblem. */
export type Side = 'idCardFront' | 'idCardBack'
export type Addresses = Record<Side, string>

/** In bytes. Photos are made smaller before, so that only few are ever too large. */
const LARGEST = 5 * 1024 * 1024
const REASON = 'APP需要访问您的相机或相册，以便上传身份证照片进行实名认证，不授权不影响您使用APP'

interface Photo {
  path: string
  copy: string
  /** Settles when the upload has ended, one way or the other. */
  upload: Promise<void>
  state: 'sending' | 'sent' | 'failed'
}

const readCopy = async (path: string) => (await readAsDataUrl(path)).replace(/^[^,]*,/, '')

interface Options {
  /** What the vendor has already: no copies of these are sent. */
  onFile?: Partial<Record<Side, string | null>>
  /** Only the copies count: an upload that fails doesn't matter. */
  copiesOnly?: boolean
}

/**
 * Photos of both sides of an identity card. They are uploaded while the distributor goes on typing; `addresses` gets
 * those that have arrived, for a draft to keep.
 */
export function useIdPhotos(addresses: Addresses, { onFile = {}, copiesOnly }: Options = {}) {
  const photos = reactive<Partial<Record<Side, Photo>>>({})
  /** What the frames show. */
  const shown = computed(() => ({
    idCardFront: photos.idCardFront?.path || addresses.idCardFront,
    idCardBack: photos.idCardBack?.path || addresses.idCardBack,
  }))

  async function uploadGetIdCardPerson(side: Side): Promise<void> {
    try {
      const [file] = await $chooseImage({ count: 1 }, REASON)
      if (!file) return
      if (file.size > LARGEST) return showToast('请上传5MB以内的图片')
      const { path } = file
      photos[side] = { path, copy: await readCopy(path), upload: Promise.resolve(), state: 'sending' }
      addresses[side] = ''
    } catch {
      return jAlert3('选取失败')
    }
    upload(side)
  }

  function upload(side: Side): void {
    const photo = photos[side]!
    // Another one may take its place, or the distributor leaves.
    const isWanted = () => photos[side] === photo
    photo.state = 'sending'
    photo.upload = uploadPicture(photo.path)
      .catch((error) => void (isWanted() && !copiesOnly && tellFailure(error)))
      .then((address) => {
        photo.state = address || copiesOnly ? 'sent' : 'failed'
        if (address && isWanted()) addresses[side] = address
      })
  }
  onScopeDispose(() => (photos.idCardFront = photos.idCardBack = undefined))

  /** Waits for the uploads, and gives those that had failed another try. Rejects, and says so, where one is missing. */
  async function arrive(): Promise<void> {
    const sides = Object.keys(photos) as Side[]
    for (const side of sides) if (photos[side]!.state === 'failed') upload(side)
    if (sides.some((side) => photos[side]!.state === 'sending'))
      await whileLoading(Promise.all(sides.map((side) => photos[side]!.upload)), '图片上传中', { mask: true })
    if (sides.every((side) => photos[side]!.state === 'sent')) return
    showToast('有图片未上传成功，请重试', { duration: 2500 })
    throw undefined
  }

  /** After a reload the phone's file is gone, but not the one that was uploaded. */
  const copyOf = async (side: Side) =>
    photos[side]?.copy ??
    (addresses[side] && addresses[side] !== onFile[side] ? await readCopy(addresses[side]).catch(() => '') : '')

  const copy = async (): Promise<PhotoCopies> => ({
    idCardFrontBase64: await copyOf('idCardFront'),
    idCardBackBase64: await copyOf('idCardBack'),
  })

  return { photos, shown, uploadGetIdCardPerson, upload, arrive, copy }
}
