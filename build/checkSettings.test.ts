import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { resolveConfig } from 'vite'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { checkSettings } from './checkSettings'

let root: string
beforeEach(() => void (root = mkdtempSync(join(tmpdir(), 'settings-'))))
afterEach(() => {
  vi.unstubAllEnvs()
  rmSync(root, { recursive: true })
})

const build = () => resolveConfig({ configFile: false, root, plugins: [checkSettings()] }, 'build')

it.each([
  ['VITE_HOST', 'api.example.com', 'https://api.example.com/', 'http://10.0.0.8:8080'],
  ['VITE_HOST', 'https://api.example.com/api'],
  ['VITE_API_PREFIX', '/api', 'api', 'travel/api'],
  ['VITE_API_PREFIX', 'api/'],
  ['VITE_API_PREFIX', ''],
  ['VITE_H5_URL', '', 'https://member.example.com', '/member'],
  ['VITE_WEB_SITE', 'www.example.com', '/'],
  ['VITE_VENDOR_STATIC', '//static.example.com'],
  ['VITE_VENDOR_WEB_HOSTS', 'https://pay.example.com', '', 'pay.example.com, shop.example.com'],
  ['VITE_MAP_TILES', 'tiles/{z}/{x}/{y}.png', ''],
  ['VITE_LATITUDE', '27°43′', '-27.72'],
  ['VITE_COUPON_KEY', 'too-short'],
])('stops the build and names the setting if %s is “%s”', async (name, malformed, ...sound) => {
  vi.stubEnv(name, malformed)
  await expect(build()).rejects.toThrow(new RegExp(`^${name} should be .*\\.$`))
  for (const value of sound) {
    vi.stubEnv(name, value)
    await build()
  }
})

it('stops a build without a host only if it is for a real back end', async () => {
  vi.stubEnv('VITE_HOST', '')
  vi.stubEnv('npm_lifecycle_event', 'build')
  await build()

  writeFileSync(join(root, '.env.local'), 'VITE_API_PREFIX=api')
  await expect(build()).rejects.toThrow(/^VITE_HOST is missing/)

  vi.stubEnv('npm_lifecycle_event', 'start')
  await build()
})

it('ignores the back end in .env.local when testing', async () => {
  vi.stubEnv('VITE_HOST', undefined)
  writeFileSync(join(root, '.env'), 'VITE_HOST=')
  writeFileSync(join(root, '.env.local'), 'VITE_HOST=https://api.example.com')
  const hostOf = async (mode: string) =>
    (await resolveConfig({ configFile: false, root, mode, plugins: [checkSettings()] }, 'build')).env.VITE_HOST

  expect(await hostOf('production')).toBe('https://api.example.com')
  expect(await hostOf('test')).toBe('')
})
