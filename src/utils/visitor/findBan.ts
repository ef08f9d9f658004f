import { markExpected } from '@/kit/errors'
import { $http, SUCCESS } from '../requests/http'

/** Returns why the visitor may not write to the operator for now, as the back end says, or `undefined` if they may. */
export async function findBan(path: string, otherwise: string): Promise<string | undefined> {
  const envelope = await $http.post<boolean>(path)
  if (envelope.errorCode !== SUCCESS) throw markExpected(envelope)
  return envelope.data ? envelope.message || otherwise : undefined
}
