/** A news item as lists have it. */
export interface NewsItem {
  id: string
  title?: string | null
  /** The publisher. */
  source?: string | null
  /** "YYYY-MM-DD HH:mm:ss" */
  publishTime?: string | null
  /** How a list shows it; see `Placard`. */
  template?: number | null
  imgUrl?: (string | null)[] | null
}
