import type { ContentLink } from '@/utils/routeDrop'

/** An activity that a shop's home page advertises: a banner record. */
export interface ShopActivity extends ContentLink {
  name: string
  filePath?: string | null
  /** When a flash sale begins, "YYYY-MM-DD HH:mm:ss". */
  dateProp1?: string | null
}
