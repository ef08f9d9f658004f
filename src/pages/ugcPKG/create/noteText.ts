import { plainText } from '@/utils/plainText'

/** Whether a text has neither words nor pictures, whatever markup the editor has left behind. */
export const isEmptyText = (html: string): boolean =>
  !/<(img|video|audio)\b/i.test(html) && !plainText(html).replace(/[\s\u200b-\u200d\ufeff]/g, '')
