/**
 * The search page has no search of its own: the list page that opens it lends its own, through members of its page
 * object. `usePage({ searchMethod, searchData })` is all that a list page needs.
 */
declare module '@/kit/nav' {
  interface PageMembers {
    /**
     * Searches for a keyword and delivers what was found, with the name of the field that rows show as their title
     * ("name" if missing). Return the request's promise: a search that ends without delivering has failed.
     */
    searchMethod(keyword: string, deliver: (records: readonly object[], titleField?: string) => void): Promise<unknown>
    /** Takes a picked record; the search page then stays open. Without this member it closes. */
    clickList(record: object): unknown
    /** The record that was picked last. */
    searchData: object
  }
}

export {}
