/** What the operator can set for order forms, by the vendor's names, and what holds until then. */
export const orderOptions = {
  isOpenTicketCoupon: 'F',
  /** Coupons must be valid today, instead of on the day of the visit. */
  isOpenTicketCouponUserToday: 'F',
  /** "T": the platform's name for visitors without one will do as a contact's name. */
  isSubmitOrderNickname: 'F',
  /** HTML that is told with every order. */
  otaBookTips: '',
  /** How many seconds a reminder must be read. */
  countdowns: '0',
  /** Coupons of all the member's cards count, not only of the current one's. */
  isOpenUseAnyCard: 'F',
}

export type OrderOptions = typeof orderOptions
