/** The operator's settings for order forms, by the vendor's names, with their default values. */
export const orderOptions = {
  isOpenTicketCoupon: 'F',
  /** "T": coupons must be valid today, instead of on the day of the visit. */
  isOpenTicketCouponUserToday: 'F',
  /** "T": a contact may keep the name that the platform gives to visitors without one. */
  isSubmitOrderNickname: 'F',
  /** The reminder for visitors who choose the day of paid tickets, if the product has none of its own. HTML. */
  otaBookTips: '',
  /** How many seconds visitors must wait before they can confirm a reminder. */
  countdowns: '0',
  /** "T": offers the coupons of all the member's cards, not only those of the current one. */
  isOpenUseAnyCard: 'F',
}

export type OrderOptions = typeof orderOptions
