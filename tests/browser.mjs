import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { createRequire } from 'node:module'
import { chromium } from '@playwright/test'

const onPath = (name: string) => {
  try {
    return execFileSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).trim()
  } catch {
    return ''
  }
}

const PATIENCE_MS = 5 * 60_000

/** Runs apt-get. Waits while another process holds its lock: a new machine first installs its own updates. */
function aptGet(...args: string[]) {
  const env = { ...process.env, LC_ALL: 'C', DEBIAN_FRONTEND: 'noninteractive' }
  const start = Date.now()
  for (;;) {
    const { status, stderr } = spawnSync('apt-get', [...args, '-y', '-qq'], {
      env,
      encoding: 'utf8',
      stdio: ['ignore', 'ignore', 'pipe'],
    })
    if (status === 0) return
    const isLocked = stderr.includes('Could not get lock')
    if (!isLocked || Date.now() - start > PATIENCE_MS) throw new Error(`apt-get ${args.join(' ')} says:\n${stderr}`)
    execFileSync('sleep', ['3'])
  }
}

const installed = () =>
  [process.env.CHROMIUM, onPath('chromium'), onPath('google-chrome'), chromium.executablePath()].find(
    (path) => path && existsSync(path),
  )

/** Runs an installation and returns the path of Chromium. A failure is only logged, as there may be another way. */
function installedBy(install: () => void): string | undefined {
  try {
    install()
  } catch (error) {
    console.error(String(error))
  }
  return installed()
}

/**
 * Returns the path of the Chromium for the journeys: the one that `CHROMIUM` names, one on the path, or Playwright's
 * own. If there is none, installs it: from Debian's packages with a Chinese font, or by Playwright if that isn't
 * allowed. Ubuntu's package of that name doesn't contain a browser.
 */
export function findChromium(): string {
  const canUseApt = process.getuid?.() === 0 && Boolean(onPath('apt-get'))
  const fromDebian = () => {
    console.log('Installing Debian’s chromium for the journeys ...')
    aptGet('update')
    aptGet('install', 'chromium', 'fonts-noto-cjk')
  }
  const fromPlaywright = () => {
    console.log('Installing Playwright’s Chromium for the journeys ...')
    const commandLine = createRequire(import.meta.url).resolve('@playwright/test/cli')
    const options = ['--no-shell', ...(canUseApt ? ['--with-deps'] : [])]
    execFileSync(process.execPath, [commandLine, 'install', 'chromium', ...options], { stdio: 'inherit' })
  }
  const path = installed() ?? (canUseApt ? installedBy(fromDebian) : undefined) ?? installedBy(fromPlaywright)
  if (path) return path
  throw new Error(
    'The journeys need Chromium: install it, or name it in CHROMIUM, or run "npx playwright install chromium".',
  )
}
