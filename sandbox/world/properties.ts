/*
 * Builds the table of texts that are looked up by name. Each value has to be a string, so the
 * lists under `COMPLAINT_PHONE` and `GUIDE_SERVICE` are stored as JSON text that a reader has to
 * parse.
 */
import { picture } from '../server/addresses'
import { fixed } from './fixed'

/**
 * Goes first in `COMPLAINT_PHONE`. `phoneRsv` in `scenicAreas.ts` holds the same number as its own
 * literal, so change both together.
 */
export const hotline = '0850-5550000'

/** The operator's configured texts and URLs, by name. */
export const properties: Record<string, string> = fixed({
  'icon.logo': picture('app/logo.png'),
  'icon.illustration': picture('app/illustration.png'),
  'icon.myBgImg': picture('app/my-background.png'),
  'icon.shareImg': picture('app/share.png'),
  'app.indexNoticeIcon': picture('app/notice.png'),
  'app.scenicNoticeIcon': picture('app/notice-scenic.png'),
  'shareApp.title': '来霁川，看云、看田、看灯火',
  'shareApp.imageUrl': picture('app/share.png'),
  // The staff's sign-in page.
  'wechat.logo': picture('app/logo.png'),
  'wechat.name': '霁川检票',
  'wechat.target': '仅限景区工作人员使用，请妥善保管账号',
  COMPLAINT_PHONE: JSON.stringify([{ phone: hotline }, { phone: '0850-5550012' }]),
  GUIDE_SERVICE: JSON.stringify([
    { name: '导游预约咨询', phone: '0850-5550021', status: 1 },
    { name: '行程变更与退款', phone: '0850-5550022', status: 1 },
    { name: '夜间值班', phone: '0850-5550023', status: 0 },
  ]),
})
