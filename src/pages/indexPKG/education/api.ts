import type { ListedProduct } from '@/components/shop/products'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'
import type { ContentLink } from '@/utils/links/routeDrop'

/** Study tours: products of the operator's shop with categories of their own, and the institutions that offer them. */
const { TQV_API, STUDY_TOUR_CATEGORY_ID: categoryId } = settings

export interface StudyBanner extends ContentLink {
  imgUrl?: string | null
}

export interface StudyCategory {
  id: string
  name: string
  iconUrl?: string | null
  /** The route of a page that opens instead of the category's. */
  path?: string | null
  /** The ids of the category's products. */
  productList?: string[] | null
}

/** A course that the editors recommend. It is an article. */
export interface Course {
  id: string
  name?: string | null
  image?: string | null
  indexImg?: string | null
  intro?: string | null
  /** HTML. */
  richText?: string | null
}

export const fetchStudyBanners = async () =>
  listOf(await $http.ask<StudyBanner[]>(`${TQV_API}/education-banner/queryForList`, {}))

export const fetchStudyCategories = async () =>
  listOf(await $http.ask<StudyCategory[]>(`${TQV_API}/education-category/queryForList`, {}))

/** Loads the categories for the category page. They differ slightly from those of `fetchStudyCategories`. */
export const fetchMenu = async () =>
  listOf(await $http.ask<StudyCategory[]>(`${TQV_API}/education-category/queryForList`, { categoryId }))

export async function fetchCourses(): Promise<Course[]> {
  const question = { categoryId, pageNo: 1, pageSize: 10 }
  const ids = listOf(await $http.ask<string[]>(`${TQV_API}/education-category/queryProductList`, question))
  if (!ids.length) return []
  const found = await $http.ask<Page<Course>>('/article/queryForPage', {
    pageNo: 1,
    pageSize: ids.length,
    ids,
    status: 1,
    source: '2',
  })
  return listOf(found)
}

interface TourQuery {
  ids?: readonly string[]
  ascs?: readonly string[]
  descs?: readonly string[]
  name?: string
  eduCategoryId?: string
  eduStartTime?: string
  eduEndTime?: string
}

export const fetchTours = ({ pageNo, pageSize }: PageQuery, query: TourQuery) =>
  $http.load<Page<ListedProduct>>(`${TQV_API}/product/education/queryForPage`, {
    pageNo,
    pageSize,
    status: 1,
    ...query,
  })

/** Loads the number of study tours on each day of a period. */
export async function fetchDayCounts(eduStartTime: string, eduEndTime: string): Promise<Record<string, number>> {
  const question = { eduStartTime, eduEndTime }
  const counts = await $http.ask<{ date: string; count: number }[]>(
    `${TQV_API}/product/education/queryForDateCount`,
    question,
  )
  return Object.fromEntries(listOf(counts).map(({ date, count }) => [date, count]))
}

/** A store of the shop that offers study tours. */
export interface Institution {
  id: string
  name: string
  subMerchantId: string
  subMerchantLogo?: string | null
  productCount?: number | null
  intro?: string | null
  /** HTML. */
  detail?: string | null
  subMerchantAddress?: string | null
  contacts?: string | null
  contactPhone?: string | null
}

export const fetchInstitutions = ({ pageNo, pageSize }: PageQuery, name: string) =>
  $http.load<Page<Institution>>(`${TQV_API}/education-institution/queryForAppPage`, { name, pageNo, pageSize })

/** `null` if there is no such institution. */
export const fetchInstitution = (id: string) =>
  $http.ask<Institution>(`${TQV_API}/education-institution/queryForDetail`, { id })
