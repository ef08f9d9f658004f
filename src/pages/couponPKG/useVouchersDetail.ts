import { useRequest } from '@/utils/useRequest'
import { fetchBanners } from './activities'

/** The operator's pictures for the pages of an activity group. Without them the pages stand on their plain ground. */
export function useVouchersDetail() {
  const { data: vsDetail, load: $$getVouchersDetail } = useRequest(fetchBanners, { autoRetry: true })
  return { vsDetail, $$getVouchersDetail }
}
