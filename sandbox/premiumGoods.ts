import type { Background, GoodsTab } from '@/pages/playToolsPKG/enjoyService/api'
import { features, picture } from './server'
import { goods } from './world'

/** The operator's choice of the vendor's goods: paid in money, in points and in both. */

const tab = (id: string, name: string, chosen: (one: (typeof goods)[number]) => boolean): GoodsTab => ({
  id,
  name,
  goodIds: goods.filter(chosen).map((one) => one.id),
})

export default [
  features.post<Background>('/app/premium-goods/queryBackgroundForDetail', () => ({
    backgroundImage: picture('view/90-lake.jpg'),
    title: '霁川尊享服务',
  })),
  features.post<GoodsTab[]>('/app/premium-goods/queryForList', () => [
    tab('1', '尊享精选', () => true),
    tab('2', '积分礼遇', ({ credit }) => credit > 0),
    tab('3', '酒店体验', ({ delivered }) => !delivered),
    tab('4', '即将上线', () => false),
  ]),
]
