import { vi } from 'vitest'
import { useStore } from '@/store'
import type { UserInfo } from '@/store'
import { server } from './app'
import type { Call } from './calls'
import control from './control'

/** Lets unit tests of the app call a sandbox with the given calls. Returns the requests sent, newest last. */
export function answerFetch(...calls: Call[]): Request[] {
  const site = server(import.meta.env.VITE_API_PREFIX, [...control, ...calls])
  const sent: Request[] = []
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    const request = new Request(address, options)
    sent.push(request.clone() as Request)
    return site.fetch(request)
  })
  return sent
}

/** Calls the sandbox itself, by the names in `control.ts`: "reset", "signIn", "fault". */
export async function askSandbox<T>(name: string, body: object = {}): Promise<T> {
  const response = await fetch(`/api/sandbox/${name}`, { method: 'POST', body: JSON.stringify(body) })
  return ((await response.json()) as { data: T }).data
}

/** Runs `happen` while the next request is in flight. */
export function duringNextCall(happen: () => unknown): void {
  const ask = fetch
  vi.stubGlobal('fetch', async (...question: Parameters<typeof fetch>) => {
    vi.stubGlobal('fetch', ask)
    await new Promise((resolve) => setTimeout(resolve))
    await happen()
    return ask(...question)
  })
}

/** Resets the sandbox and signs a visitor in: the one with this phone number, or the first if none is given. */
export async function signInAnew(phone?: string): Promise<void> {
  await askSandbox('reset')
  const user = await askSandbox<UserInfo>('signIn', { phone })
  useStore().setUserInfo(user)
  useStore().setToken(user.token)
}
