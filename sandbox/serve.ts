import type { Service, ServiceGroup } from '@/components/layout/services'
import { app, picture } from './server'
import { areas, pageLink, scenicAreas } from './world'

const service = (
  applicationName: string,
  icon: string,
  link: string | Pick<Service, 'type' | 'sourceId'>,
): Service => ({
  applicationName,
  icon: picture(`icon/${icon}.png`),
  ...(typeof link === 'string' ? pageLink(link) : link),
})

const groups: ServiceGroup[] = [
  {
    name: '出行预订',
    applicationList: [
      service('景区门票', 'ticket-orange', '/pages/scenicPKG/marlixTicket/ticketList'),
      service('酒店民宿', 'hotel-blue', '/pages/hotelPKG/home/main'),
      service('入园预约', 'reserve-green', '/pages/appointment/main'),
      service('旅游大巴', 'bus-teal', '/pages/shopPKG/tourBus/main'),
      service('找导游', 'guide-red', '/pages/guide/main'),
      service('行程助手', 'trip-violet', '/pages/playToolsPKG/schedule/main'),
      service('特色美食', 'food-gold', '/pages/indexPKG/foods/main'),
      service('霁川好物', 'shop-pink', '/pages/shop/main'),
    ],
  },
  {
    name: '景区里用得上',
    applicationList: [
      service('我的预约', 'reserve-blue', '/pages/appointmentPKG/list/main'),
      service('停车场', 'parking-blue', '/pages/scenicPKG/park/recommend'),
      service('景点打卡', 'checkin-red', '/pages/playToolsPKG/jddk/main'),
      service('附近', 'nearby-teal', '/pages/playToolsPKG/around/main'),
      service('景区直播', 'live-violet', '/pages/scenicPKG/live/main'),
      service('交通出行', 'traffic-green', '/pages/playToolsPKG/traffic/main'),
      service('新闻资讯', 'news-orange', '/pages/playToolsPKG/dynamic/main'),
      service('Velmora资讯', 'book-blue', '/pages/playToolsPKG/vmInfo/main'),
      service('尊享服务', 'vip-gold', '/pages/playToolsPKG/enjoyService/main'),
      service('分销中心', 'share-red', '/pages/distributor/distributorIndex'),
      service('邀请有礼', 'gift-pink', '/pages/myPKG/invite/main?id=spring'),
    ],
  },
  {
    name: '地图上找',
    applicationList: [
      service('景区', 'scenic-green', '/pages/playToolsPKG/jq/main'),
      service('文博场馆', 'culture-violet', '/pages/playToolsPKG/wbcg/main'),
      service('酒店', 'hotel-blue', '/pages/playToolsPKG/jd/main'),
      service('乡村游', 'tea-teal', '/pages/playToolsPKG/xcy/main'),
      service('购物', 'shopping-pink', '/pages/playToolsPKG/gw/main'),
      service('娱乐场所', 'entertainment-orange', '/pages/playToolsPKG/ylcs/main'),
      service('旅行社', 'tour-gold', '/pages/playToolsPKG/lxs/main'),
      service('交通服务', 'traffic-blue', '/pages/playToolsPKG/trip/main'),
    ],
  },
  {
    name: '读懂霁川',
    applicationList: [
      service('旅游攻略', 'map-orange', '/pages/indexPKG/strategy/main'),
      service('游客游记', 'camera-teal', '/pages/ugcPKG/main/index'),
      service('精选路线', 'route-green', '/pages/playToolsPKG/jpxl/main'),
      service('我的定制游', 'flag-teal', '/pages/playToolsPKG/dzy/main'),
      service('地方文化', 'lantern-red', '/pages/indexPKG/culture/main'),
      service('区域风采', 'mountain-green', '/pages/playToolsPKG/seenList/main'),
      service('文化馆', 'museum-gold', '/pages/indexPKG/vmCulture/main'),
      service('品美食', 'bowl-pink', '/pages/indexPKG/pms/main'),
      service('美食商家', 'bag-teal', '/pages/indexPKG/pms/marlix'),
      service('徒步手册', 'document-green', { type: 'article_pdf', sourceId: '8301' }),
      service('游客问卷', 'edit-blue', { type: 'questionnaire', sourceId: '9701' }),
      service('疗休养登记', 'group-violet', { type: 'questionnaire', sourceId: '9702' }),
      service('我的问卷', 'list-teal', { type: 'questionnaire-look', sourceId: '' }),
    ],
  },
  {
    name: '好玩好住',
    applicationList: [
      service('当地活动', 'festival-red', '/pages/indexPKG/festivalActivities/main'),
      service('我的报名', 'list-blue', '/pages/indexPKG/festivalActivities/signUpList'),
      service('演艺日历', 'calendar-violet', '/pages/indexPKG/reservation/main'),
      service('智慧研学', 'education-green', '/pages/indexPKG/education/main'),
      service('必住酒店', 'hotel-gold', '/pages/indexPKG/hotel/main?api=%2FmustHotel%2FqueryForAppPage'),
      service('酒店名录', 'list-orange', '/pages/indexPKG/hotel/main'),
      service('酒店收藏', 'star-gold', '/pages/hotelPKG/favorites/index'),
      service('玩水去处', 'mountain-teal', '/pages/indexPKG/scenicSpots/main?id=5402'),
      service('停车示例', 'parking-pink', '/pages/indexPKG/parkDetail/main'),
    ],
  },
  {
    name: '领券优惠',
    applicationList: [
      service('抢消费券', 'coupon-red', { type: 'coupon_activity_group', sourceId: '7601' }),
      service('我的券包', 'bag-gold', '/pages/couponPKG/myCpList/main'),
      service('平台券', 'coupon-blue', '/pages/couponPKG/myCpList/main?tabIndex=1'),
      service('满减券', 'coupon-pink', '/pages/couponPKG/myCpList/main?tabIndex=2'),
      service('优惠券', 'coupon-orange', '/pages/couponPKG/couponPackage/main'),
      service('茶农助力券', 'tea-green', '/pages/couponPKG/promoCode/main?id=7402'),
    ],
  },
  {
    name: '玩游戏赢好礼',
    applicationList: [
      service('幸运大转盘', 'gift-red', '/pages/luckyWheel/marlix/index?code=wheel'),
      service('红包雨', 'coupon-red', '/pages/luckyWheel/redRain/index?code=rain'),
      service('刮刮乐', 'edit-gold', '/pages/luckyWheel/scratchCard/main?code=scratch'),
      service('出游大礼包', 'gift-pink', '/pages/luckyWheel/marlix/gift-bag?code=bag'),
      service('转盘预告', 'gift-blue', '/pages/luckyWheel/marlix/index?code=wheel-soon'),
      service('往期转盘', 'gift-teal', '/pages/luckyWheel/marlix/index?code=wheel-over'),
      service('我参与的活动', 'list-violet', '/pages/luckyWheel/marlix/involved-record'),
      service('登高抽奖', 'mountain-red', { type: 'lucky_draw', sourceId: '3701' }),
      service('天天抽奖', 'festival-gold', { type: 'lucky_draw', sourceId: '3702' }),
      service('冰雪季抽奖', 'calendar-blue', { type: 'lucky_draw', sourceId: '3703' }),
      service('我的抽奖', 'list-red', '/pages/luckyWheel/main'),
    ],
  },
  {
    name: '需要帮助',
    applicationList: [
      service('一键救援', 'rescue-red', '/pages/servicePKG/rescue/main'),
      service('在线投诉', 'message-orange', '/pages/servicePKG/complaintIndex/main'),
      service('投诉', 'phone-violet', '/pages/servicePKG/complaint/main'),
      service('导游名录', 'guide-green', '/pages/servicePKG/guideMore/main'),
      service('智能客服', 'robot-blue', '/pages/ai-customer/chat/main'),
      service('意见反馈', 'feedback-teal', '/pages/myPKG/feedback/main'),
    ],
  },
  {
    name: '工作人员',
    applicationList: [service('检票核销', 'scan-green', '/pages/checkedPKG/homePage/main')],
  },
]

/** The buttons of the service tab. Each area begins with its own sights. */
export default [
  app.post<ServiceGroup[], { areaCode: string }>('/application-group/queryForList', ({ params }) => {
    const area = areas.find(({ areaCode }) => areaCode === params.areaCode)
    const sights = scenicAreas.filter(({ areaCode, status }) => areaCode === params.areaCode && status === 1)
    const own = sights.map(({ id, name, coverUrl }): Service => ({
      applicationName: name,
      icon: `${coverUrl}?size=small`,
      type: 'scenic',
      sourceId: id,
    }))
    return own.length ? [{ name: `玩在${area?.name}`, applicationList: own }, ...groups] : groups
  }),
]
