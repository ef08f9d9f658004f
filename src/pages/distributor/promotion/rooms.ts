import { mxGet } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'

/** The commissions for a hotel's rooms. */

export interface CommissionRule {
  type?: string | null
  /** A percentage or an amount in yuan, depending on `type`. */
  cmsRatio?: number | string | null
  /** The distributor's own share of it, in percent. The rest goes to the distributor who recruited them. */
  cmsRatioDetail?: number | string | null
  /** The minimum number of nights. */
  floorsNight?: number | string | null
  /** The periods in which the rule doesn't apply, as a JSON string. */
  dateRange?: string | null
}

/** Loads the rules for one hotel. */
export const fetchCommissionRules = async (query: {
  distributorId: string
  hotelGroupCode: string
  hotelCode: string
}): Promise<CommissionRule[]> => listOf(await mxGet<CommissionRule[] | null>('/api/distribution/findCmsRule', query))

const types: Record<string, string> = {
  RATIO_ALL: '%按比例-实际离店总房费',
  RATIO_FIR: '%按比例-离店时的首日房费',
  QUOTA_SIG: '元定额（按每单）',
  QUOTA_RNS: '元定额（按每间夜）',
  ADVANCE_ALL: '%按比例-预订总金额',
  ADVANCE_SUM: '%预订单每日房费合计',
  ADVANCE_FIR: '%预订时的首日房费',
  MEMBER_FIRST_REWARD: '元注册会员首单奖励（固定金额）',
  MEMBER_FIRST_RATIO: '%注册会员首单净房费奖励（百分比） ',
}

function periodsOf(text: unknown): { beginDate?: unknown; endDate?: unknown }[] {
  try {
    return listOf(JSON.parse(textOf(text)))
  } catch {
    return []
  }
}

/** Describes a rule in words, line by line. */
export function describeRule({ type, cmsRatio, cmsRatioDetail, floorsNight, dateRange }: CommissionRule): string[] {
  const share = textOf(cmsRatioDetail)
  return [
    Number(cmsRatio) ? `${cmsRatio}${types[textOf(type)] ?? ''}` : '',
    share && Number(share) !== 100 ? `一级占比${share}%` : '',
    Number(floorsNight) ? `保底间夜数：${floorsNight}` : '',
    ...periodsOf(dateRange).map(({ beginDate, endDate }) => `不可使用时间段：${textOf(beginDate)}至${textOf(endDate)}`),
  ].filter(Boolean)
}
