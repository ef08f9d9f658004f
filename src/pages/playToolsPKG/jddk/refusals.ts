import { showDialog } from '@/kit/ui'

const refuse = (content: string) => showDialog({ content, showCancel: false, confirmText: '我知道了' })

/** Why nobody can check in from where they are. */
export const refuseUnlocated = () => refuse('您未开启定位，不允许打卡')
export const refuseOutOfRange = () => refuse('您的定位不在该打卡点范围内，不允许打卡')
