import type { PageWindow } from '@/kit/nav'

/**
 * Every page of the app, in the order of its packages. A route that isn't here can't be opened;
 * the page itself is the file of the same path, `/pages/home/main` being `src/pages/home/main.vue`.
 */
export const pages: Record<string, PageWindow> = {
  // main package
  '/pages/home/main': { ownBar: true, tab: true },
  '/pages/noNetwork/main': { ownBar: true },
  '/pages/serve/main': { title: '服务', ownBar: true, tab: true },
  '/pages/video/main': { ownBar: true, tab: true, native: true },
  '/pages/my/main': { ownBar: true, tab: true },

  // pages/ai-customer/chat
  '/pages/ai-customer/chat/main': { title: '智能客服', ownBar: true, noScroll: true },

  // pages/ai-customer/all
  '/pages/ai-customer/all/main': { title: '智能客服', own: true },

  // pages/luckyWheel
  '/pages/luckyWheel/main': { ownBar: true },
  '/pages/luckyWheel/play': { ownBar: true, offline: true, background: '#f4573b' },
  '/pages/luckyWheel/detail': { ownBar: true, offline: true, background: '#f4573b' },
  '/pages/luckyWheel/marlix/index': {},
  '/pages/luckyWheel/marlix/prize-record': { title: '我的中奖记录', refresh: true },
  '/pages/luckyWheel/marlix/prize-detail': { title: '奖品详情', own: true },
  '/pages/luckyWheel/marlix/involved-record': { title: '活动参与', refresh: true },
  '/pages/luckyWheel/marlix/gift-bag': { title: '大礼包' },
  '/pages/luckyWheel/redRain/index': { title: '红包雨' },
  '/pages/luckyWheel/scratchCard/main': { title: '刮刮卡' },

  // pages/shop
  '/pages/shop/main': { ownBar: true, barText: 'white' },

  // pages/scenic
  '/pages/scenic/main': { ownBar: true, barText: 'white', noScroll: true },

  // pages/login
  '/pages/login/main': { title: '登录' },

  // pages/search
  '/pages/search/main': { title: '搜索' },

  // pages/article
  '/pages/article/main': { ownBar: true },

  // pages/openSetting
  '/pages/openSetting/main': { title: '授权引导' },

  // pages/webView
  '/pages/webView/main': { own: 'forceLogin' },

  // pages/pay
  '/pages/pay/main': { title: '支付', own: true },
  '/pages/pay/marlix': { title: '付款', own: true },
  '/pages/pay/pay-success': { title: '支付成功', offline: true, own: true },

  // pages/appointment
  '/pages/appointment/main': { title: '门票预购', refresh: true },

  // pages/plexa
  '/pages/plexa/pages/questionnaire': { ownBar: true },
  '/pages/plexa/pages/wechat': { ownBar: true },

  // pages/indexPKG
  '/pages/indexPKG/album/main': { title: '相册' },
  '/pages/indexPKG/culture/main': { title: '文化', ownBar: true },
  '/pages/indexPKG/culture/marlix': { title: 'Velmora文创', ownBar: true },
  '/pages/indexPKG/good/marlix': { title: '商品列表', ownBar: true },
  '/pages/indexPKG/productRecomment/main': { title: '产品推荐' },
  '/pages/indexPKG/cultureDetail/main': { ownBar: true },
  '/pages/indexPKG/vmCulture/main': { title: 'Velmora文化', ownBar: true },
  '/pages/indexPKG/reservation/main': { title: '预约服务' },
  '/pages/indexPKG/pms/main': { title: '品美食' },
  '/pages/indexPKG/pms/marlix': { title: '品美食', ownBar: true },
  '/pages/indexPKG/pmsDetail/main': { ownBar: true },
  '/pages/indexPKG/strategyDetail/main': { ownBar: true },
  '/pages/indexPKG/notice/main': { title: '公告' },
  '/pages/indexPKG/globalSearch/main': { title: '搜索' },
  '/pages/indexPKG/festivalActivities/main': {},
  '/pages/indexPKG/festivalActivities/detail': { title: '活动介绍', ownBar: true },
  '/pages/indexPKG/festivalActivities/signUp': { title: '活动报名' },
  '/pages/indexPKG/festivalActivities/signUpList': { title: '活动报名记录' },
  '/pages/indexPKG/hotel/main': { ownBar: true },
  '/pages/indexPKG/hotelDetail/main': { ownBar: true, barText: 'white' },
  '/pages/indexPKG/shopingDetail/main': { ownBar: true, barText: 'white' },
  '/pages/indexPKG/foods/main': { ownBar: true },
  '/pages/indexPKG/tripDetail/main': { ownBar: true },
  '/pages/indexPKG/parkDetail/main': { title: '停车场' },
  '/pages/indexPKG/travelDetail/main': { ownBar: true },
  '/pages/indexPKG/foodsDetail/main': { ownBar: true, barText: 'white' },
  '/pages/indexPKG/recreationDetail/main': { ownBar: true, barText: 'white' },
  '/pages/indexPKG/scenicSpots/main': { ownBar: true, barText: 'white', refresh: true },
  '/pages/indexPKG/strategy/main': { ownBar: true },
  '/pages/indexPKG/strategyList/main': {},
  '/pages/indexPKG/spotVideos/main': { title: '精彩视频' },
  '/pages/indexPKG/videoPlay/main': { title: '视频播放' },
  '/pages/indexPKG/scenicCulture/main': { title: '景区文化详情' },
  '/pages/indexPKG/spotCultures/main': { title: '景区文化' },
  '/pages/indexPKG/education/main': { ownBar: true },
  '/pages/indexPKG/education/menu': { title: '研学分类' },
  '/pages/indexPKG/education/calendar': { title: '研学日历', ownBar: true },
  '/pages/indexPKG/education/group': { ownBar: true },
  '/pages/indexPKG/education/group-detail': { ownBar: true, barText: 'white' },
  '/pages/indexPKG/news/main': { ownBar: true, barText: 'white' },
  '/pages/indexPKG/news/list': { title: 'Velmora资讯', ownBar: true },

  // pages/scenicPKG
  '/pages/scenicPKG/hotScenic/main': { ownBar: true },
  '/pages/scenicPKG/detail/main': { ownBar: true },
  '/pages/scenicPKG/detailMore/main': {},
  '/pages/scenicPKG/noticeDetail/main': {},
  '/pages/scenicPKG/shop/main': { ownBar: true },
  '/pages/scenicPKG/my/main': { ownBar: true },
  '/pages/scenicPKG/live/main': { title: '直播' },
  '/pages/scenicPKG/liveDetail/main': { title: '直播' },
  '/pages/scenicPKG/liveNull/main': { title: '直播' },
  '/pages/scenicPKG/consumeCode/main': { title: '预约核销' },
  '/pages/scenicPKG/ai-customer/chat/main': { title: '智能客服', ownBar: true, noScroll: true },
  '/pages/scenicPKG/ai-customer/all/main': { title: '智能客服', own: true },
  '/pages/scenicPKG/marlixTicket/info': { ownBar: true },
  '/pages/scenicPKG/marlixTicket/evaluate': { title: '全部评价' },
  '/pages/scenicPKG/marlixTicket/ticketOrder': { ownBar: true },
  '/pages/scenicPKG/marlixTicket/ticketOrderInfo': { title: '订单详情', offline: true, own: true },
  '/pages/scenicPKG/marlixTicket/ticketList': { title: '景区' },
  '/pages/scenicPKG/marlixTicket/pack': { ownBar: true },
  '/pages/scenicPKG/marlixTicket/packOrderDetail': { offline: true, own: true },
  '/pages/scenicPKG/secondSale/main': { title: '景区二消' },
  '/pages/scenicPKG/park/main': { title: '停车场' },
  '/pages/scenicPKG/park/car': { title: '车辆管理' },
  '/pages/scenicPKG/park/recommend': { title: '停车场推荐' },
  '/pages/scenicPKG/park/pay': { title: '支付', own: true },
  '/pages/scenicPKG/park/pay-success': { title: '支付成功', offline: true, own: true },
  '/pages/scenicPKG/park/license-plate': { title: '车牌', own: 'plate' },

  // pages/shopPKG
  '/pages/shopPKG/hotProduct/main': { ownBar: true },
  '/pages/shopPKG/mp/main': { ownBar: true },
  '/pages/shopPKG/hotel/main': { ownBar: true },
  '/pages/shopPKG/shopMenu/main': { title: '分类' },
  '/pages/shopPKG/shopDetail/main': { title: '商品详情' },
  '/pages/shopPKG/tourBus/main': { title: '旅游大巴' },
  '/pages/shopPKG/shopSearch/main': { ownBar: true },
  '/pages/shopPKG/storeDetail/main': { ownBar: true },
  '/pages/shopPKG/storeIntro/main': { ownBar: true },
  '/pages/shopPKG/voucherDetail/main': { title: '凭证详情', offline: true },
  '/pages/shopPKG/integralProduct/main': { title: '积分商城' },
  '/pages/shopPKG/shoppingCart/main': { title: '购物车' },
  '/pages/shopPKG/marlix/detail': { title: '商品详情' },
  '/pages/shopPKG/marlix/lumpDetail': { title: '拼团商品详情' },
  '/pages/shopPKG/marlix/lumpList': { title: '拼团商品列表_测试取值用' },
  '/pages/shopPKG/marlix/confirm': { title: '确认订单' },
  '/pages/shopPKG/marlix/order': { title: '订单详情', refresh: true, offline: true, own: true },
  '/pages/shopPKG/marlix/logistics': { title: '物流信息', own: true },
  '/pages/shopPKG/marlix/refund': { title: '申请退款', own: true },
  '/pages/shopPKG/marlix/refund-detail': { title: '退款记录', own: true },
  '/pages/shopPKG/pointsMall/main': { title: '积分兑换' },
  '/pages/shopPKG/marlix/flash': { ownBar: true },

  // pages/playToolsPKG
  '/pages/playToolsPKG/jq/main': { ownBar: true },
  '/pages/playToolsPKG/around/main': { ownBar: true },
  '/pages/playToolsPKG/enjoyService/main': { ownBar: true, refresh: true },
  '/pages/playToolsPKG/seenDetail/main': {},
  '/pages/playToolsPKG/seenList/main': { title: '区域风采' },
  '/pages/playToolsPKG/dzy/main': { ownBar: true },
  '/pages/playToolsPKG/dzy/selectList': { title: '选择线路' },
  '/pages/playToolsPKG/dzyDetail/main': { title: '详情', own: 'id' },
  '/pages/playToolsPKG/jpxl/main': { ownBar: true },
  '/pages/playToolsPKG/jpxlDetail/main': { title: '路线推荐', ownBar: true, own: 'dzyId' },
  '/pages/playToolsPKG/gw/main': { ownBar: true },
  '/pages/playToolsPKG/jd/main': { ownBar: true },
  '/pages/playToolsPKG/jddk/main': { title: '景点打卡', native: true },
  '/pages/playToolsPKG/jddk/recommendPoints': { ownBar: true },
  '/pages/playToolsPKG/jddk/pointDetail': { title: '点位详情' },
  '/pages/playToolsPKG/jddk/posterDetail': { title: '打卡详情' },
  '/pages/playToolsPKG/jddkHistory/main': { ownBar: true },
  '/pages/playToolsPKG/lxs/main': { ownBar: true },
  '/pages/playToolsPKG/trip/main': { ownBar: true },
  '/pages/playToolsPKG/wbcg/main': { ownBar: true },
  '/pages/playToolsPKG/wbcgDetail/main': { title: '场馆详情' },
  '/pages/playToolsPKG/xcy/main': { ownBar: true },
  '/pages/playToolsPKG/xcyDetail/main': { title: '乡村游详情' },
  '/pages/playToolsPKG/ylcs/main': { ownBar: true },
  '/pages/playToolsPKG/dynamic/main': { title: '新闻资讯' },
  '/pages/playToolsPKG/dynamicDetail/main': { title: '资讯详情' },
  '/pages/playToolsPKG/vmInfo/main': { title: 'Velmora资讯' },
  '/pages/playToolsPKG/vmInfoDetail/main': { title: 'Velmora资讯详情' },
  '/pages/playToolsPKG/schedule/main': { ownBar: true, barText: 'white' },
  '/pages/playToolsPKG/schedule/select': { title: '行程助手' },
  '/pages/playToolsPKG/schedule/dzySelect': { title: '定制游', own: true },
  '/pages/playToolsPKG/traffic/main': { title: '交通出行' },

  // pages/h5PKG
  '/pages/h5PKG/h5Generator/main': { title: 'Velmora旅游' },
  '/pages/h5PKG/h5Generator/transfer': {},
  '/pages/h5PKG/h5Map/main': { title: '导游导览' },
  '/pages/h5PKG/h5Map/transfer': {},
  '/pages/h5PKG/transfer': {},

  // pages/servicePKG
  '/pages/servicePKG/complaint/main': { title: '投诉' },
  '/pages/servicePKG/complaintIndex/main': { title: '在线投诉' },
  '/pages/servicePKG/complaintDetails/main': { title: '投诉详情', own: true },
  '/pages/servicePKG/complaintMore/main': { title: '我的投诉' },
  '/pages/servicePKG/complaintTo/main': { title: '我要投诉', own: 'orderId' },
  '/pages/servicePKG/guideDetails/main': { title: '导游详情' },
  '/pages/servicePKG/guideMore/main': { ownBar: true },
  '/pages/servicePKG/rescueMap/main': { title: '一键救援', native: true, offline: true },
  '/pages/servicePKG/rescue/main': { title: '一键救援', offline: true },

  // pages/myPKG
  '/pages/myPKG/order/main': { title: '我的订单', refresh: true },
  '/pages/myPKG/order/marlix': { title: '我的订单', refresh: true },
  '/pages/myPKG/order/redirect': { title: '查询中…', own: true },
  '/pages/myPKG/order/detail': { title: '订单详情', offline: true, own: true },
  '/pages/myPKG/order/order-pay': { title: '订单支付' },
  '/pages/myPKG/order/cart-pay': { title: '订单支付', own: true },
  '/pages/myPKG/order/refund': { title: '申请退款', own: true },
  '/pages/myPKG/order/refund-detail': { title: '退款详情', own: true },
  '/pages/myPKG/order/pay-success': { title: '支付成功', offline: true },
  '/pages/myPKG/order/logistics': { title: '物流信息', own: true },
  '/pages/myPKG/feedback/main': { title: '意见反馈' },
  '/pages/myPKG/myFeedback/main': { title: '我的反馈' },
  '/pages/myPKG/settings/main': { title: '设置' },
  '/pages/myPKG/setUserProfile/main': { title: '修改头像昵称' },
  '/pages/myPKG/memberInfo/main': { title: '完善个人信息' },
  '/pages/myPKG/memberCard/main': { title: '储值卡' },
  '/pages/myPKG/memberCard/forgetPassword': { title: '忘记密码' },
  '/pages/myPKG/memberCard/setNewPassword': { title: '设置新密码' },
  '/pages/myPKG/memberCard/memberListPoint': { title: '积分列表' },
  '/pages/myPKG/memberCard/discountList': { title: '优惠券列表' },
  '/pages/myPKG/memberCard/discountDetail': { title: '优惠券详情', offline: true, own: true },
  '/pages/myPKG/memberCard/memberCardPayCode': { title: '会员卡二维码', offline: true },
  '/pages/myPKG/memberCard/memberCardInfo': { title: '会员卡详情' },
  '/pages/myPKG/memberCard/memberCardTips': { title: '储值卡规则说明' },
  '/pages/myPKG/memberCard/consumerBind': { title: '消费卡绑定' },
  '/pages/myPKG/memberCard/consumerList': { title: '我的会员卡' },
  '/pages/myPKG/memberCard/sign': { title: '签到' },
  '/pages/myPKG/memberRecord/main': { title: '积分/经验值明细' },
  '/pages/myPKG/memberRights/main': { title: '会员权益' },
  '/pages/myPKG/memberRights/infos': { title: '会员说明' },
  '/pages/myPKG/recharge/main': { title: '会员充值' },
  '/pages/myPKG/recharge/detail-list': { title: '余额变动明细' },
  '/pages/myPKG/memberRule/main': { title: '等级规则' },
  '/pages/myPKG/memberCenter/main': { ownBar: true },
  '/pages/myPKG/writeFeedback/main': { title: '意见反馈' },
  '/pages/myPKG/cooperation/main': { title: '合作入驻' },
  '/pages/myPKG/invoice/main': { title: '订单发票', barText: 'white', barColor: '#9194FA' },
  '/pages/myPKG/invoice/add-invoice': { title: '新增开票', barText: 'white', barColor: '#9194FA', own: 'orderId' },
  '/pages/myPKG/invoice/add-header': { title: '新增发票抬头', barText: 'white', barColor: '#9194FA', own: 'id' },
  '/pages/myPKG/invoice/invoice-records': { title: '开票记录', barText: 'white', barColor: '#9194FA' },
  '/pages/myPKG/invoice/record-detail': { title: '开票详情', barText: 'white', barColor: '#9194FA', own: true },
  '/pages/myPKG/contacts/main': { title: '常用联系人' },
  '/pages/myPKG/contacts/addAddr': { title: '收货地址管理', own: 'id' },
  '/pages/myPKG/contacts/addContacts': { title: '出行信息管理', own: 'contactId' },
  '/pages/myPKG/shopEvaluate/main': { title: '评价' },
  '/pages/myPKG/shopEvaluateTo/main': { title: '评价', own: true },
  '/pages/myPKG/evaluate/list': { title: '评价列表', barColor: '#F4F6F9' },
  '/pages/myPKG/evaluate/add': { title: '评价', own: 'orderNo' },
  '/pages/myPKG/jdShop/main': { title: '京东购物' },
  '/pages/myPKG/jdShop/pay-mini': { title: '付款', own: true },
  '/pages/myPKG/tkExchange/main': { title: '兑换专区' },
  '/pages/myPKG/tkExchange/rule': { title: '规则说明' },
  '/pages/myPKG/availableCoupon/main': { ownBar: true },
  '/pages/myPKG/exchangeGoods/main': { title: '兑换专区', own: true },
  '/pages/myPKG/exchangeGoods/detail': { title: '兑换详情', own: true },
  '/pages/myPKG/exchangeGoods/exchange': { title: '兑换', own: true },
  '/pages/myPKG/exchangeGoods/result': { title: '兑换结果', own: true },
  '/pages/myPKG/invite/main': { title: '邀请好友' },
  '/pages/myPKG/invite/register': { title: '注册' },

  // pages/questionnairePKG
  '/pages/questionnairePKG/questionnaire/main': { title: '问卷调查' },
  '/pages/questionnairePKG/look/main': { title: '问卷调查' },
  '/pages/questionnairePKG/guild/main': { title: '选择单位(工会)' },
  '/pages/questionnairePKG/travel/main': { title: '选择旅行社' },

  // pages/couponPKG
  '/pages/couponPKG/coupon/main': { ownBar: true },
  '/pages/couponPKG/couponPackage/main': { title: '优惠券' },
  '/pages/couponPKG/couponPackage/coupon-goods': { title: '优惠商品' },
  '/pages/couponPKG/cpList/main': { ownBar: true },
  '/pages/couponPKG/cpRob/main': { ownBar: true },
  '/pages/couponPKG/cpRule/main': { ownBar: true },
  '/pages/couponPKG/myCpList/main': { title: '我的券包' },
  '/pages/couponPKG/promoCode/main': { title: '优惠码领取' },

  // pages/appointmentPKG
  '/pages/appointmentPKG/scenicDetails/main': { title: '景区详情' },
  '/pages/appointmentPKG/jdDetail/main': { title: '景区详情' },
  '/pages/appointmentPKG/reserve/main': { title: '填写预约信息' },
  '/pages/appointmentPKG/particulars/main': { title: '预约单详情', offline: true, own: true },
  '/pages/appointmentPKG/list/main': { title: '我的预约', refresh: true },

  // pages/hotelPKG
  '/pages/hotelPKG/home/main': { ownBar: true },
  '/pages/hotelPKG/city/main': { title: '选择城市' },
  '/pages/hotelPKG/search/main': { title: '搜索' },
  '/pages/hotelPKG/keyword/index': { title: '关键字搜索' },
  '/pages/hotelPKG/keyword/list': {},
  '/pages/hotelPKG/favorites/index': { title: '酒店收藏' },
  '/pages/hotelPKG/hotelDetail/main': { title: '酒店详情', ownBar: true },
  '/pages/hotelPKG/hotelDetail/hotelImg': { title: '酒店图片' },
  '/pages/hotelPKG/hotelDetail/facilityDetails': { ownBar: true },
  '/pages/hotelPKG/order/confirm': { title: '订单确认' },
  '/pages/hotelPKG/order/list': { title: '我的订单', refresh: true },
  '/pages/hotelPKG/order/refund': { title: '退款申请', barColor: '#F4F6F9', own: true },
  '/pages/hotelPKG/order/detail': { ownBar: true, own: true },

  // pages/checkedPKG
  '/pages/checkedPKG/homePage/main': { title: '检票核销', offline: true },
  '/pages/checkedPKG/login/main': { title: 'OrvantoTessaro' },
  '/pages/checkedPKG/timeScreen/main': { title: '时间筛选' },
  '/pages/checkedPKG/checkDetail/main': { title: '详情' },

  // pages/member
  '/pages/member/main': { ownBar: true },
  '/pages/member/new': { ownBar: true },

  // pages/trip
  '/pages/trip/main': { title: '行程' },

  // pages/foods
  '/pages/foods/main': { title: '美食' },

  // pages/guide
  '/pages/guide/main': { title: '导游列表', refresh: true },
  '/pages/guide/detail': { ownBar: true },
  '/pages/guide/place-order': { ownBar: true },
  '/pages/guide/order-list': { title: '我的订单', refresh: true },
  '/pages/guide/order-detail': { ownBar: true, refresh: true, offline: true, own: true },
  '/pages/guide/admin/order-list': { title: '导游订单', ownBar: true, refresh: true },
  '/pages/guide/admin/order-detail': { title: '导游订单详情', ownBar: true, refresh: true, own: true },
  '/pages/guide/admin/income': { title: '我的收入', ownBar: true, refresh: true },

  // pages/ugcPKG
  '/pages/ugcPKG/shortVideo/main': { ownBar: true, background: '#000' },
  '/pages/ugcPKG/main/index': { title: '游记', ownBar: true },
  '/pages/ugcPKG/main/subscribe': { title: '我的关注', ownBar: true },
  '/pages/ugcPKG/main/edit': { title: '编辑资料', ownBar: true },
  '/pages/ugcPKG/main/edit-info': { title: '编辑资料', ownBar: true },
  '/pages/ugcPKG/my/index': { ownBar: true },
  '/pages/ugcPKG/create/main': { ownBar: true, own: 'id' },
  '/pages/ugcPKG/strategyDetail/main': { ownBar: true },

  // pages/distributor
  '/pages/distributor/distributorApply': { title: '分销申请' },
  '/pages/distributor/applyTips': { title: '分销申请状态' },
  '/pages/distributor/myFans': { title: '我的粉丝', ownBar: true },
  '/pages/distributor/distributorIndex': { title: '分销', ownBar: true },
  '/pages/distributor/achievement': { title: '我的业绩', ownBar: true },
  '/pages/distributor/exchange': { title: '提现', ownBar: true },
  '/pages/distributor/cashRecords': { title: '提现记录' },
  '/pages/distributor/exchangeTips': { title: '提现成功' },
  '/pages/distributor/bindingCard': { title: '实名认证' },
  '/pages/distributor/bindingBankCard': { title: '实名认证' },
  '/pages/distributor/developmentFans': { title: '发展粉丝' },
  '/pages/distributor/becomeFans': { title: '成为粉丝' },
  '/pages/distributor/distributorRule': { title: '分销规则' },
  '/pages/distributor/noviceGuidance': { title: '新手教程' },
  '/pages/distributor/agreement': { title: '分销协议' },
  '/pages/distributor/distributorRank': { title: '分销排行榜', ownBar: true },
  '/pages/distributor/roomExtension': { title: '客房推广' },
  '/pages/distributor/distributorGoods': { title: '商品推广' },
}

/** The page that a cold start opens. */
export const homeRoute = '/pages/home/main'
