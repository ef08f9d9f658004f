import type { App } from 'vue'
import * as filters from '@/utils/filters'
import { $imgBaseUrl, $imgReduce, $noImgUrl, $thumbnail } from '@/utils/globalMethods/pictures'

/** Available in all templates without an import: `$price(fen)`, `$km(metres)`, `$imgBaseUrl` and so on. */
const globals = {
  $amount: filters.amount,
  $fenToYuan: filters.fenToYuan,
  $fixZero: filters.fixZero,
  $fmtIdCard: filters.fmtIdCard,
  $fmtPhone: filters.fmtPhone,
  $formatCount: filters.formatCount,
  $formatDate: filters.formatDate,
  $km: filters.km,
  $minute: filters.minute,
  $orDashes: filters.orDashes,
  $price: filters.shownPrice,
  $px2vw: filters.px2vw,
  $pxtorpx: filters.pxtorpx,
  $rpxtopx: filters.rpxtopx,
  $imgBaseUrl,
  $imgReduce,
  $noImgUrl,
  $thumbnail,
}

type Globals = typeof globals

declare module 'vue' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface ComponentCustomProperties extends Globals {}
}

export function installGlobals(app: App): void {
  Object.assign(app.config.globalProperties, globals)
}
