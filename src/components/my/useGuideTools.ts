import { open } from '@/kit/nav'
import { scanCode } from '@/kit/scan'
import { showDialog } from '@/kit/ui'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { whileHere } from '@/utils/globalMethods/pages'
import { tellFailure } from '@/utils/tellFailure'
import { isBoundGuide } from './api'

/** What the operator's tour guides do here: look after their orders and income, and redeem what visitors show them. */
export function useGuideTools() {
  /** Runs for a tour guide; others learn how to become one. */
  async function asGuide(work: () => unknown): Promise<void> {
    if (!useStore().token) return void $goLogin()
    const answer = await whileHere(isBoundGuide().then((isGuide) => ({ isGuide })))
    if (!answer) return
    if (answer.isGuide) return void (await work())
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
