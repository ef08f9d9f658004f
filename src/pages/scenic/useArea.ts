import { ref, watch } from 'vue'
import type { LocateOptions } from '@/kit/location'
import { switchTab } from '@/kit/nav'
import { onShow, useDialog, usePage } from '@/kit/page'
import { nextTurn } from '@/kit/turns'
import { whileLoading } from '@/kit/ui'
import { homeRoute } from '@/pages'
import { useStore } from '@/store'
import { $getPage } from '@/utils/globalMethods/pages'
import { $getLocation, isLocationAllowed } from '@/utils/globalMethods/phone'
import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchAreaAt, fetchScenic } from '../scenicPKG/api'
import { useStopped } from '../scenicPKG/useStopped'

/**
 * The scenic area that a page shows: the one with the given id, or else the one that the visitor is in. It becomes the
 * current area of the whole app. It is looked up whenever the page comes to the front.
 */
export function useArea(id: string | undefined) {
  const store = useStore()
  const page = usePage()
  const ask = useDialog()
  const tellStopped = useStopped({ title: '景区停运', confirmText: '返回首页' })
  /** The visitor may have left while the phone was being located, or while a dialog was open. */
  const isHere = () => $getPage() === page
  const goHome = () => void (isHere() && switchTab(homeRoute))
  /** The visitor's area is unknown. */
  const lost = ref(false)

  const {
    data: scenic,
    error,
    loading,
    load,
  } = useRequest(async (areaId: string) => {
    store.setScenicId(areaId)
    const record = await fetchScenic(areaId)
    if (!record) throw new Error(`Nothing is known about the scenic area ${areaId}`)
    return $fmtMxScenic(record)
  })

  watch(scenic, (record) => {
    if (!record) return
    store.setScenicName(record.name)
    if (Number(record.status) === 1) store.setSubMchId(record.subMchId ?? '')
    else void tellStopped()
  })

  /** Rejects if the phone has no position, or if the back end can't say which area is there. */
  async function findAreaHere(options?: LocateOptions): Promise<string | undefined> {
    const position = await $getLocation(options).catch(() => store.cLocation)
    if (!position.latitude) throw new Error('The phone has no position')
    return fetchAreaAt(position)
  }

  /** Runs in the background: the page doesn't wait for the phone to be located. */
  async function compare(areaId: string): Promise<void> {
    store.setInScenic((await findAreaHere().catch(() => undefined)) === areaId)
  }

  async function find(options?: LocateOptions): Promise<void> {
    lost.value = false
    try {
      // This may take half a minute, and the visitor can go back in the meantime.
      const here = await whileLoading(findAreaHere(options), '定位中…')
      if (!isHere()) return
      store.setInScenic(Boolean(here))
      if (here) await load(here)
      else goHome()
    } catch {
      store.setInScenic(false)
      lost.value = true
      const advice = (await isLocationAllowed()) ? '请稍后重试' : '请进行地理位置授权'
      if (!(await ask({ title: '未获取地理位置', content: `无法识别所在景区，${advice}` }))) goHome()
    }
  }

  function loadArea(options?: LocateOptions): void {
    if (!id) return void find(options)
    void load(id)
    // Let the visitor see the page first: this may ask for permission to locate the phone.
    void nextTurn().then(() => compare(id))
  }
  onShow(() => loadArea())

  return { scenic, error, loading, lost, loadArea }
}
