import type { ShopCategory } from '@/components/shop/categories'
import type { StoreCategory } from '@/pages/shopPKG/storeCategories'
import { picture } from '../server'
import { products } from '../world'

/** The categories of the operator's shop, and of each of its stores. */

/** The text that decides on a product's categories: its kind, name and labels. */
const describe = ({ businessTypeId, name, labels }: (typeof products)[0]) =>
  [businessTypeId, name, ...labels.map((label) => label.name)].join(' ')

interface Group {
  title: string
  icon: string
  /** The subcategories, each with the pattern that its products match. */
  children: Record<string, RegExp>
}

const groups: Group[] = [
  { title: '茶与山货', icon: 'reserve-green', children: { 当季好物: /^5/, 茶叶: /^5.*茶/, 蜂蜜山货: /^5.*(蜜|山货)/ } },
  { title: '非遗手作', icon: 'briefcase-gold', children: { 蓝染: /^5.*蓝染/, 老手艺: /^5.*非遗/, 竹编: /竹编/ } },
  { title: '门票玩乐', icon: 'checkin-red', children: { 门票: /^1/, 体验: /^3/ } },
  { title: '住宿', icon: 'nearby-orange', children: { 民宿客栈: /^4/ } },
  { title: '研学', icon: 'guide-violet', children: { 亲子: /^8.*亲子/, 一日营: /^8.*一日/ } },
  // No subcategories yet.
  { title: '文创', icon: 'live-pink', children: {} },
]
const badges: Record<string, string> = { 当季好物: '新', 体验: '热' }

const idOf = (group: number, child?: number) => `7${group + 1}${child === undefined ? '' : child + 1}`

export const categoryTree: ShopCategory[] = groups.map(({ title, icon, children }, group) => ({
  id: idOf(group),
  title,
  logo: picture(`icon/${icon}.png`),
  children: Object.keys(children).map((name, child) => ({ id: idOf(group, child), title: name, hot: badges[name] })),
}))

const patterns = new Map<string, RegExp[]>(
  groups.flatMap(({ children }, group) => [
    [idOf(group), Object.values(children)] as [string, RegExp[]],
    ...Object.values(children).map((fits, child) => [idOf(group, child), [fits]] as [string, RegExp[]]),
  ]),
)

/** The ids of the products in a category or subcategory. */
export const idsIn = (categoryId: string): string[] =>
  products.filter((one) => patterns.get(categoryId)?.some((fits) => fits.test(describe(one)))).map(({ id }) => id)

/** The categories in which a store has products. */
export function categoriesOf(subMchId: string, parentId?: string): StoreCategory[] {
  const own = products.filter(({ saleSubMchId }) => saleSubMchId === subMchId).map(({ id }) => id)
  const used = (categories: ShopCategory[]): StoreCategory[] =>
    categories
      .filter(({ id }) => idsIn(id).some((one) => own.includes(one)))
      .map(({ id, title, children }) => ({ id, categoryName: title, children: children && used(children) }))
  return used(parentId ? (categoryTree.find(({ id }) => id === parentId)?.children ?? []) : categoryTree)
}
