import { useRequest } from '@/utils/requests/useRequest'
import { fetchBanners } from './activities'

/** The operator's pictures for the pages of an activity group. Without them, the pages have a plain background. */
export function useVouchersDetail() {
  const { data: vsDetail, load: $$getVouchersDetail } = useRequest(fetchBanners)
  return { vsDetail, $$getVouchersDetail }
}
