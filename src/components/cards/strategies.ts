/** A travel guide that a visitor wrote. */
export interface Strategy {
  id: string
  name?: string
  indexImg?: string[] | null
  placeName?: string | null
  applyUserAvatar?: string
  applyUserName?: string
  liked?: boolean
  thumbsUpNum?: number
}
