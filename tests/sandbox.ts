import type { APIRequestContext } from '@playwright/test'

/** What the app has asked the sandbox in vain since its start or its last reset. */
export async function unknownCalls(request: APIRequestContext): Promise<string[]> {
  const { data } = (await (await request.get('/api/sandbox/unknown')).json()) as { data: string[] }
  return data
}
