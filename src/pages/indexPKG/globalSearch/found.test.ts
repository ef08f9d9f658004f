import { expect, it } from 'vitest'
import { describeFound, linkOf, linkOfPopular } from './found'

it.each([
  [{ src_type: 'scenic', subType: '02', city_name: '霁城区' }, '场馆/霁城区'],
  [{ src_type: 'scenic', subType: '02', city_name: 'none' }, '场馆'],
  [{ src_type: 'scenic', subType: '01', city_name: '云隐县' }, '云隐县'],
  [{ src_type: 'area_info', level: 2, city_name: '霁川市' }, '区县/霁川市'],
  [{ src_type: 'area_info', level: 1, city_name: '霁川市' }, '霁川市'],
  [{ src_type: 'marlix_goods', city_name: 'none' }, ''],
  [{ src_type: 'marlix_goods' }, ''],
])('describes %j as "%s"', (found, text) => {
  expect(describeFound({ name: '', ...found })).toBe(text)
})

it.each([
  [{ src_type: 'scenic', srcId: '12', id: '9', subType: '02' }, ['venue', 'id=12']],
  [{ src_type: 'scenic', srcId: '12', subType: '01' }, ['scenic', 'id=12']],
  [{ src_type: 'hotel', id: '9' }, ['hotel', 'id=9&dataSource=3']],
  [{ src_type: 'food', id: '9' }, ['food', 'id=9']],
])('returns for %j the link %j', (content, link) => {
  expect(linkOf(content)).toEqual(link)
  const { src_type: type, ...rest } = content
  expect(linkOfPopular({ name: '', type, ...rest })).toEqual(link)
})
