import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium } from '@playwright/test'

const onPath = (name: string) => {
  try {
    return execFileSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).trim()
  } catch {
    return ''
  }
}

const PATIENCE_MS = 5 * 60_000

/** A new machine first updates itself, and keeps others from installing anything meanwhile: that is waited for. */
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

/**
 * The Chromium for the journeys: the one that CHROMIUM names, one on the path, or Playwright's own.
 * On a Debian machine where packages may be installed it is installed, with a Chinese font.
 */
export function findChromium(): string {
  const found = () =>
    [process.env.CHROMIUM, onPath('chromium'), onPath('google-chrome'), chromium.executablePath()].find(
      (path) => path && existsSync(path),
    )
  const path = found()
  if (path) return path
  if (process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('Installing Debian’s chromium for the journeys ...')
    aptGet('update')
    aptGet('install', 'chromium', 'fonts-noto-cjk')
    return found()!
  }
  throw new Error(
    'The journeys need Chromium: install it, or name it in CHROMIUM, or run "npx playwright install chromium".',
  )
}
