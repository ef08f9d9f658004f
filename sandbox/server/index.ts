/** Everything that a feature's file needs. */
export * from './calls'
export { address, picture } from './addresses'
export { page, sort, vendorPage, type PageQuery, type VendorPageQuery } from './paging'
export { signIn, staff, userRecord, visitors, type StaffMember, type Visitor } from './sessions'
export { refuse } from './refuse'
export { encrypted } from './sm2'
export { state } from './state'
export { stream } from './stream'
