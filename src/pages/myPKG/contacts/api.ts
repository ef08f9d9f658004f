import { getStorage } from '@/kit/storage'
import { uploadFile } from '@/kit/transfer'
import { settings } from '@/settings'
import { checkRequest, RequestFailure } from '@/utils/requests/http'

/** Travellers are shared with the picker of the checkouts. */
export * from '@/components/contacts/travellers'

/** The text that the back end recognises on a photo of an identity card. This response has no envelope. */
export interface IdCardReading {
  /** "00005" if the photo isn't clear enough. */
  errorCode: string
  idCard?: string
  name?: string
}

/** Rejects with a `RequestFailure` if there is no response. */
export async function readIdCard(photo: string): Promise<IdCardReading> {
  await checkRequest()
  const address = `${settings.MEMBERS}/merchant/ocr/idCardOcr`
  const headers = { Authorization: getStorage<string>('token') || '' }
  try {
    const { text } = await uploadFile(address, { path: photo, headers })
    return JSON.parse(text) as IdCardReading
  } catch (cause) {
    throw new RequestFailure(`No response from ${address}`, undefined, cause)
  }
}
