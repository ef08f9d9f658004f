import { textOf } from '@/utils/requests/oddAnswers'

/** A code in an order's record, with which staff redeem it. `codeType` and `status` may be numbers or strings. */
export interface WriteOffCode {
  /** The text of a QR code. */
  code?: string | null
  /** 2: `code` is a JPEG picture in Base64 instead. */
  codeType?: number | string | null
  /** 1: used. */
  status?: number | string | null
  /** A second code, to be read out or typed. */
  assistCode?: string | null
}

/** Converts an order's codes for display. */
export const shownCodes = (codes: readonly (WriteOffCode | null)[] | null | undefined) =>
  (Array.isArray(codes) ? codes : [])
    .filter((record) => record?.code || record?.assistCode)
    .map((record) => {
      const { code, codeType, status, assistCode } = record!
      const isPicture = Number(codeType) === 2
      return {
        text: isPicture ? '' : textOf(code),
        picture: isPicture && code ? `data:image/jpeg;base64,${code}` : '',
        used: Number(status) === 1,
        assistCode,
      }
    })
