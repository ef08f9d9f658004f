import { withQuery } from '@/kit/query'
import { showToast } from '@/kit/ui'
import { launchMiniProgram } from '@/kit/wechat'
import { settings } from '@/settings'
import { config } from './client'

/** Opens the vendor's own mini program, in which guests of a hotel order service to their room. */
export function openRoomService(hotelCode: string | undefined): void {
  const query = { hotelGroupCode: config.hotelGroupCode, hotelCode, appid: settings.ROOM_SERVICE_APPID }
  launchMiniProgram(settings.ROOM_SERVICE_GH_ID, withQuery('pages/tripIndex', query)).catch(() =>
    showToast('暂时无法打开住房服务，请联系酒店'),
  )
}
