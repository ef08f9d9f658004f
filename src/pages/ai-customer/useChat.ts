import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { useRetries } from '@/kit/retries'
import { getStorage } from '@/kit/storage'
import { withTimeout } from '@/kit/turns'
import { showToast } from '@/kit/ui'
import { destinationMoment, isRecent } from '@/utils/dates'
import { $getLocation } from '@/utils/globalMethods/phone'
import { listOf } from '@/utils/requests/oddAnswers'
import { tellFailure } from '@/utils/requests/tellFailure'
import { setPhoneStorage } from '@/utils/visitor/visitorStorage'
import { fetchHistory, fetchServiceInfo, HISTORY_PAGE } from './api'
import type { ServiceInfo } from './api'
import { localAnswer, sendMsg, SESSION_START, uuid } from './chat/chat-utils'
import type { Payload } from './chat/chat-utils'
import { msgParsing } from './chat/msgParsing'
import { GUESSES, messageKinds } from './records'
import type { ChatMessage, MessageKind, StoredRecord } from './records'

/** When a chat was last closed, in ms. Both chats share it. */
const CLOSED = 'close-service-time'
export const noteClosed = (): void => setPhoneStorage(CLOSED, Date.now())

/** The visitor's conversation with the customer service, the oldest message first. */
export function useChat() {
  const list = shallowReactive<ChatMessage[]>([])
  const serviceInfo = shallowRef<ServiceInfo>({})
  const sending = ref(0)

  /** The phone has found no position: don't ask it again with each message. */
  let isLost = false
  /** Returns the visitor's position if the phone finds it soon. Most questions can be answered without it. */
  const locate = async () => (isLost ? undefined : withTimeout($getLocation().catch(() => void (isLost = true))))

  /** Sends a message. Resolves when the reply is in the list, or when sending has failed. */
  async function send(payload: Payload, kind: MessageKind = messageKinds.TEXT): Promise<void> {
    sending.value++
    const answer = await sendMsg(payload, kind, list, locate())
    if (answer) list.push(answer)
    sending.value--
  }

  /** Greets visitors who open the chat for the first time, or after a while. */
  async function welcome(): Promise<void> {
    serviceInfo.value = (await fetchServiceInfo()) ?? {}
    const { initializeMessage } = serviceInfo.value
    if (!isRecent(getStorage<number>(CLOSED), Number(initializeMessage) * 60_000)) greet()
  }

  function greet(): void {
    const { greeting, initializeMessage } = serviceInfo.value
    if (!initializeMessage) return
    if (greeting) list.push(localAnswer({ parseData: greeting }, 3))
    list.push({ id: uuid(), contentType: GUESSES, sessionTime: destinationMoment() })
  }

  /* ---------- the history ---------- */

  /** How many pages have been loaded, and whether there are older messages. */
  let pages = 0
  let hasOlder = true
  const historyError = shallowRef<unknown>()
  const retries = useRetries()

  /**
   * Adds the next older page to the start of the list, and returns its messages. Further calls while it is loading
   * return the same page.
   */
  let older: Promise<ChatMessage[]> | undefined
  const loadOlder = () => (older ??= fetchOlder().finally(() => (older = undefined)))

  async function fetchOlder(): Promise<ChatMessage[]> {
    historyError.value = undefined
    try {
      const page = await fetchHistory(pages + 1)
      const records = listOf(page)
      pages++
      hasOlder = records.length > 0 && pages * HISTORY_PAGE < Number(page.total)
      // Messages sent since the last page was loaded have shifted the pages.
      const known = new Set(list.map(({ id }) => id))
      const older = records.flatMap(readRecord).filter(({ id }) => !known.has(id))
      list.unshift(...older)
      return older
    } catch (error) {
      historyError.value = error
      return []
    }
  }

  async function pullOlder(): Promise<ChatMessage[]> {
    if (!hasOlder) {
      showToast('没有更多数据了')
      return []
    }
    const older = await loadOlder()
    tellFailure(historyError.value)
    return older
  }

  /** The greeting and the history are loading. */
  const beginning = ref(false)
  /** Call whenever the page is shown. Does nothing if there is a conversation already. */
  async function begin(): Promise<void> {
    if (beginning.value || list.length) return
    beginning.value = true
    retries.begin()
    void sendMsg(SESSION_START, 1, [], locate())
    // Visitors can ask questions even if the robot's texts fail to load.
    let welcomeError: unknown
    await Promise.all([welcome().catch((error: unknown) => (welcomeError = error)), loadOlder()])
    // There are no messages, so a chat that was closed recently on this phone was another visitor's, or empty. Greet
    // this visitor anyway, so that the page isn't empty.
    if (!list.length && !historyError.value) greet()
    beginning.value = false
    for (const error of [historyError.value, welcomeError]) retries.retryLater(error, begin)
  }

  return {
    list,
    serviceInfo,
    loading: computed(() => sending.value > 0),
    send,
    beginning,
    begin,
    pullOlder,
    historyError,
  }
}

/** A malformed record is left out, so that the others are still shown. */
function readRecord(record: StoredRecord): ChatMessage[] {
  try {
    return record.sessionData ? [msgParsing(record)] : []
  } catch {
    return []
  }
}
