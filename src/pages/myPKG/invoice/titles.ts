import { titleTypes } from './api'
import type { InvoiceTitle, NewInvoiceTitle } from './api'

declare module '@/kit/nav' {
  interface PageEvents {
    /** A title was saved or deleted, or may have been. */
    resfreshInvoiceHeaderList: []
  }
}

export const titleTypeNames = {
  [titleTypes.COMPANY]: '公司',
  [titleTypes.PERSON]: '个人',
  [titleTypes.ORGANISATION]: '非企业性单位',
} as const

export const titleTypeName = (type: number): string => (titleTypeNames as Record<number, string>)[type] ?? ''

/** The name to which an invoice is made out. */
export const titleName = ({ reimbursedType, userName, companyName }: NewInvoiceTitle): string =>
  (reimbursedType === titleTypes.PERSON ? userName : companyName) ?? ''

/** Returns the first reason why a title can't be saved, as a message for the visitor. */
export function findTitleFault(title: NewInvoiceTitle): string | undefined {
  if (!titleName(title).trim()) return '请填写发票抬头'
  if (title.reimbursedType === titleTypes.COMPANY && !title.taxNumber?.trim()) return '请填写税号'
}

/**
 * Returns the id of the chosen title, or of the default title if none was chosen. `''` if that title doesn't exist.
 */
export function chooseTitle(titles: readonly InvoiceTitle[], chosen: InvoiceTitle['id'] | ''): InvoiceTitle['id'] | '' {
  const title = titles.find(({ id, flag }) => (chosen ? id === chosen : flag))
  return title?.id ?? ''
}
