import type { APIRequestContext } from '@playwright/test'

/** The requests that the sandbox hasn't known since its start or its last reset. */
export async function unknownCalls(request: APIRequestContext): Promise<string[]> {
  const { data } = (await (await request.get('/api/sandbox/unknown')).json()) as { data: string[] }
  return data
}
