import { compressPicture } from '@/kit/media'
import { isApp } from '@/kit/system'
import { showLoading, showToast } from '@/kit/ui'
import { shareMiniProgram } from '@/kit/wechat'
import { settings } from '@/settings'
import { $http } from '../requests/http'
import { listOf } from '../requests/oddAnswers'

/** Cards of the operator's mini program that visitors send to a chat. */

export interface ShareRecord {
  title?: string
  imageUrl?: string
  /** The page of the mini program that the card opens. */
  path?: string
}

export interface ShareOptions extends ShareRecord {
  /** Runs when the card has been sent. */
  callBack?: () => void
}

/** Loads the title and picture that the operator has configured; an empty record if there are none. */
export async function getShare(kind?: 'timeline'): Promise<ShareRecord> {
  const response = await $http
    .post<{ propName: string; propValue: string }[]>(`${settings.TQV_API}/sys/other-config/list`, {
      propNames: ['shareApp.title', 'shareApp.imageUrl'],
    })
    .catch(() => undefined)
  const properties = listOf(response?.data)
  if (!properties.length) return {}
  const value = (name: string) => properties.find(({ propName }) => propName === name)?.propValue
  const record = { title: value('shareApp.title'), imageUrl: value('shareApp.imageUrl') }
  return kind === 'timeline' ? record : { path: '/pages/home/main', ...record }
}

/** Shares the app to a chat. What is missing in the options comes from the configuration. */
export async function appShare(options: ShareOptions = {}): Promise<void> {
  const done = showLoading()
  // A browser shares only a link.
  const needsPicture = isApp()
  let picture = ''
  let { title, imageUrl } = options
  try {
    if (!title || (needsPicture && !imageUrl)) {
      const configured = await getShare()
      title ||= configured.title
      imageUrl ||= configured.imageUrl
    }
    if (needsPicture && imageUrl) picture = await compressPicture(imageUrl, { quality: 0.6, width: 300 })
  } catch {
    // Without a picture there is no card.
  } finally {
    done()
  }
  if (picture || !needsPicture) await sendCard(picture, title ?? '', options)
}

async function sendCard(picture: string, title: string, { path, callBack }: ShareOptions): Promise<void> {
  try {
    await shareMiniProgram({
      title,
      picture,
      accountId: settings.GH_ID,
      path: path || 'pages/home/main',
      webUrl: settings.WEB_SITE,
    })
  } catch {
    showToast('微信分享失败')
    return
  }
  callBack?.()
}
