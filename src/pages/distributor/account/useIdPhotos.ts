import { computed, onScopeDispose, reactive } from 'vue'
import { readAsDataUrl } from '@/kit/files'
import { showToast, whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { $chooseImage, uploadPicture } from '@/utils/globalMethods/phone'
import { onSignedIn } from '@/utils/onSignedIn'
import { tellFailure } from '@/utils/tellFailure'
import type { PhotoCopies } from './api'

/** The side with the portrait, and the one with the emblem. */
export type Side = 'idCardFront' | 'idCardBack'
export type Addresses = Record<Side, string>
const names: Record<Side, string> = { idCardFront: '人像面', idCardBack: '国徽面' }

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
  const store = useStore()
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
    retry()
    const sides = (Object.keys(names) as Side[]).filter((side) => photos[side])
    if (sides.some((side) => photos[side]!.state === 'sending'))
      await whileLoading(Promise.all(sides.map((side) => photos[side]!.upload)), '图片上传中', { mask: true })
    // They have left meanwhile.
    if (sides.some((side) => !photos[side])) throw undefined
    if (sides.every((side) => photos[side]!.state === 'sent')) return
    // Who isn't signed in has been asked to do so.
    if (store.token) showToast('有图片未上传成功，请重试', { duration: 2500 })
    throw undefined
  }
  const retry = () => {
    for (const side of Object.keys(names) as Side[]) if (photos[side]?.state === 'failed') upload(side)
  }
  onSignedIn(retry)

  /** Empty where there is no new photo. After a reload the phone's file is gone, but not the one that was uploaded. */
  async function copyOf(side: Side): Promise<string> {
    const isNew = photos[side] || (addresses[side] && addresses[side] !== onFile[side])
    if (!isNew) return ''
    const copy = photos[side]?.copy ?? (await readCopy(addresses[side]).catch(() => ''))
    if (copy) return copy
    photos[side] = undefined
    addresses[side] = ''
    jAlert3(`身份证${names[side]}照片读取失败，请重新上传`)
    throw undefined
  }

  /** Copies of the new photos. Rejects where one can't be read, and the visitor is asked for it again. */
  const copy = async (): Promise<PhotoCopies> => ({
    idCardFrontBase64: await copyOf('idCardFront'),
    idCardBackBase64: await copyOf('idCardBack'),
  })

  return { photos, shown, uploadGetIdCardPerson, upload, arrive, copy }
}
