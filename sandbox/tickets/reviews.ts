import type { GoodsType, VendorReview } from '@/components/vendorReviews/api'
import { writeReviews, type Opinion } from '../vendorReviews/writing'
import { findScenicArea, tickets, type Ticket } from '../world'

/** Visitors' reviews of the tickets. */

const opinions: Opinion[] = [
  {
    text: '提前一天在手机上买好，到门口直接扫码进，前后不到一分钟。早上八点人还不多，路上能听见鸟叫，拍照也不用等人。建议穿防滑的鞋，石阶上有露水，带一件薄外套就更好了。',
    score: 5,
    pictures: 3,
    reply: '谢谢您的细心分享！清晨确实是最舒服的时段，欢迎换个季节再来看看。',
  },
  { text: '风景很好，值得再来。', score: 5, pictures: 1 },
  {
    text: '带着爸妈和孩子一起来的，工作人员主动帮忙推轮椅，很暖心。',
    score: 5,
    pictures: 2,
    reply: '祝叔叔阿姨身体健康！',
  },
  { text: '周末人有点多，排队大概二十分钟，进去以后就散开了。', score: 4 },
  {
    text: '景色没得说，就是中午吃饭的地方选择少，价格比城里高一点，建议自己带些干粮。洗手间很干净，每隔一段都有饮水点，这一点要表扬。',
    score: 4,
    pictures: 4,
    reply: '感谢建议，我们已在游客中心旁新开了两家平价简餐，下次可以试试。',
  },
  { text: '订单改过一次日期，客服很快就处理好了。', score: 5 },
  { text: '下了一天雨，山上全是雾，什么也没看见。不怪景区，只怪自己没看天气。', score: 3, pictures: 1 },
  { text: '第三次来了，每次都有新发现。', score: 5, reply: '老朋友，欢迎常回来。' },
  { text: '检票口的二维码亮度要调高才能扫，其他都好。', score: 4 },
  {
    text: '本来只想打个卡就走，结果待了大半天。跟着路牌慢慢走，转角就有惊喜，孩子还收集了一路的印章，盖满能换一枚小徽章，开心得不得了。',
    score: 5,
    pictures: 2,
  },
  { text: '停车场离入口有点远，好在有免费摆渡车。', score: 4, reply: '摆渡车每十分钟一班，高峰期会加开。' },
  { text: '', score: 5 },
]

/** The types by which reviews can be filtered. */
export const goodsTypes: GoodsType[] = [
  { goodsType: 'WEEKDAY', goodsTypeName: '平日票' },
  { goodsType: 'WEEKEND', goodsTypeName: '周末票' },
  { goodsType: 'HOLIDAY', goodsTypeName: '节假日票' },
]

/** The number of reviews. A product that is on sale for the first time has none yet. */
function countFor({ id, onSale, scenicId }: Ticket): number {
  if (onSale) return 0
  return scenicId === '1001' ? 42 : (Number(id) * 7) % 33
}

export function ticketReviews(goodsCode?: string): VendorReview[] {
  const ticket = tickets.find((one) => one.goodsCode === goodsCode)
  if (!ticket) return []
  return writeReviews(opinions, {
    seed: Number(ticket.id),
    count: countFor(ticket),
    pictures: findScenicArea(ticket.scenicId)?.imageList ?? [],
  }).map((review, index) => {
    const { goodsTypeName } = goodsTypes[(index + Number(ticket.id)) % goodsTypes.length]!
    return { ...review, goodsTypeName }
  })
}
