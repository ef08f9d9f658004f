import { computed, onScopeDispose, reactive } from 'vue'
import { readAsDataUrl } from '@/kit/files'
import { showToast, whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { $chooseImage, uploadPicture } from '@/utils/globalMethods/phone'
import { tellFailure } from '@/utils/requests/tellFailure'
import { onSignedIn } from '@/utils/visitor/onSignedIn'
import type { PhotoCopies } from './api'

/** The side with the portrait, and the one with the emblem. */
export type Side = 'idCardFront' | 'idCardBack'
export type Addresses = Record<Side, string>
const names: Record<Side, string> = { idCardFront: '人像面', idCardBack: '国徽面' }

/** In bytes. Photos are shrunk first, so only few are ever too large. */
const LARGEST = 5 * 1024 * 1024
const REASON = 'APP需要访问您的相机或相册，以便上传身份证照片进行实名认证，不授权不影响您使用APP'

interface Photo {
  path: string
  copy: string
  /** Resolves when the upload has ended, even if it has failed. */
  upload: Promise<void>
  state: 'sending' | 'sent' | 'failed'
}

const readCopy = async (path: string) => (await readAsDataUrl(path)).replace(/^[^,]*,/, '')

interface Options {
  /** The photos that the vendor already has. No copies of these are sent. */
  onFile?: Partial<Record<Side, string | null>>
  /** Only the copies are needed: a failed upload doesn't matter. */
  copiesOnly?: boolean
}

/**
 * The photos of both sides of an identity card. They are uploaded while the distributor goes on typing. `addresses`
 * gets the URLs of those that have been uploaded, so that a draft can keep them.
 */
export function useIdPhotos(addresses: Addresses, { onFile = {}, copiesOnly }: Options = {}) {
  const store = useStore()
  const photos = reactive<Partial<Record<Side, Photo>>>({})
  /** The pictures that the form shows. */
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
    // The distributor may have chosen another photo since, or left the page.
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

  /** Retries failed uploads, and waits for all of them. If one fails, tells the visitor and rejects. */
  async function waitForUploads(): Promise<void> {
    retry()
    const sides = (Object.keys(names) as Side[]).filter((side) => photos[side])
    if (sides.some((side) => photos[side]!.state === 'sending'))
      await whileLoading(Promise.all(sides.map((side) => photos[side]!.upload)), '图片上传中', { mask: true })
    // The visitor has left the page.
    if (sides.some((side) => !photos[side])) throw undefined
    if (sides.every((side) => photos[side]!.state === 'sent')) return
    // A visitor without a session has already been asked to sign in.
    if (store.token) showToast('有图片未上传成功，请重试', { duration: 2500 })
    throw undefined
  }
  const retry = () => {
    for (const side of Object.keys(names) as Side[]) if (photos[side]?.state === 'failed') upload(side)
  }
  onSignedIn(retry)

  /** Returns '' if there is no new photo. After a reload the phone's file is gone, so the uploaded one is read. */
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

  /** Returns copies of the new photos. If one can't be read, asks the visitor to choose it again, and rejects. */
  const copy = async (): Promise<PhotoCopies> => ({
    idCardFrontBase64: await copyOf('idCardFront'),
    idCardBackBase64: await copyOf('idCardBack'),
  })

  return { photos, shown, uploadGetIdCardPerson, upload, waitForUploads, copy }
}
