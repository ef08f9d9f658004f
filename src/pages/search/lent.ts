/**
 * The search page has no search of its own. It uses the search of the list page that opened it, through members
 * of that page's object: `usePage({ searchMethod, searchData })` is all that a list page needs.
 */
declare module '@/kit/nav' {
  interface PageMembers {
    /**
     * Searches for a keyword and passes the results to `deliver`, with the name of the field that rows show as their
     * title ("name" if missing). Return the request's promise: a search that ends without calling `deliver` has failed.
     */
    searchMethod(keyword: string, deliver: (records: readonly object[], titleField?: string) => void): Promise<unknown>
    /** Takes the chosen record, and the search page stays open. Without this member, the search page closes. */
    clickList(record: object): unknown
    /** The record that was chosen last. */
    searchData: object
  }
}

export {}
