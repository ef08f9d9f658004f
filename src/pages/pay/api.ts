/** A way in which the vendor lets an order be paid. */
export interface VendorPayWay {
  /** "wechat_mini_app", "wechat_h5", "h5_alipay". */
  payType: string
}

/** What the messaging platform is asked to collect, signed by the pay service and passed on as it stands. */
export interface SignedPayment {
  timeStamp: string
  nonceStr: string
  package: string
  signType: string
  paySign: string
  /** The sandbox names its payments, so that a browser can stand in for the platform. Amount in yuan. */
  tryOut?: { id: string; amount: number }
}
