import { computed, onScopeDispose, watch } from 'vue'
import type { Ref } from 'vue'
import type { LocalFile } from '@/kit/media'
import { tellFailure } from '@/utils/requests/tellFailure'
import { onSignedIn } from '@/utils/visitor/onSignedIn'
import { findTransfer, startTransfer } from './transfers'

/** A picture or video of a note: part of the form, and of its draft. */
export interface Upload {
  /** The file on this phone. Missing if it came with an existing note. */
  path?: string
  /** The URL at the back end, once the file is uploaded. */
  url?: string
  /** The upload has failed. It stays in the list, so that the visitor can retry. */
  failed?: boolean
}

export const uploaded = (addresses: readonly string[]): Upload[] => addresses.map((url) => ({ url }))
export const addressesOf = (uploads: readonly Upload[]): string[] => uploads.flatMap(({ url }) => url ?? [])
/**
 * The source for showing an upload: the file itself while the phone provides it, so that visitors don't download what
 * they have just sent.
 */
export const sourceOf = ({ path, url }: Upload) => (findTransfer(path) ? path : url)
const isOnItsWay = ({ url, failed }: Upload) => !url && !failed
export const failedOf = (uploads: readonly Upload[]) => uploads.filter(({ failed }) => failed)
/** Whether at least one is uploaded, or pending. */
export const hasAny = (uploads: readonly Upload[]): boolean => uploads.some(({ failed }) => !failed)

/**
 * Uploads the chosen files while the visitor goes on writing. The list belongs to the form. Uploads of a restored draft
 * are continued, whatever their progress since. `saveLateUpload` gets uploads that finish after the page was closed.
 */
export function useUploads(
  uploads: Ref<Upload[]>,
  { isVideo = false, saveLateUpload }: { isVideo?: boolean; saveLateUpload: (arrived: Upload) => void },
) {
  let hasLeft = false
  onScopeDispose(() => (hasLeft = true))
  const isListed = (path: string) => uploads.value.some((one) => one.path === path)
  const change = (path: string, upload: Upload) =>
    (uploads.value = uploads.value.map((one) => (one.path === path ? upload : one)))

  const followed = new Set<string>()
  async function follow(path: string) {
    followed.add(path)
    const reportFailure = (error: unknown) => void (!hasLeft && isListed(path) && tellFailure(error))
    const url = await findTransfer(path)!.arrival.catch(reportFailure)
    followed.delete(path)
    if (hasLeft && url) saveLateUpload({ path, url })
    change(path, url ? { path, url } : { path, failed: true })
  }

  watch(
    uploads,
    (list, before = []) => {
      for (const { path } of before.filter(isOnItsWay)) if (!isListed(path!)) findTransfer(path)?.stop()
      // After a reload, the phone no longer provides files whose upload hadn't finished.
      const kept = list.filter(({ path, url }) => url || findTransfer(path))
      if (kept.length < list.length) uploads.value = kept
      for (const { path } of kept.filter(isOnItsWay)) if (!followed.has(path!)) void follow(path!)
    },
    { immediate: true },
  )

  function add(files: readonly LocalFile[]) {
    for (const { path } of files) startTransfer(path, isVideo)
    uploads.value = [...uploads.value, ...files.map(({ path }) => ({ path }))]
  }

  function retry({ path }: Upload) {
    startTransfer(path!, isVideo)
    change(path!, { path })
  }

  const retryFailed = () => failedOf(uploads.value).forEach(retry)
  onSignedIn(retryFailed)

  const remove = (upload: Upload) => (uploads.value = uploads.value.filter((one) => one !== upload))

  const waiting = computed(() => uploads.value.some(isOnItsWay))
  return { add, retry, retryFailed, remove, waiting }
}
