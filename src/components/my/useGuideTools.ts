import { open } from '@/kit/nav'
import { scanCode } from '@/kit/scan'
import { showDialog } from '@/kit/ui'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { whileHere } from '@/utils/globalMethods/pages'
import { tellFailure } from '@/utils/requests/tellFailure'
import { isBoundGuide } from './api'

/** The tools of the operator's tour guides: pages for their orders and income, and redeeming visitors' codes. */
export function useGuideTools() {
  /** Does the work for a tour guide. Other visitors are told how to become one. */
  async function asGuide(work: () => unknown): Promise<void> {
    if (!useStore().token) return void $goLogin()
    const response = await whileHere(isBoundGuide().then((isGuide) => ({ isGuide })))
    if (!response) return
    if (response.isGuide) return void (await work())
    const content = '请联系平台客服申请成为导游'
    await showDialog({ title: '提示', content, showCancel: false, confirmText: '关闭' })
  }

  const openTool = (page: string) => asGuide(() => open(page))

  const redeem = () =>
    asGuide(async () => {
      const exchangeCode = await scanCode().catch(tellFailure)
      if (exchangeCode) await open('/pages/guide/admin/order-detail', { exchangeCode })
    })

  return { openTool, redeem }
}
