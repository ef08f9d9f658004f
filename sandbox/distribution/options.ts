import { address } from '../server'

/** The vendor's switches and texts for its distributors. */
export const options: Record<string, string> = {
  /* the centre */
  isOpenDistributorShop: 'T',
  profitSharingMode4YB: 'F',
  isOpenDistributorMerchant: 'T',

  /* the payment platform, with a hotel and goods in place of its mini programs */
  isOpenAli: 'T',
  aliRoomApp: '2021000000000001,云隐山居订房',
  aliShopApp: '2021000000000002,霁川好物商城',
  aliPayDisRoomLink: address('hotelDetailQRCode?code=VH2001'),
  aliPayDisShopLink: address('shopDetailQRCode?id=84005'),
  aliRoomImg: address('vendor/static/distribution/images/aliRoom.jpg'),
  aliShopImg: address('vendor/static/distribution/images/aliShop.jpg'),

  /* promoting */
  isPromoteMini: 'T',
  isShowCmsRule: 'T',

  /* applying */
  depOnOff: 'T',
  jobOnOff: 'T',
  isOpenCompany: 'F',
  isOpenDisRemark: 'T',
  distributorRule:
    '<h3>怎样赚取佣金</h3><ol><li>分享客房、门票或商品的二维码，好友通过您的分享下单即为您的业绩。</li>' +
    '<li>订单完成七天后佣金结算到账户余额，退款订单不计佣金。</li><li>余额满10元即可提现，集团在1-3个工作日内审核。</li></ol>' +
    '<h3>请不要</h3><p>自买自卖、虚假宣传或低价倒卖。违规账号将被停用，未结算的佣金不再发放。</p>',
  distributorAgreementContent:
    '<p>为向您发放佣金，我们需要核验您的姓名、身份证和银行卡。这些信息仅用于实名认证、结算和依法报税，加密保存，不会用于其他用途。</p>' +
    '<p>您可以随时联系客服查询、更正或删除这些信息；删除后将无法继续提现。</p>',
  distributorAgreementCount: '3',

  /* withdrawing */
  withdrawalRule: '10',
  withdrawalRuleText:
    '<ol><li>单笔提现不少于10元，金额最多保留两位小数。</li><li>提交后集团在1-3个工作日内审核，审核通过即转入您的收款银行卡。</li>' +
    '<li>佣金按国家规定代扣个人所得税，实际到账以银行入账为准。</li><li>审核未通过的金额会退回账户余额，可以再次申请。</li></ol>',

  /* earnings */
  isTicketDistrubution: 'T',
  isOpenMemberCardDistribution: 'T',
  isOpenChuzhiDistribution: 'T',
  isOpenFansDistributor: 'T',
  customizeTabDisMenu: 'room,ticket,shop,combination,fans,chuzhi,member,sxTrip',
}

/** The switches that only the vendor's two `pageSysOption` services return. */
export const pageOptions: Record<string, string> = {
  applyDistributorIsShowGroup: 'F',
  isOpenCombinationDistributor: 'T',
}
