import { isRough } from '@/kit/location'
import { useDialog } from '@/kit/page'
import type { Visitor } from '@/utils/findVisitor'

/** Tells why nobody can check in from where they are. */
export function useRefusals() {
  const ask = useDialog()
  const refuse = (content: string) => void ask({ content, showCancel: false, confirmText: '我知道了' })
  return {
    refuseUnlocated: () => refuse('您未开启定位，不允许打卡'),
    refuseOutOfRange: (visitor: Visitor) =>
      refuse(
        isRough(visitor)
          ? '您的定位不够精确，请开启精确定位，或到空旷处重试'
          : '您的定位不在该打卡点范围内，不允许打卡',
      ),
  }
}
