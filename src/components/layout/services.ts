/** Buttons that the operator has put together under a heading. */
export interface ServiceGroup {
  name?: string | null
  applicationList: Service[]
}

/** A button: what it is called and shows, and what it opens. */
export interface Service {
  applicationName: string
  icon: string
  type: string
  sourceId: string
}
