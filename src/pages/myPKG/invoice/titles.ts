import type { InvoiceTitle, NewInvoiceTitle } from './api'

declare module '@/kit/nav' {
  interface PageEvents {
    /** A title was saved or deleted, or may have been. */
    resfreshInvoiceHeaderList: []
  }
}

/** What the types of titles are called, by their numbers. */
export const titleTypes = { 1: '公司', 2: '个人', 3: '非企业性单位' } as const

export const titleTypeName = (type: number): string => (titleTypes as Record<number, string>)[type] ?? ''

/** Whom the invoice is made out to. */
export const titleName = ({ reimbursedType, userName, companyName }: NewInvoiceTitle): string =>
  (reimbursedType === 2 ? userName : companyName) ?? ''

/** What is wrong with a title, in the words for the visitor; nothing where it can be saved. */
export function findTitleFault(title: NewInvoiceTitle): string | undefined {
  if (!titleName(title).trim()) return '请填写发票抬头'
  if (title.reimbursedType === 1 && !title.taxNumber?.trim()) return '请填写税号'
}

/** The title for an application: the one that was chosen while it is there, at first the default one, or none. */
export function chooseTitle(titles: readonly InvoiceTitle[], chosen: InvoiceTitle['id'] | ''): InvoiceTitle['id'] | '' {
  const title = titles.find(({ id, flag }) => (chosen ? id === chosen : flag))
  return title?.id ?? ''
}
