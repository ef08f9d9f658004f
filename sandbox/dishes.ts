import type { Dish, DishKind, FoodMerchant, FoodProfile } from '@/pages/indexPKG/pms/api'
import { html } from './reading/html'
import { app, features, page, picture, type PageQuery } from './server'
import { findArea, type Area } from './world'

/** The destination's dishes. Only 霁城, 云隐 and 鹿溪 have a profile. */

interface FullDish extends Dish {
  kind: string
  areaCode: string
  imgUrl: string[]
  richText: string
  storeIds: string[]
}

const kinds: DishKind[] = [
  { id: '7601', name: '早饭' },
  { id: '7602', name: '大菜' },
  { id: '7603', name: '点心' },
  { id: '7604', name: '还没有菜' },
]

const dish = (
  id: string,
  name: string,
  [area, kind, look]: [Area['name'], string, string],
  briefing: string,
  storeIds: string[],
): FullDish => ({
  id,
  name,
  kind,
  briefing,
  storeIds,
  areaCode: findArea(area)!.areaCode,
  indexImg: picture(`food/${id}-${look}.jpg`),
  imgUrl: [picture(`food/${id}-${look}.jpg`), picture(`food/${id}-2-${look}.jpg`)],
  popularityNum: Number(id) % 4 ? (Number(id) % 97) * 31 : null,
  telephone: Number(id) % 3 ? `0850-557${id}` : null,
  richText: html(
    briefing,
    storeIds.length ? '做法家家不同，下面这几家我们都吃过。' : '做法家家不同，您可以多试几家。',
    `food/${id}-3-${look}.jpg`,
  ),
})

const everywhere = Array.from({ length: 16 }, (_, index) => `${7001 + index}`)

export const dishes = [
  dish('7501', '蒿菜社饭', ['霁城', '7601', 'rice'], '糯米、腊肉和春天的蒿菜，一年只蒸两个月。', everywhere),
  dish('7502', '米豆腐', ['霁城', '7601', 'noodles'], '碱水米浆切块，酸萝卜和辣椒自己加。', ['7002']),
  dish('7503', '红酸汤鱼', ['鹿溪', '7602', 'fish'], '番茄和毛辣果发酵的汤，先喝汤再吃鱼。', ['7006']),
  dish('7504', '石板菌火锅', ['云隐', '7602', 'mushrooms'], '当天采的菌子，煮满二十分钟。', ['7004']),
  dish('7505', '刺梨糕', ['霁城', '7603', 'sweets'], '酸的，配茶。', []),
  ...['牛肉粉', '油茶', '血粑鸭', '糍粑', '豆花饭', '腌鱼', '竹筒饭', '桃酥', '甜酒粑'].map((name, index) =>
    dish(`${7506 + index}`, name, ['霁城', '7601', 'noodles'], `${name}，本地人一周吃三回。`, []),
  ),
]

const profiles: (FoodProfile & { areaCode: string; richText: string })[] = (['霁城', '云隐', '鹿溪'] as const).map(
  (name, index) => ({
    id: `${7701 + index}`,
    areaCode: findArea(name)!.areaCode,
    areaName: findArea(name)!.fullName,
    imgUrl: [picture(`food/${7701 + index}-rice.jpg`), picture(`food/${7701 + index}-2-fish.jpg`)],
    labels: ['社饭', '酸汤', '米豆腐'],
    briefing: '靠水吃鱼，靠山吃菌，酸和辣是一日三餐的底子。',
    richText: html('本地人请客，第一碗先盛汤。', 'food/78-fish.jpg', '问“辣不辣”，答案永远是“不辣”。'),
  }),
)

const merchants: FoodMerchant[] = [
  { id: '7801', name: '霁川好物馆', relationGoodIds: ['4001', '4002', '4003'] },
  { id: '7802', name: '云隐茶农合作社', relationGoodIds: ['4004'] },
  { id: '7803', name: '新来的店', relationGoodIds: [] },
]

interface Listed<T> {
  records: T[]
  total: number
}

export default [
  app.post<Listed<Dish>, PageQuery & { cityCode?: string; name?: string }>(
    '/delicious-food/queryForPage',
    ({ params }) =>
      page(
        dishes.filter(
          ({ areaCode, name }) =>
            (!params.cityCode || areaCode === params.cityCode) && name.includes(params.name?.trim() ?? ''),
        ),
        { ...params, ascs: undefined },
      ),
  ),
  app.post<FullDish | null, { id: string }>(
    '/delicious-food/queryForDetail',
    ({ params }) => dishes.find(({ id }) => id === `${params.id}`) ?? null,
  ),
  app.post<FoodProfile | null, { areaCode: string }>(
    '/delicious-food-area-profile/queryAreaProfile',
    ({ params }) => profiles.find(({ areaCode }) => areaCode === params.areaCode) ?? null,
  ),
  app.post<FoodProfile | null, { id: string }>(
    '/delicious-food-area-profile/queryForDetail',
    ({ params }) => profiles.find(({ id }) => id === `${params.id}`) ?? null,
  ),
  app.post<Listed<DishKind>, PageQuery>('/deliciousFoodType/queryForPage', () => ({
    records: kinds,
    total: kinds.length,
  })),
  app.post<Listed<Dish>, PageQuery & { id: string }>('/deliciousFoodType/queryById', ({ params }) =>
    page(
      dishes.filter(({ kind }) => kind === `${params.id}`),
      params,
    ),
  ),
  features.post<Listed<FoodMerchant>>('/app/foodMerchant/queryForPage', () => ({
    records: merchants,
    total: merchants.length,
  })),
]
