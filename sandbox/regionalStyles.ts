import type { RegionalStyle } from '@/pages/playToolsPKG/regionalStyles'
import { html } from './reading/html'
import { app, page, picture, type PageQuery } from './server'
import { findArea, type Area } from './world'

/** The specialities of each area. 霁城 has more than a page of them, 月汀 none yet. The last one has only a name. */

const known: [area: Area['name'], name: string, slogan: string, view: string][] = [
  ['霁城', '望川楼', '六百年，看过三次大水', 'temple'],
  ['霁城', '蓝染巷', '整条巷子都是板蓝根的味道', 'festival'],
  ['霁城', '江上夜市', '船靠岸，灯就亮', 'town'],
  ['霁城', '风雨桥', '下雨天，桥上比街上热闹', 'bridge'],
  ['霁城', '书院巷', '一棵桂花，香半座城', 'flowers'],
  ['霁城', '古城墙', '走一圈，四千零八十步', 'karst'],
  ['霁城', '老码头', '盐从这里上岸', 'lake'],
  ['霁城', '社饭', '二月初二，家家都多煮一锅', 'terraces'],
  ['霁城', '傩戏', '十二张脸，从楼上下来', 'festival'],
  ['霁城', '纸坊', '最后一家，还在捞纸', 'bamboo'],
  ['霁城', '府前茶馆', '茶三块，故事不要钱', 'tea'],
  ['云隐', '云海', '两百多天，每天都不一样', 'ridges'],
  ['云隐', '云隐茶', '采三留七', 'tea'],
]

const styles: (RegionalStyle & { areaCode: string })[] = [
  ...known.map(([area, name, slogan, view], index) => {
    const id = `${6401 + index}`
    const img = [0, 1, 2, 3].map((number) => picture(`style/${id}-${number}-${view}.jpg`))
    return {
      id,
      areaCode: findArea(area)!.areaCode,
      name,
      slogan,
      cover: img[0]!,
      img,
      introduction: html(`${slogan}。本地人说起${name}，总要先停一停，再从头讲。`, `style/${id}-5-${view}.jpg`),
    }
  }),
  { id: '6499', areaCode: findArea('霁城')!.areaCode, name: '城北新区' },
]

export default [
  app.post<{ records: RegionalStyle[]; pageTotal: number }, PageQuery & { areaCode?: string }>(
    '/districtStyle/queryForPage',
    ({ params }) => {
      const { records, total } = page(
        styles.filter(({ areaCode }) => !params.areaCode || areaCode === params.areaCode),
        params,
      )
      return { records, pageTotal: total }
    },
  ),
  app.post<RegionalStyle | null, { id: string }>(
    '/districtStyle/queryForDetail',
    ({ params }) => styles.find(({ id }) => id === `${params.id}`) ?? null,
  ),
]
